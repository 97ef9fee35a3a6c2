/*
 * Answers from the device's reachability and real HTTP requests, unless NetworkFaults has cut the
 * link.
 */
#include "game/net/realtime/DeviceConnectivityChecks.h"

#include "engine/device/DeviceProfile.h"
#include "engine/http/HttpClient.h"
#include "engine/tasks/Waits.h"
#include "game/net/realtime/NetworkFaults.h"

namespace Project::Net::Realtime {

using namespace engine;

bool DeviceConnectivityChecks::NetworkAvailable() const {
    return !NetworkFaults::IsOffline() && DeviceProfile::Current().GetReachability() != Reachability::NotReachable;
}

Task<ProbeResponse> DeviceConnectivityChecks::GetAsync(std::string url, ProbeTarget target, double timeout,
                                                       CancellationToken cancellation) {
    bool isHealth = target == ProbeTarget::Health;
    // Cutting HTTP alone silences the health check but not the public addresses, so a lost backend
    // can be told from a lost internet.
    if (isHealth ? NetworkFaults::Blocks(NetworkLinks::Http) : NetworkFaults::IsOffline()) {
        // A dead link takes the whole timeout, so the simulated one does too.
        co_await DelayReal(timeout, cancellation);
        co_return ProbeResponse{.timedOut = true};
    }
    HttpResponse answer = co_await HttpClient::Send(
        {.method = isHealth ? "GET" : "HEAD", .url = std::move(url), .timeout = timeout}, cancellation);
    co_return ProbeResponse{answer.status, std::move(answer.body), answer.failure == HttpFailure::TimedOut};
}

}  // namespace Project::Net::Realtime
