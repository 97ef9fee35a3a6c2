/*
 * Runs a duel on one client, from the choice of spawn points to the end of the last round. Init
 * waits for the map, the UI and the player's team, and then subscribes to the room's timer, score
 * and deaths, which go to the duel panel and analytics. From then on the networked room drives
 * ApplyRoundState, which turns status changes into respawns, a movement lock and panel states.
 * _appliedRoundState keeps repeated calls without effect, and _moveLock holds the player in place
 * for as long as it has a value.
 */
#include "game/match/scenes/MonoRoom1x1.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/death/PlayerDeath.h"
#include "game/hud/status/MonoRoom1x1UI.h"
#include "game/match/modes/NetworkRoom1x1.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/scenes/LocalShooter.h"
#include "game/match/scenes/StartAnalytics.h"
#include "game/profile/DataBase.h"
#include "game/ui/UiController.h"

using namespace engine;
using namespace Project::Scripts::Analytics::Facades;
using enum ShooterModeStatus;

// Inclusive, and for a running round only: 15 is shown in red, 16 in white.
static constexpr int32_t redSeconds = 15;

/// A duel's end is shown seconds after it is settled. If the app dies meanwhile, there is no return to it.
static void SaveCoins(int16_t coins) {
    // Without coins an unseen prize from before stays as it is.
    if (coins < 1) return;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    // The new value replaces the saved prize and isn't added to it: 10 and then 25 leaves 25.
    progress.unseenPrize = Resource{ResourceType::Obolin, coins};
    progress.Save();
}

/// The respawn comes a round trip later. By then a pad could lie where the opponent starts, and the killer, whose view
/// the dead have, could stand there.
static void AwaitRespawn() {
    const auto components = PlayerShooterComponents::Instance();
    if (!components) return;
    OwnerShooterController& player = *components->_ownerShooterController;
    player.IsAlive() ? player.ResetWeapons() : player._ownerDieCameraHandler->HoldView();
}

Task<> MonoRoom1x1::Init() {
    co_await MonoRoom::Init();
    const Ref<NetworkRoom1x1> room = _networkRoom1x1 = networkRoom().As<NetworkRoom1x1>();
    if (!room || !_room1x1UI) throw std::logic_error("[MonoRoom1x1] Init: Room or UI reference is missing.");
    _room1x1UI->ValidateReferences();
    const ClientId me = LocalShooter::Get().OwnerClientId();
    // A negative team means that the room hasn't placed this client yet. Without the wait it would
    // count as "not 1" below and get the second team's points. The game state controller is needed
    // by FollowRoom and by the movement lock.
    co_await WaitUntil(
        [room, me] {
            return GameStateController::Instance() && UiController::Instance() && room->GetTeamByNetworkID(me) >= 0;
        },
        InitializationToken());

    // The lock is a member of the scene room, which can outlive the deactivation, so it has to be
    // released explicitly or the player would stay unable to move.
    OnDeactivation([this] { SetMoveLock(false); });
    _room1x1UI->InitTime(float(GameSettings::room1x1Config().value().deathDelayTime));
    const MapSpawnPoints& points = *map()->mapSpawnPoints();
    // Team 1 gets the first list, and every other number, 0 as well as 2, gets the second.
    _spawnPointThisTeam = room->GetTeamByNetworkID(me) == 1 ? points.teamOneSpawnPoints : points.teamTwoSpawnPoints;

    FollowRoom();
    // Each client reports its own death, with its own id as the victim. The second id, the assist,
    // is dropped, as the duel's call has no place for it.
    Keep(LocalShooter::Get().LocalOwnerOnDie.Subscribe(
        [room, me](ClientId killer, ClientId, WeaponKey weapon, DamageType type) {
            room->OnPlayerDieServerRpc(killer, me, int32_t(weapon), int32_t(type));
        }));
    // Changes only: a value that is already there on entry doesn't overwrite the stored prize.
    Keep(LocalShooter::Get().cashBuffer.Changed().Subscribe([](int16_t, int16_t coins) { SaveCoins(coins); }));
    Follow(room->timer, [this](int32_t seconds) { ShowTime(seconds); });
    Follow(room->timerMode, [this](TimerType type) { _room1x1UI->SetTimerType(type); });
    // A round's outcome is read from a rise of Lose. From 1 to 2 in the player's own row it shows
    // the loss, in the other row the win. Other changes only refresh the score.
    Keep(room->raiting.Changed().Subscribe([this, me](const ListChange<NetworkRaitingValues>& change) {
        ShowScore();
        // A rise of Lose marks a lost round: from 1 to 2 in the player's own row it shows the
        // loss, in another row the win. Other changes only refresh the score.
        if (change.value.Lose <= change.previous.Lose) return;
        change.value.NetworkID == me ? _room1x1UI->TempEnableLose() : _room1x1UI->TempEnableWin();
    }));
    _room1x1UI->InitRating({room->raiting.begin(), room->raiting.end()});
    ReportModeStarted(Mode());
}

void MonoRoom1x1::ShowTime(int32_t seconds) {
    const ShooterModeStatus status = _networkRoom1x1->Status();
    // During this pause the panel and GameShoteorStatus both keep the last time they got.
    if (status == GameKillPause) return;
    _room1x1UI->SetTimerColor(status == GameRun && seconds <= redSeconds ? Color{1, 0, 0, 1} : Color::White);
    _room1x1UI->ChangeTimerValue(seconds);
    GameShoteorStatus::SetTime(seconds);
}

void MonoRoom1x1::ShowScore() {
    const Scoreboard rows(_networkRoom1x1->raiting.begin(), _networkRoom1x1->raiting.end());
    for (const NetworkRaitingValues& row : rows) _room1x1UI->ChangeRating(row);
    MatchAnalytics::RatingChanged(rows, MultiplayerManager::GetMyNetworkID());
}

// Safe to call in every frame, since an unchanged status without a respawn request ends at once. A
// respawn request gets through even if the status is the same.
void MonoRoom1x1::ApplyRoundState(ShooterModeStatus status, bool respawn) {
    if (!IsInitialized() || (status == _appliedRoundState && !respawn)) return;
    // Empty until the first call that gets this far, so isFirst is true exactly once.
    const bool isFirst = !std::exchange(_appliedRoundState, status);
    // A client that first sees the room in a running round is respawned too, even if the room
    // doesn't ask for it.
    if ((status == GameStartPause || status == GameRun) && (respawn || isFirst)) RespawnOwnerPlayer();
    if (status == GameStartPause) {
        SetMoveLock(true);
        AwaitRespawn();
        _room1x1UI->StartWaitRoubnd();
    } else if (status == GameRun || status == GameFinish) {
        SetMoveLock(false);
        _room1x1UI->StartRound();
    } else if (isFirst) {
        // Whoever comes in between rounds is held until the next one runs. Later changes to such a
        // status leave the lock as it was.
        SetMoveLock(true);
    }
}

void MonoRoom1x1::SetMoveLock(bool enabled) {
    // Repeated calls change nothing, so a lock is neither taken twice nor reported twice.
    if (enabled == _moveLock.has_value()) return;
    _moveLock.reset();
    // Needed for locking only: a release never gets to this throw.
    if (enabled && !GameStateController::Instance()) {
        throw std::logic_error("[MonoRoom1x1] SetMoveLock: Game state controller is missing.");
    }
    if (enabled) _moveLock.emplace(ControlState::DontMove);
    FirstTimeAnalytics::TryFirstSpawn(Mode());
}

void MonoRoom1x1::SetStartPlayerPosition() { LocalShooter::MoveTo(GetStartPlayerPoint()); }

SceneObject& MonoRoom1x1::GetStartPlayerPoint() {
    // The list is filled by Init, so a call before that fails here as well. Past this line
    // PickAnyPoint has something to pick from, and its result can be dereferenced.
    if (_spawnPointThisTeam.empty()) throw std::logic_error("MonoRoom1x1: team spawn points are not set");
    const Ref<SceneObject> free = PickFreePoint(_spawnPointThisTeam);
    return *(free ? free : PickAnyPoint(_spawnPointThisTeam));
}
