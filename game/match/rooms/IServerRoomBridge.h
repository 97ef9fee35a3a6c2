// Callbacks from a game server's rooms to the program that hosts them.
#pragma once

#include "engine/net/NetworkBehaviour.h"
#include "game/net/contracts/messages/GameServerMessages.h"

#include <map>
#include <optional>
#include <string>

class MatchScoreSheet;

class IServerRoomBridge {
public:
    /// The place of each player who is still there, by client; 1 is the first.
    using Places = std::map<engine::ClientId, int32_t>;

    virtual ~IServerRoomBridge() = default;

    virtual int64_t NowMs() const = 0;
    virtual void RoomStateChanged(const std::string& roomId, Project::Contracts::RoomPhase phase,
                                  std::optional<int64_t> phaseEndsAtMs, bool accepting) = 0;
    /// The sheet is null if no match was planned. Called again for each player who was away then and has come back.
    virtual void MatchFinished(const std::string& roomId, const MatchScoreSheet* sheet, const Places& places) = 0;
};
