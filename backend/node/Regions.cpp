/*
 * Puts each greeted app into the single region, with the backend's health address as its one
 * target to measure, and answers a region report with that same region whatever it says.
 */
#include "backend/node/Regions.h"

#include "game/net/contracts/http/Endpoints.h"

namespace Project::Backend {

using namespace Contracts;

void ServeRegions(Node& node, const std::string& backendUrl) {
    // Captured by reference, so the string must outlive the subscription.
    node.Greeting.SubscribeForever([&backendUrl](Player&, SessionHelloResponse& snapshot) {
        const std::string url = backendUrl + ApiEndpoints::Health.path;
        snapshot.region = SessionRegion{localRegion, "default"};
        snapshot.regionPing = RegionPingPlan{.targets = {{localRegion, url}}, .samples = 2, .timeoutMs = 1000};
    });
    node.messages.On<RegionReportRequest>(
        [](Player&, const RegionReportRequest&) { return RegionReportResponse{SessionRegion{localRegion, "ping"}}; });
}

}  // namespace Project::Backend
