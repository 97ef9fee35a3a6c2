/*
 * Pings once a second until stopped or until a ping can't be sent, counting pings since the last
 * pong. At the limit it raises a static event once and ends.
 */
#include "game/net/gameserver/GameServerLivenessWatchdog.h"

#include "game/match/players/PlayerNetwork.h"

namespace Project::Net::GameServer {

using namespace engine;

static constexpr double pingIntervalSeconds = 1;

Event<const GameServerLivenessTimeoutInfo&>& GameServerLivenessWatchdog::ConnectionSilent() {
    // Never destroyed, so subscriptions that outlive other statics at exit still find it.
    static auto& event = *new Event<const GameServerLivenessTimeoutInfo&>;
    return event;
}

GameServerLivenessWatchdog::GameServerLivenessWatchdog(PlayerNetwork& player) : _player(player) {}

std::shared_ptr<GameServerLivenessWatchdog> GameServerLivenessWatchdog::Start(PlayerNetwork& player) {
    std::shared_ptr<GameServerLivenessWatchdog> watchdog(new GameServerLivenessWatchdog(player));
    watchdog->Watch().Forget();
    return watchdog;
}

Task<> GameServerLivenessWatchdog::Watch() {
    const CancellationToken lifetime = _player->LifetimeToken();
    while (!_isStopped && _player->SendLivenessPing()) {
        ++_unansweredPings;
        co_await DelayUnscaled(pingIntervalSeconds, lifetime);
        // A pong during the delay resets the count. Without any, the 20th ping is sent after 19 s
        // and silence is reported at 20 s.
        if (_isStopped || _unansweredPings < UnansweredPingsLimit) continue;
        _isStopped = true;
        ConnectionSilent().RaiseGuarded("ConnectionSilent",
                                        {_unansweredPings, _player->Ping.Value(), _player->PongsReceived()});
    }
}

}  // namespace Project::Net::GameServer
