/*
 * Decides whether the player gets the tutorial, loads its content ahead of time and plays it in
 * its own scene. Prepare starts the decision and the load without waiting; RunAsync awaits that
 * decision, then the content, the scene and the session. The two share one TutorialPreparation,
 * which the coroutines keep alive. The result is None when the tutorial was not chosen or its
 * content did not arrive, Lobby after an exception, and otherwise whatever the session returns.
 */
#include "game/tutorial/FirstSessionTutorial.h"

#include "engine/assets/Assets.h"
#include "engine/core/Finally.h"
#include "engine/scene/Scenes.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/loading/LoadScreen.h"
#include "game/loading/Splashscreen.h"
#include "game/profile/DataBase.h"
#include "game/tutorial/TutorialSession.h"
#include "game/tutorial/TutorialSettings.h"

using namespace engine;

namespace {

using Preparation = std::shared_ptr<TutorialPreparation>;
constexpr const char* logName = "FirstSessionTutorial";

Task<bool> DecideAndStartLoadAsync(Preparation preparation, TutorialLaunchMode mode, CancellationToken cancellation) {
    try {
        const bool newByData = FirstSessionTutorial::IsNewByData(DataBase::PlayerData().progress);
        // Checked before the wait, so in Auto mode a player with a history does not wait for the
        // configs.
        if (mode == TutorialLaunchMode::Auto && !newByData) co_return false;
        co_await WaitUntil([] { return NetworkConfigLoader::Instance().loadComplete(); }, cancellation);

        const bool enabled = mode == TutorialLaunchMode::Always || FirebaseRemoteConfigLoader::TutorialEnabled();
        // Reported before the switch is obeyed, so new players are counted with the tutorial
        // disabled as well. Someone who gets it only through Always is not.
        if (newByData) TutorialAnalytics::Eligible(enabled, FirebaseRemoteConfigLoader::TutorialEnabledSource());
        if (!enabled) co_return false;

        preparation->LoadClock.Restart();
        preparation->Handle = Assets::Load(preparation->Settings->Content);
        // Takes the time when the load ends, which may be well before RunAsync comes to look.
        preparation->Handle.OnEnded([preparation] { preparation->loadedAfterMs = preparation->LoadMs(); });
        co_return true;
    } catch (const OperationCanceled&) {  // the app ends
    } catch (const std::exception& error) {
        Log::Error("[{0}] Prepare failed: {1}", logName, Describe(error));
    }
    // A cancel and an error both end here, so a failed decision means no tutorial.
    co_return false;
}

void ReportFailedLoad(const TutorialPreparation& preparation) {
    // These values stand when the load ended without an exception; otherwise rethrowing it below
    // gives access to its type and text.
    std::string kind = "load_failed", text;
    try {
        if (const auto failure = preparation.Handle.Error()) std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        kind = ShortTypeName(typeid(error));
        text = Describe(error);
    }
    Log::Error("[{0}] Content load failed: {1}", logName, text);
    TutorialAnalytics::LoadFailed(kind, preparation.LoadMs());
}

/// Null when the load fails, or stops making progress. A slow one may take as long as it needs.
Task<std::shared_ptr<TutorialContent>> WaitContentAsync(Preparation preparation, CancellationToken cancellation) {
    const AssetHandle<TutorialContent> load = preparation->Handle;
    // Starting at -1 makes a progress of 0 count as the first advance.
    float lastProgress = -1, stalled = 0;
    while (!load.IsDone()) {
        if (load.Progress() > lastProgress + 0.0001f) {
            lastProgress = load.Progress();
            stalled = 0;
            Splashscreen::Step();
        } else {
            // Unscaled, so a changed time scale does not distort the timeout.
            stalled += Time::UnscaledDelta();
        }
        // Only an unbroken standstill counts: with a timeout of 20 s, 15 s of silence, a small
        // advance and 15 s more is no failure.
        if (stalled >= preparation->Settings->LoadStallTimeoutSeconds) {
            TutorialAnalytics::LoadFailed("timeout", preparation->LoadMs());
            co_return nullptr;
        }
        co_await NextFrame(cancellation);
    }
    if (!load.Result()) ReportFailedLoad(*preparation);
    co_return load.Result();
}

Task<> LoadSceneAsync(std::shared_ptr<TutorialRun> run, CancellationToken cancellation) {
    const std::string name = run->Settings->SceneName;
    if (!Scenes::IsKnown(name)) throw InvalidOperation("Scene '" + name + "' is not in the build settings.");

    // The run is handed to the scene through this static, so it has to be set before the load
    // starts. The guard clears it on every way out, exceptions included, so a later load cannot
    // pick up an old run.
    TutorialSession::Pending() = run;
    const Finally handedOver([] { TutorialSession::Pending() = nullptr; });
    const auto load = Scenes::Load(name)->done.Task();
    while (!load.IsDone()) {
        Splashscreen::Step();
        co_await NextFrame(cancellation);
    }
    load.Result();
}

Task<TutorialExit> RunSessionAsync(std::shared_ptr<TutorialRun> run, CancellationToken cancellation) {
    co_await LoadSceneAsync(run, cancellation);
    const Ref<TutorialSession> session = TutorialSession::Active();
    if (!session) throw InvalidOperation("TutorialSession is missing in scene '" + run->Settings->SceneName + "'.");
    co_return co_await session->RunAsync(run, cancellation);
}

/// Waits a frame, since the level built from the content is only destroyed at the end of this one.
Task<> ReleaseNextFrame(AssetHandle<TutorialContent> content) {
    // Takes no cancellation token, so cancelling the tutorial cannot skip the release.
    co_await NextFrame();
    content.Release();
}

}  // namespace

bool FirstSessionTutorial::IsNewByData(const PlayerProgress& progress) {
    // Either record is enough to make the player not new: a completed tutorial or a first match.
    return !progress.tutorial.HasCompleted(ProgressKey) &&
           std::ranges::count(progress.analyticsEvents.events, FirstMatchEvent) == 0;
}

Preparation FirstSessionTutorial::Prepare(std::shared_ptr<const TutorialSettings> settings, TutorialLaunchMode mode,
                                          const CancellationToken& cancellation) {
    if (mode == TutorialLaunchMode::Never || !settings) return nullptr;
    const auto preparation = std::make_shared<TutorialPreparation>();
    preparation->Settings = std::move(settings);
    // Comes after Settings is filled in, because the coroutine reads it to start the load.
    preparation->Started = DecideAndStartLoadAsync(preparation, mode, cancellation);
    return preparation;
}

Task<TutorialExit> FirstSessionTutorial::RunAsync(Preparation preparation, CancellationToken cancellation) {
    if (!preparation) co_return TutorialExit::None;
    if (!co_await preparation->Started) co_return TutorialExit::None;

    // Placed after the check above, since only a true answer means that Handle holds a load. It
    // covers every exit below, and run, declared later, is destroyed before it.
    const Finally release([&] { ReleaseNextFrame(preparation->Handle).Forget(); });
    // Declared outside the try, so the handler can report the failure through its analytics once
    // it exists.
    std::shared_ptr<TutorialRun> run;
    try {
        const auto content = co_await WaitContentAsync(preparation, cancellation);
        if (!content) co_return TutorialExit::None;
        run = std::make_shared<TutorialRun>(preparation->Settings, content, TutorialAnalytics(preparation->LoadMs()));
        co_return co_await RunSessionAsync(run, cancellation);
    } catch (const std::exception& error) {
        // Only a cancel that the caller asked for travels on. An OperationCanceled from elsewhere
        // is treated as a failure and leads to the lobby.
        if (cancellation.IsCancelled() && dynamic_cast<const OperationCanceled*>(&error)) throw;
        Log::Error("[{0}] Tutorial failed, going to the lobby: {1}", logName, Describe(error));
        if (run) run->Analytics.Failed(ShortTypeName(typeid(error)));
        LoadScreen::Show();
    }
    co_return TutorialExit::Lobby;
}
