// Notices that a game server has fallen silent: a half-dead connection may stay open for long. Pings once a second on
// behalf of the player's connection object.
#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

#include <memory>

class PlayerNetwork;

namespace Project::Net::GameServer {

struct GameServerLivenessTimeoutInfo {
    int32_t unansweredPings = 0;
    int16_t lastAveragePingMs = 0;
    int32_t totalPongs = 0;  ///< 0: the server has never answered
};

class GameServerLivenessWatchdog : public std::enable_shared_from_this<GameServerLivenessWatchdog> {
public:
    static constexpr int UnansweredPingsLimit = 20;
    static constexpr const char* TimeoutDisconnectReason = "client_liveness_timeout";

    static std::shared_ptr<GameServerLivenessWatchdog> Start(PlayerNetwork& player);

    void NotifyPongReceived() { _unansweredPings = 0; }
    void Stop() { _isStopped = true; }

    /// At most once for each connection.
    static engine::Event<const GameServerLivenessTimeoutInfo&>& ConnectionSilent();

private:
    explicit GameServerLivenessWatchdog(PlayerNetwork& player);
    engine::Task<> Watch();

    const engine::Ref<PlayerNetwork> _player;
    int _unansweredPings = 0;
    bool _isStopped = false;
};

}  // namespace Project::Net::GameServer
