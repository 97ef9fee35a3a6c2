// One event as sent to the collector. Member names match its JSON keys.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"

#include <cstdint>
#include <optional>
#include <string>

/// The collector's timestamp format.
inline constexpr const char* AnalyticsTimePattern = "yyyy-MM-dd'T'HH:mm:ss.fff'Z'";

struct AnalyticsEvent {
    std::string eventId;
    std::string eventName;
    std::string userId;
    std::string installId;
    std::string sessionId;
    std::string loadingRunId;
    std::string matchFlowId;
    std::string clientEventTimeUtc;
    int64_t clientElapsedMs = 0;
    int64_t loadingElapsedMs = 0;
    int64_t sessionEventIndex = 0;
    std::string platform;
    std::string playgamaPlatform;
    std::string abVariant;
    AnalyticsProperties abTests;
    std::string language;
    std::string serverRegion;
    std::string appVersion;
    int32_t isFirstSession = 0;
    int32_t lobbyNumber = 0;
    int32_t matchNumber = 0;
    std::string scopeId;
    std::string scopeRunId;
    int64_t scopeElapsedMs = 0;
    std::string category_1;
    std::string category_2;
    std::string category_3;
    std::string errorCode;
    std::optional<int64_t> durationMs;
    std::string gameMode;
    std::string masterName;
    std::string serverId;
    std::string mapName;
    std::optional<double> value;
    AnalyticsProperties properties;
};

/// Serialises the event inside the collector's envelope.
std::string ToCollectorJson(const AnalyticsEvent& event, const std::string& clientKey);
/// The same JSON without the envelope.
engine::Json ToJson(const AnalyticsEvent& event);
