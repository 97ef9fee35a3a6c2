// Sends events to the game's own collector: filled in from the context, one request each, dropped on failure. Errors
// never reach the caller.
#pragma once

#include "engine/core/Event.h"
#include "game/analytics/collector/AnalyticsCategories.h"
#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/analytics/collector/AnalyticsEvent.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/analytics/collector/RAnalyticsEventName.h"

/// Optional event fields.
struct AnalyticsDetails {
    AnalyticsErrorCode error = AnalyticsErrorCode::None;
    std::optional<int64_t> durationMs{};
    std::string gameMode{};
    std::string masterName{};
    std::string serverId{};
    std::optional<double> value{};
    AnalyticsProperties properties{};
    AnalyticsScope scope = AnalyticsScope::None;  ///< None = the narrowest active scope
    std::string errorCode{};                      ///< overrides `error`
};

class RAnalytics {
public:
    static constexpr size_t MaxProperties = 48;
    static constexpr size_t MaxPropertyKeyLength = 64;
    static constexpr size_t MaxPropertyValueLength = 256;
    static constexpr size_t MaxRawErrorLength = 512;  ///< of the property "raw_error"

    static void Track(RAnalyticsEventName name, const AnalyticsCategory& category, AnalyticsDetails details = {});

    /// Raised for every event built, always with true. Delivery may still be pending, or fail.
    static engine::Event<const AnalyticsEvent&, bool>& Observed();
};
