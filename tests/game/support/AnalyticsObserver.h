// Records analytics events instead of sending them.
#pragma once

#include "engine/http/HttpClient.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/base/addresses/URIAddresses.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace engine::test {

// Takes over the shared HTTP sender and listens to both event streams from construction on. The
// callbacks hold this, so the object must stay where it is and outlive the requests and events.
class AnalyticsObserver {
public:
    AnalyticsObserver() {
        URIAddresses::Hosts() = ServiceHosts::At("http://collector");
        // Notes the request at the moment of the call and takes status as it is then, so a test
        // can change it between requests. The coroutine is a static function with the status by
        // value, so it needs neither the lambda nor the observer later.
        HttpClient::UseSender([this](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
            requests.push_back(request);
            return Answer(status);
        });
        RAnalytics::Observed().SubscribeForever([this](const AnalyticsEvent& event, bool) { events.push_back(event); });
        AppMetricaEvents::Observed().SubscribeForever([this](const std::string& name, const Json& parameters, bool) {
            products.push_back(name + (parameters.empty() ? "" : " " + ToText(parameters)));
        });
    }

    /// The event names since the last call.
    std::vector<std::string> TakeNames() {
        std::vector<std::string> names;
        // Taking empties the list, so each event is handed out once.
        for (const auto& event : std::exchange(events, {})) names.push_back(event.eventName);
        return names;
    }
    std::vector<std::string> TakeProducts() { return std::exchange(products, {}); }

    int status = 200;
    std::vector<HttpRequest> requests;
    std::vector<AnalyticsEvent> events;
    std::vector<std::string> products;  ///< the events sent to AppMetrica, with their parameters

private:
    static Task<HttpResponse> Answer(int status) { co_return HttpResponse{.status = status}; }
};

class AnalyticsTest : public testing::Test {
protected:
    TemporaryData data;
    Frames frames;
    AnalyticsObserver seen;
};

}  // namespace engine::test
