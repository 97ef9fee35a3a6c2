// Everything that players do over their link to the node.
#pragma once

#include "game/net/services/ChatService.h"
#include "game/net/services/FriendsService.h"
#include "game/net/services/MatchmakingService.h"
#include "game/net/services/PresenceService.h"

namespace Project::App {

class NodeServices {
public:
    /// The random source returns numbers from 0 to 1.
    NodeServices(std::shared_ptr<Net::Realtime::RealtimeConnection> connection,
                 std::shared_ptr<Net::Api::PlayersApi> players, const ConnectionPolicy& policy,
                 std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                 std::shared_ptr<Net::Services::IRegionPinger> pinger, std::function<double()> random = {});

    const std::shared_ptr<Net::Services::TickScheduler> scheduler;
    const std::shared_ptr<Net::Services::NodeRequester> requests;
    const std::shared_ptr<Net::Services::RegionPingService> regionPing;
    const std::shared_ptr<Net::Services::PartyService> party;
    const std::shared_ptr<Net::Services::MatchmakingService> matchmaking;
    const std::shared_ptr<Net::Services::FriendsService> friends;
    const std::shared_ptr<Net::Services::ChatService> chat;
    const std::shared_ptr<Net::Services::PresenceService> presence;

    /// Once per frame.
    void Tick();
    /// Skips all pending retry delays.
    void RetryNow() { scheduler->WakeDelays(); }

private:
    engine::Subscription _status;
};

}  // namespace Project::App
