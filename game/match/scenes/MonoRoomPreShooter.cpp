/*
 * Runs the waiting room on one client. Init connects the room's votes, timer, count and status to
 * the two panels, and sends the player's own votes back to the server. The panel shows a vote only
 * once it has come back through voteListByIndex. Deaths are undone here after a short delay, as
 * long as the room is still waiting.
 */
#include "game/match/scenes/MonoRoomPreShooter.h"

#include "game/analytics/MatchAnalytics.h"
#include "game/hud/waiting/MapSelectorWindow.h"
#include "game/hud/waiting/WaitMatchPanel.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/scenes/LocalShooter.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

static constexpr double respawnSeconds = 3;

Task<> MonoRoomPreShooter::Init() {
    co_await MonoRoom::Init();
    MatchAnalytics::PreMatchStarted();
    _roomShooter = networkRoom().As<NetworkRoomShooter>();
    // The handlers below use both without a check, so nothing may be subscribed before this.
    if (!_roomShooter || !_roomShooter->MapVotingConfig()) {
        throw std::logic_error("[MonoRoomPreShooter] Init: Shooter room or map voting config is not set.");
    }
    NetworkRoomShooter& room = *_roomShooter;

    _mapSelectorWindow->Setup(room.MapVotingConfig().get());
    // The window counts its entries from 0, the room its variants from 1: entry 0 votes for
    // variant 1.
    Keep(_mapSelectorWindow->OnSelectRoom.Subscribe([this](int index, bool isOn) { SelectRoom(index + 1, isOn); }));
    _mapSelectorWindow->Close();
    Keep(room.voteListByIndex.Changed().Subscribe([this](const auto&) { UpdateVotes(); }));
    // The subscription reports changes only, so votes cast before this client came are shown here.
    UpdateVotes();

    if (const auto loadout = WeaponSelector::Instance()) loadout->TakeSavedWeapons();
    // Started without waiting, as the event's handler can't await. The delay inside ends with the
    // room's token.
    Keep(LocalShooter::Get().LocalOwnerOnDie.Subscribe([this](auto...) { RespawnAfterDeath().Forget(); }));
    Keep(room.timer.Changed().Subscribe(
        [this](int32_t, int32_t seconds) { _waitMatchPanel->SetTimeToStart(float(seconds)); }));
    _waitMatchPanel->SetPlayersToStart(room.PlayersToStart());
    Follow(room.currentPlayersCount, [this](int32_t count) { ShowPlayerCount(count); });
    Follow(room.shooterStatus, [this](ShooterModeStatus status) { ShowStatus(status); });
}

void MonoRoomPreShooter::ShowPlayerCount(int32_t count) {
    const int32_t most = _roomShooter->maxPlayersCount.Value();
    MatchAnalytics::PlayersChanged(count, most);
    _waitMatchPanel->SetPlayersCount(count, most);
}

void MonoRoomPreShooter::ShowStatus(ShooterModeStatus status) {
    using State = WaitMatchPanel::PanelState;
    const bool isStarting = status == ShooterModeStatus::GameStartPause;
    _waitMatchPanel->SetState(isStarting ? State::Starting : State::Waiting);
    _waitMatchPanel->SetActiveTimeToStart(isStarting);
    // The timer's own subscription reports changes only, so the panel would otherwise show an old
    // time until the next tick.
    _waitMatchPanel->SetTimeToStart(float(_roomShooter->timer.Value()));
    if (status == ShooterModeStatus::GameFinish) MatchAnalytics::PreMatchAbandonedByOpponent();
}

void MonoRoomPreShooter::SelectRoom(int32_t index, bool value) {
    auto& call = value ? _roomShooter->AddVoteServerRpc : _roomShooter->RemoveVoteServerRpc;
    call(_roomShooter->Manager()->LocalClientId(), index);
}

void MonoRoomPreShooter::UpdateVotes() {
    const NetworkList<int32_t>& votes = _roomShooter->voteListByIndex;
    for (int index = 0; index < _roomShooter->MapVotingConfig()->Count(); ++index) {
        const size_t variant = size_t(index) + 1;
        // Slot 0 of the list belongs to no entry. With votes 0, 2, 1 the entries show 2 and 1, and
        // a third shows 0, as the list may be shorter than the config.
        _mapSelectorWindow->SetVotesCount(index, variant < votes.Count() ? votes[variant] : 0);
    }
}

const MapSpawnPoints::Points& MonoRoomPreShooter::GetSpawnPoints() const {
    const Ref<MapSpawnPoints> ofMap = map() ? map()->mapSpawnPoints() : nullptr;
    // The map's points win over the scene's own, which serve when there is no map or its list is
    // empty.
    return ofMap && !ofMap->deathmatchSpawnPoints.empty() ? ofMap->deathmatchSpawnPoints : _spawnPoints;
}

void MonoRoomPreShooter::SetStartPlayerPosition() {
    // Without any points the player stays in place, which is no error here, unlike in the match
    // modes.
    if (const Ref<SceneObject> point = PickAnyPoint(GetSpawnPoints())) LocalShooter::MoveTo(*point);
}

Task<> MonoRoomPreShooter::RespawnAfterDeath() {
    co_await Delay(respawnSeconds, InitializationToken());
    // Checked after the delay, because the room can end its waiting in those seconds. A late
    // respawn would then pull the player back to a waiting point.
    if (!IsInitialized() || !_roomShooter->IsWaitingRoom()) co_return;
    if (const Ref<SceneObject> point = PickAnyPoint(GetSpawnPoints())) LocalShooter::RespawnAt(*point);
}
