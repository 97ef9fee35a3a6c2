#include "game/analytics/outside/FirebaseEvents.h"

#include "engine/sdk/Firebase.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"

using engine::FirebaseAnalytics;

namespace {

constexpr const char* adImpression = "ad_impression";

struct Queue {
    engine::Event<const std::string&, const engine::Json&, bool> observed;
    std::vector<FirebaseAnalytics::Parameters> waiting;  ///< impressions, until Firebase is ready
    bool isReady = false;
    bool hasFailed = false;
};

Queue& Events() {
    static auto& queue = *new Queue;
    return queue;
}

void SendImpression(const FirebaseAnalytics::Parameters& parameters) {
    try {
        FirebaseAnalytics::LogEvent(adImpression, parameters);
    } catch (const std::exception& error) {
        engine::Log::Exception(error);
    }
}

}  // namespace

void FirebaseEvents::SetReady() {
    ThirdPartyAnalytics::Register(ThirdPartyAnalytics::Sdk::Firebase,
                                  [](bool off) { FirebaseAnalytics::SetAnalyticsCollectionEnabled(!off); });
    Events().isReady = true;
    for (const auto& impression : std::exchange(Events().waiting, {})) SendImpression(impression);
}

void FirebaseEvents::SetFailed() {
    Events().hasFailed = true;
    Events().waiting.clear();
}

void FirebaseEvents::LogAdImpression(const std::string& network, const std::string& adUnitId,
                                     const std::string& adFormat, double revenueUsd) {
    if (revenueUsd < 0) {
        Observed().Raise(adImpression, {{"network", network}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}},
                         false);
        return;
    }
    const bool isWanted = !ThirdPartyAnalytics::Off();
    Observed().Raise(
        adImpression,
        {{"network", network}, {"ad_unit", adUnitId}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}}, isWanted);
    if (!isWanted || Events().hasFailed) return;
    const FirebaseAnalytics::Parameters parameters{{"ad_platform", "AppLovin"}, {"ad_source", network},
                                                   {"ad_unit_name", adUnitId},  {"ad_format", adFormat},
                                                   {"value", revenueUsd},       {"currency", "USD"}};
    if (Events().isReady) {
        SendImpression(parameters);
    } else {
        Events().waiting.push_back(parameters);
    }
}

engine::Event<const std::string&, const engine::Json&, bool>& FirebaseEvents::Observed() { return Events().observed; }
