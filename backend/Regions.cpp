/*
 * Gives each greeted player the one region with a plan to ping it, and answers a report with that
 * region whatever was measured.
 */
#include "backend/Regions.h"

#include "game/net/contracts/http/Endpoints.h"

namespace Project::Backend {

using namespace Contracts;

void ServeRegions(engine::Server& server, Node& node) {
    node.Greeting.SubscribeForever([&server](Player&, SessionHelloResponse& snapshot) {
        // Built at each greeting, with the port that the server has by then.
        const std::string url = fmt::format("http://127.0.0.1:{}{}", server.Port(), ApiEndpoints::Health.path);
        snapshot.region = SessionRegion{localRegion, "default"};
        snapshot.regionPing = RegionPingPlan{.targets = {{localRegion, url}}, .samples = 2, .timeoutMs = 1000};
    });
    node.messages.On<RegionReportRequest>(
        [](Player&, const RegionReportRequest&) { return RegionReportResponse{SessionRegion{localRegion, "ping"}}; });
}

}  // namespace Project::Backend
