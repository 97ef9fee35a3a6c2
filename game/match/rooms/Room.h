// One of the rooms on a game server: its players, and whether others may join. The clients know it as a NetworkRoom.
#pragma once

#include "engine/scene/Template.h"
#include "game/match/rating/MatchScoreSheet.h"
#include "game/match/rooms/IServerRoomBridge.h"
#include "game/match/rooms/RoomEntryGrant.h"
#include "game/match/rooms/RoomPlayers.h"

class NetworkRoom;

class Room {
public:
    Room(const engine::Template& networkRoom, const RoomEntryGrant& grant);
    Room(const Room&) = delete;
    /// Ends the room for the clients too.
    ~Room();

    const std::string ID;
    const int32_t MaxPlayerCount;
    const GameModeType Mode;
    const std::string MatchId;  ///< empty where no match is played

    const RoomPlayers& Players() const { return _players; }
    int32_t CurrentPlayerCount() const { return _players.Count(); }
    engine::Ref<NetworkRoom> roomInstance() const { return _roomInstance; }
    /// Null where no match is played.
    MatchScoreSheet* Sheet() { return _sheet ? &*_sheet : nullptr; }
    const MatchScoreSheet* Sheet() const { return _sheet ? &*_sheet : nullptr; }
    Project::Contracts::RoomPhase Phase() const { return _phase; }
    std::optional<int64_t> PhaseEndsAtMs() const { return _phaseEndsAtMs; }
    int64_t LifetimeMs() const;

    /// False when the room is full. A player already in it stays.
    bool TryAddPlayer(GameModePlayer& player);
    bool RemovePlayer(engine::ClientId client);

    /// The calls below are forwarded to the host program, which decides who is sent here; the room itself only refuses
    /// players when full.
    void SetPhase(Project::Contracts::RoomPhase phase, std::optional<int64_t> phaseEndsAtMs);
    void SetAccepting(bool accepting);
    void Lock() { SetAccepting(false); }
    void Unlock() { SetAccepting(true); }
    bool Accepting() const { return _accepting; }
    bool IsLocked() const { return !_accepting; }
    void FinishMatch(const IServerRoomBridge::Places& places);

private:
    void ReportState() const;

    RoomPlayers _players;
    std::optional<MatchScoreSheet> _sheet;
    Project::Contracts::RoomPhase _phase;
    std::optional<int64_t> _phaseEndsAtMs;
    bool _accepting = true;
    engine::Ref<NetworkRoom> _roomInstance;
    const double _createdAt;
};
