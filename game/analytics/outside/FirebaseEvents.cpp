/*
 * Holds back Firebase events until the SDK is ready, then sends them directly. Send either drops a
 * callback, queues it or runs it, depending on two flags that SetReady and SetFailed change under
 * the same lock as the queue. Callbacks run outside that lock. Observers are told of an ad
 * impression at once, even if its sending has to wait.
 */
#include "game/analytics/outside/FirebaseEvents.h"

#include "engine/sdk/Firebase.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"

#include <mutex>

using engine::FirebaseAnalytics;

namespace {

constexpr const char* adImpression = "ad_impression";

// The event for observers is not covered by the lock; the flags and the queue are.
struct Queue {
    engine::Event<const std::string&, const engine::Json&, bool> observed;

    std::mutex lock;                             ///< guards what follows
    std::vector<std::function<void()>> waiting;  ///< until Firebase is ready
    bool isReady = false;
    bool hasFailed = false;
};

Queue& Events() {
    // Never deleted, so it can still be used while static objects are destroyed at exit.
    static auto& queue = *new Queue;
    return queue;
}

// Catches per callback, so that one that throws doesn't keep the rest of the queue from being
// sent.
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
    std::vector<std::function<void()>> waiting;
    {
        // The flag and the swap share one lock: a concurrent Send either gets into the queue
        // before the swap or sees isReady. None is left behind in the queue.
        std::lock_guard guard(Events().lock);
        Events().isReady = true;
        waiting.swap(Events().waiting);
    }
    // Outside the lock, because a callback that calls Send would otherwise lock the same mutex
    // twice.
    for (const auto& send : waiting) Run(send);
}

void FirebaseEvents::SetFailed() {
    std::lock_guard guard(Events().lock);
    Events().hasFailed = true;
    Events().waiting.clear();
}

void FirebaseEvents::Send(std::function<void()> send) {
    // While the switch is off nothing is queued either.
    if (ThirdPartyAnalytics::Off()) return;
    {
        std::lock_guard guard(Events().lock);
        if (Events().hasFailed) return;
        if (!Events().isReady) return Events().waiting.push_back(std::move(send));
    }
    Run(send);
}

void FirebaseEvents::LogAdImpression(const std::string& network, const std::string& adUnitId,
                                     const std::string& adFormat, double revenueUsd) {
    // Observers still hear of it, marked as not sent: -1 ends here, while 0 counts as known
    // revenue and goes on.
    if (revenueUsd < 0) {
        Observed().Raise(adImpression, {{"network", network}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}},
                         false);
        return;
    }
    Observed().Raise(
        adImpression,
        {{"network", network}, {"ad_unit", adUnitId}, {"ad_format", adFormat}, {"revenue_usd", revenueUsd}},
        !ThirdPartyAnalytics::Off());
    // Copies the strings, since the callback may run long after the caller's references have
    // ended.
    Send([=] {
        FirebaseAnalytics::LogEvent(adImpression, {{"ad_platform", "AppLovin"},
                                                   {"ad_source", network},
                                                   {"ad_unit_name", adUnitId},
                                                   {"ad_format", adFormat},
                                                   {"value", revenueUsd},
                                                   {"currency", "USD"}});
    });
}

engine::Event<const std::string&, const engine::Json&, bool>& FirebaseEvents::Observed() { return Events().observed; }
