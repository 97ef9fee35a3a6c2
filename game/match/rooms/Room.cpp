/*
 * Keeps one room on the server and mirrors it to two audiences. Clients see it through the
 * NetworkRoom spawned in the constructor, which is told of each player who joins or leaves. The
 * host program hears of changed phases, of opening and closing, and of the match's end through the
 * bridge, if one is set.
 */
#include "game/match/rooms/Room.h"

#include "engine/net/NetworkManager.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/rooms/RoomManager.h"

using Project::Contracts::RoomPhase;
using Project::ServerLogging::ServerLog;

Room::Room(const engine::Template& networkRoom, const RoomEntryGrant& grant)
    : ID(grant.RoomId),
      MaxPlayerCount(grant.Capacity),
      Mode(grant.Mode),
      MatchId(grant.MatchId),
      _phase(MatchId.empty() ? RoomPhase::Open : RoomPhase::Waiting),
      _createdAt(engine::Time::Real()) {
    // A match id brings a score sheet and a start in Waiting; without one the room is Open at once
    // and Sheet() stays null.
    if (!MatchId.empty()) _sheet.emplace();
    _roomInstance = networkRoom.Instantiate().Get<NetworkRoom>();
    // Has to come before Spawn, so that the instance already knows its room when it appears on the
    // network.
    _roomInstance->InitOnServer(*this);
    engine::NetworkManager::Instance()->Spawn(*_roomInstance);
}

Room::~Room() {
    if (!_roomInstance) return;
    if (_roomInstance->IsSpawned()) _roomInstance->Despawn();
    _roomInstance->Object().Destroy();
}

int64_t Room::LifetimeMs() const { return int64_t((engine::Time::Real() - _createdAt) * 1000); }

bool Room::TryAddPlayer(GameModePlayer& player) {
    const engine::ClientId client = player.OwnerClientId();
    // Checked before the capacity, so a full room doesn't turn away a player it already holds.
    if (_players.Contains(client)) {
        ServerLog::Warn("room_player_duplicate", {{"room", ID}, {"cid", client}});
        return true;
    }
    if (CurrentPlayerCount() >= MaxPlayerCount) return false;
    _players.Add(client, player);
    ServerLog::Info(
        "room_player_added",
        {{"room", ID}, {"mode", Mode}, {"cid", client}, {"occupancy", CurrentPlayerCount()}, {"max", MaxPlayerCount}});
    _roomInstance->UpdatePlayerCountServer(client, false, CurrentPlayerCount());
    return true;
}

bool Room::RemovePlayer(engine::ClientId client) {
    if (!_players.Remove(client)) return false;
    // When the whole server ends, the room may despawn before its players.
    if (_roomInstance && _roomInstance->IsSpawned())
        _roomInstance->UpdatePlayerCountServer(client, true, CurrentPlayerCount());
    return true;
}

void Room::SetPhase(RoomPhase phase, std::optional<int64_t> phaseEndsAtMs) {
    // Setting the same phase and end again sends nothing to the bridge.
    if (phase == _phase && phaseEndsAtMs == _phaseEndsAtMs) return;
    _phase = phase;
    _phaseEndsAtMs = phaseEndsAtMs;
    ReportState();
}

void Room::SetAccepting(bool accepting) {
    if (accepting == _accepting) return;
    _accepting = accepting;
    ReportState();
}

void Room::ReportState() const {
    if (auto* bridge = RoomManager::ServerBridge()) {
        bridge->RoomStateChanged(ID, _phase, _phaseEndsAtMs, _accepting);
    }
}

void Room::FinishMatch(const IServerRoomBridge::Places& places) {
    // Set directly rather than through SetAccepting, so the bridge gets MatchFinished without a
    // separate RoomStateChanged.
    _accepting = false;
    if (auto* bridge = RoomManager::ServerBridge()) bridge->MatchFinished(ID, Sheet(), places);
}
