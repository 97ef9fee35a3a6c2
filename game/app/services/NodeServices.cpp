/*
 * Builds the player services on the node link and drives them once per frame. The party,
 * matchmaking, friends and region ping services send through one shared requester, while chat and
 * presence use the connection directly.
 */
#include "game/app/services/NodeServices.h"

namespace Project::App {

using namespace Net::Services;
using Net::Realtime::RealtimeStatus;

// Fields are built in the order of their declaration, and later ones take earlier ones:
// matchmaking needs the requester, the party and the region ping, so these must stay declared
// before it.
NodeServices::NodeServices(std::shared_ptr<Net::Realtime::RealtimeConnection> connection,
                           std::shared_ptr<Net::Api::PlayersApi> players, const ConnectionPolicy& policy,
                           std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                           std::shared_ptr<IRegionPinger> pinger, std::function<double()> random)
    : scheduler(std::make_shared<TickScheduler>(std::move(clock))),
      requests(std::make_shared<NodeRequester>(connection, scheduler, policy, std::move(random))),
      regionPing(std::make_shared<RegionPingService>(requests, std::move(pinger))),
      party(std::make_shared<PartyService>(requests)),
      matchmaking(std::make_shared<MatchmakingService>(requests, party, regionPing)),
      friends(std::make_shared<FriendsService>(requests, std::move(players))),
      chat(std::make_shared<ChatService>(connection)),
      presence(std::make_shared<PresenceService>(connection)) {
    _status = connection->StatusChanged.Subscribe([this](RealtimeStatus status) {
        if (status == RealtimeStatus::Closed) RetryNow();  // so that waiters see that the link is closed
    });
}

void NodeServices::Tick() {
    scheduler->Tick();
    party->Tick();
}

}  // namespace Project::App
