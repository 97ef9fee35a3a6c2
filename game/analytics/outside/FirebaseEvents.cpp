#include "game/analytics/outside/FirebaseEvents.h"

#include "engine/sdk/Firebase.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"

#include <mutex>

using engine::FirebaseAnalytics;

namespace {

using Sends = std::vector<std::function<void()>>;

struct Queue {
    engine::Event<const std::string&, const engine::Json&, bool> observed;
    std::mutex lock;  ///< never held while something is sent
    Sends pending;
    bool isReady = false;
    bool hasFailed = false;
};

Queue& Events() {
    static auto& queue = *new Queue;
    return queue;
}

void Run(const std::function<void()>& send) {
    try {
        send();
    } catch (const std::exception& error) {
        engine::Log::Exception(error);
    }
}

}  // namespace

void FirebaseEvents::SetReady() {
    ThirdPartyAnalytics::Register(ThirdPartyAnalytics::Sdk::Firebase,
                                  [](bool off) { FirebaseAnalytics::SetAnalyticsCollectionEnabled(!off); });
    Sends waiting;
    {
        std::lock_guard guard(Events().lock);
        Events().isReady = true;
        waiting.swap(Events().pending);
    }
    for (const auto& send : waiting) Run(send);
}

void FirebaseEvents::SetFailed() {
    std::lock_guard guard(Events().lock);
    Events().hasFailed = true;
    Events().pending.clear();
}

void FirebaseEvents::Send(std::function<void()> send) {
    if (ThirdPartyAnalytics::Off()) return;
    {
        std::lock_guard guard(Events().lock);
        if (Events().hasFailed) return;
        if (!Events().isReady) {
            Events().pending.push_back(std::move(send));
            return;
        }
    }
    Run(send);
}

void FirebaseEvents::LogAdImpression(const std::string& network, const std::string& adUnitId,
                                     const std::string& adFormat, double revenueUsd) {
    const std::string name = "ad_impression";
    if (revenueUsd < 0) {
        Observed().Raise(name, {{"network", network}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}}, false);
        return;
    }
    Observed().Raise(
        name, {{"network", network}, {"ad_unit", adUnitId}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}},
        !ThirdPartyAnalytics::Off());
    Send([=] {
        FirebaseAnalytics::LogEvent(name, {{"ad_platform", "AppLovin"},
                                           {"ad_source", network},
                                           {"ad_unit_name", adUnitId},
                                           {"ad_format", adFormat},
                                           {"value", revenueUsd},
                                           {"currency", "USD"}});
    });
}

engine::Event<const std::string&, const engine::Json&, bool>& FirebaseEvents::Observed() { return Events().observed; }
