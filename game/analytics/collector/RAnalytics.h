// Sends events to the game's own collector: each completed from the context, one request per event, and nothing kept
// when that fails. No failure reaches the caller.
#pragma once

#include "engine/core/Event.h"
#include "game/analytics/collector/AnalyticsCategories.h"
#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/analytics/collector/AnalyticsEvent.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/analytics/collector/RAnalyticsEventName.h"

/// What an event may say of itself; all of it can be left out.
struct AnalyticsDetails {
    AnalyticsErrorCode error = AnalyticsErrorCode::None;
    std::optional<int64_t> durationMs{};
    std::string gameMode{};
    std::string masterName{};
    std::string serverId{};
    std::optional<double> value{};
    AnalyticsProperties properties{};
    AnalyticsScope scope = AnalyticsScope::None;  ///< None takes the narrowest that runs
    std::string errorCode{};                      ///< takes the place of `error`
};

class RAnalytics {
public:
    static constexpr size_t MaxProperties = 48;
    static constexpr size_t MaxPropertyKeyLength = 64;
    static constexpr size_t MaxPropertyValueLength = 256;
    static constexpr size_t MaxRawErrorLength = 512;  ///< of the property "raw_error"

    static void Track(RAnalyticsEventName name, const AnalyticsCategory& category, AnalyticsDetails details = {});

    /// Each event that was built, and true. It may be on its way still, or get lost.
    static engine::Event<const AnalyticsEvent&, bool>& Observed();
};
