/*
 * Drives one tutorial run inside its scene. OnCreate builds the level from the pending run;
 * RunAsync then sets up the UI, the enemies and the player, plays the steps, grants the reward and
 * waits for the choice on the result screen. It needs the map that OnCreate finds. Meanwhile
 * OnUpdate moves the shared clock and the enemies, from the moment RunAsync sets _isTicking until
 * LeaveScene clears it. The enemies' events add up in _kills and _damage for the analytics and the
 * result screen.
 */
#include "game/tutorial/TutorialSession.h"

#include "engine/core/Finally.h"
#include "engine/device/DeviceProfile.h"
#include "engine/math/Rounding.h"
#include "engine/scene/Template.h"
#include "engine/text/EnumNames.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/character/OwnerShooterController.h"
#include "game/loading/LoadScreen.h"
#include "game/loading/Splashscreen.h"
#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"
#include "game/tutorial/TutorialRewards.h"
#include "game/tutorial/steps/Steps.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/world/training/Mannequin.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;

// Newest() gives an assignable slot, which each created session overwrites with itself.
static constexpr auto& Newest = InstanceSlot<TutorialSession>;

Ref<TutorialSession> TutorialSession::Active() { return Newest(); }

// The pointer is allocated once and never freed, so no destructor runs for it at program exit.
// Callers get a reference and can both set and clear the run.
std::shared_ptr<TutorialRun>& TutorialSession::Pending() {
    static auto& run = *new std::shared_ptr<TutorialRun>;
    return run;
}

void TutorialSession::OnCreate() {
    Newest() = this;
    if (!Pending()) {
        return Log::Error("[TutorialSession] The scene was opened without a tutorial run; start it from Init Scene.");
    }
    if (const Template* level = Pending()->Content->LevelPrefab) _level = level->Instantiate(&*_levelParent);
    if (_level) _map = _level->GetInChildren<TutorialMapMarkers>(true);
    // Reached both when the content has no LevelPrefab and when the level has no markers, as _map
    // is null in either case.
    if (!_map) throw InvalidOperation("The level template has no TutorialMapMarkers.");

    _map->Ring->Object().SetActive(false);
    // Only the marker's yaw is used, so a tilted marker does not tilt the player.
    _player->Object().SetPose(_map->Start->Position(), Euler(0, _map->Start->EulerAngles().y, 0));
}

Task<TutorialExit> TutorialSession::RunAsync(std::shared_ptr<TutorialRun> run, CancellationToken cancellation) {
    const auto lifetime = CancellationSource::Linked({cancellation, LifetimeToken()});
    const CancellationToken life = lifetime.Token();
    const TutorialSettings& settings = *run->Settings;
    const bool isMobile = DeviceProfile::Current().IsPhone();
    // Runs on every way out: return, exception or cancellation. It is declared after lifetime and
    // so destroyed before it, which keeps the source valid for the final Cancel. That Cancel ends
    // whatever still runs on the life token.
    const Finally cleanUp([&] {
        LeaveScene();
        AnalyticsContext::EndTutorial();
        lifetime.Cancel();
    });

    _runnerPause = settings.RunnerPauseSeconds;
    _ui->Init(*run->Content, settings, isMobile, life);
    const TutorialContext context = CreateContext(settings, isMobile);
    // Must come after CreateContext, which creates the _playerAdapter that OnUpdate dereferences
    // without a check.
    _isTicking = true;
    _ui->TrackEnemies(context.AllEnemies);
    // Started here without waiting, so the icon can load while the player is busy with the steps.
    const Task<Skin> skinLoad = LoadSkinAsync(settings.RewardSkin);
    co_await _playerAdapter->InitAsync(_map->Start, life);
    co_await NextFrame(life);  // the camera, the weapon and the texts are in place only after the scene's first frame

    GiveControl(*run);
    const double controlStart = Time::Real();
    const bool skipped = co_await RunStepsAsync(context, run, life);
    const auto seconds = float(Time::Real() - controlStart);
    Finish(context, *run, skipped);

    co_await TutorialClock::RealDelay(skipped ? settings.ResultDelayAfterSkipSeconds : settings.ResultDelaySeconds,
                                      life);
    // The timeout counts from here, not from the start of the load. An icon that arrived during
    // the steps costs no wait, and Result() is read only from a finished task.
    const double deadline = Time::Real() + SkinIconTimeoutSeconds;
    co_await WaitUntil([&] { return skinLoad.IsDone() || Time::Real() >= deadline; }, life);
    const Skin skin = skinLoad.IsDone() ? skinLoad.Result() : nullptr;

    const TutorialResultStats stats{.Skipped = skipped,
                                    .Kills = _kills,
                                    .Damage = RoundToInt(_damage),
                                    .Seconds = seconds,
                                    .Coins = settings.RewardCoins,
                                    .SkinIcon = skin ? skin->sprite : nullptr,
                                    .SkinWeapon = TutorialContext::Text(EnumName(TutorialRewards::SkinWeapon)),
                                    .SkinName = [key = settings.RewardSkin] {
                                        // The lambda owns a copy of the key and looks up both
                                        // texts at each call, so the name follows the current
                                        // language. The inner Get translates the skin's key, the
                                        // outer one puts it into the SkinName text.
                                        return TutorialTexts::Get(TutorialTexts::SkinName, TutorialTexts::Get(key));
                                    }};
    const TutorialExit exit = co_await _ui->Result().ShowAsync(stats, life);

    // Covers the save flush and the removal of the level, which happens when cleanUp runs at the
    // return.
    LoadScreen::Show();
    run->Analytics.Exit(exit);
    co_await TutorialRewards::FlushAsync(settings.SaveFlushTimeoutSeconds, life);
    _ui->Result().Close();
    co_return exit;
}

TutorialContext TutorialSession::CreateContext(const TutorialSettings& settings, bool isMobile) {
    // The context points to the settings, the clock, the player adapter and the enemies without
    // owning them, so it must not outlive the session or the run.
    TutorialContext context{.Settings = &settings,
                            .Clock = &_clock,
                            .Player = &_playerAdapter.emplace(*_player),
                            .Ui = _ui,
                            .Map = _map,
                            .IsMobile = isMobile,
                            .Standing = Track(std::make_unique<TutorialEnemy>(*_standingEnemy))};
    for (const auto& unit : _grenadeEnemies)
        context.GrenadeGroup.push_back(Track(std::make_unique<TutorialEnemy>(*unit)));
    for (const RunnerSlot& slot : _runners) {
        context.Runners.push_back(Track(std::make_unique<TutorialEnemy>(*slot.Unit, slot.PointA, slot.PointB)));
    }
    for (const auto& enemy : _enemies) context.AllEnemies.push_back(enemy.get());
    context.HideAllEnemies();
    return context;
}

TutorialEnemy* TutorialSession::Track(std::unique_ptr<TutorialEnemy> enemy) {
    enemy->Died.Subscribe(*this, [this](TutorialEnemy&, WeaponKey) { ++_kills; });
    enemy->Damaged.Subscribe(*this, [this](float damage) { _damage += damage; });
    // The vector may move its unique_ptrs as it grows, but the enemies themselves stay in place,
    // so the returned pointer remains valid.
    return _enemies.emplace_back(std::move(enemy)).get();
}

void TutorialSession::GiveControl(TutorialRun& run) {
    LoadScreen::Hide();
    Splashscreen::Hide();
    // The exchange reads and sets the flag together, so a second run does not report GameReady
    // again.
    if (!std::exchange(DataBase::StaticData().isGameReadyComplete, true)) {
        Tessaro::TessaroInit::Instance()->App().GameReady();
    }
    StartupFlowAnalytics::CompleteStartup(StartupFlowAnalytics::EntryTutorial);
    AnalyticsContext::BeginTutorial();
    run.Analytics.Started();
}

// The context and the run are taken by value, so the coroutine keeps them across its waits.
// StepNumber counts up in this copy; the caller's context is not changed.
Task<bool> TutorialSession::RunStepsAsync(TutorialContext context, std::shared_ptr<TutorialRun> run,
                                          CancellationToken cancellation) {
    MoveStep move;
    AimStep aim;
    GrenadeStep grenade;
    RunnersStep runners;
    const std::array<TutorialStep*, TutorialContext::StepCount> steps{&move, &aim, &grenade, &runners};

    // Skipping cancels only this linked source. The caller's token stays live, and RunAsync can go
    // on to the reward and the result.
    const auto playing = CancellationSource::Linked({cancellation});
    bool skipped = false;
    const Subscription confirmed = _ui->Skip().Confirmed.Subscribe([&] {
        skipped = true;
        playing.Cancel();
    });
    _ui->Skip().SetVisible(true);

    try {
        for (TutorialStep* step : steps) {
            // Counts before the grenade check, so the numbers stay fixed: without the grenade, the
            // player goes from step 2 to step 4.
            ++context.StepNumber;
            if (step == &grenade && !GrenadeStep::CanBeDone()) continue;
            context.SetSkipLocked(false);
            run->Analytics.StepStarted(context.StepNumber, step->Id());
            const StepResult result = co_await step->RunAsync(context, playing.Token());
            run->Analytics.StepCompleted(result.Analytics);
            if (step == steps.back()) _ui->Skip().SetVisible(false);
            _ui->Card().ShowOk(context.StepNumber, TutorialContext::Text(result.SummaryKey));
        }
    } catch (const OperationCanceled&) {
        // Counts as a skip only if the player confirmed it and the outer token is still live; any
        // other cancellation goes up to RunAsync.
        if (!skipped || cancellation.IsCancelled()) throw;
    }
    co_return skipped;
}

void TutorialSession::Finish(const TutorialContext& context, TutorialRun& run, bool skipped) {
    _ui->Skip().SetVisible(false);
    _ui->HideGameplayUi();
    // A skip can stop a step halfway, with enemies, ring and card still visible. After a full run
    // the card stays, so that the last OK state can be seen.
    if (skipped) {
        context.HideAllEnemies();
        _map->Ring->Object().SetActive(false);
        _ui->Card().Hide();
    }

    const bool granted = TutorialRewards::Grant(*run.Settings);
    // If the profile already had the completion flag, nothing was added, and the analytics get 0
    // coins and an empty skin.
    const int32_t coins = granted ? run.Settings->RewardCoins : 0;
    const std::string skin =
        granted ? fmt::format("{0}:{1}", EnumName(TutorialRewards::SkinWeapon), run.Settings->RewardSkin) : "";
    if (skipped) {
        run.Analytics.Skipped(_kills, coins, skin);
    } else {
        run.Analytics.Completed(_kills, coins, skin);
    }
}

// Returns null for a missing item and for a failed load, so a missing icon does not stop the
// tutorial. The key is taken by value because the load outlasts the call.
Task<TutorialSession::Skin> TutorialSession::LoadSkinAsync(std::string skinKey) {
    try {
        const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(TutorialRewards::SkinWeapon);
        if (item) co_return co_await item->GetSkinAsync(skinKey);
    } catch (const std::exception& error) {
        Log::Warning("[TutorialSession] Reward skin icon is not loaded: {}", error.what());
    }
    co_return nullptr;
}

void TutorialSession::OnUpdate() {
    if (!_isTicking) return;
    // The clock moves first, so that the enemies get this frame's time.
    _clock.Tick(Time::Delta());
    const Vector3 player = _playerAdapter->Position();
    for (const auto& enemy : _enemies) enemy->Tick(Time::Delta(), player, _clock.Now(), _runnerPause);
}

void TutorialSession::LeaveScene() {
    _isTicking = false;
    // The adapter is missing if the run failed before CreateContext made it.
    if (_playerAdapter) _playerAdapter->Freeze();
    if (_level) _level->Destroy();
}

void TutorialSession::OnDestroy() {
    if (_playerAdapter) _playerAdapter->Dispose();
}
