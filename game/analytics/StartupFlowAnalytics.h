// Tells the analytics how far the start of the app has come. Nothing collects it yet.
#pragma once

#include "game/analytics/AnalyticsErrorCode.h"

namespace Project::Scripts::Analytics::Facades {

class StartupFlowAnalytics {
public:
    static void AppStart() {}
    static void ClientContextDetected(const std::string& /*serverRegion*/, const std::string& /*regionSource*/,
                                      const std::string& /*detectedCountryCode*/) {}
    static void ConfigLoaded(int64_t /*durationMs*/) {}
    static void ConfigLoadedFromCache(const std::string& /*failedConfig*/, int64_t /*cacheAgeMinutes*/,
                                      int64_t /*durationMs*/) {}
    static void ConfigLoadFailed(AnalyticsErrorCode /*error*/, const std::string& /*failedConfig*/,
                                 const std::string& /*cacheMiss*/, std::optional<int64_t> /*durationMs*/) {}
    static void FinishAuth(bool /*success*/, const std::string& /*userId*/, bool /*accountCreated*/,
                           const std::string& /*gameIdSource*/, const std::string& /*errorCode*/,
                           const std::string& /*requestId*/) {}
    static void ProgressLoaded(std::optional<int32_t> /*schemaVersion*/, const std::string& /*requestId*/) {}
    static void AddressablesLoaded() {}
    static void ContentDownloadSize(int64_t /*bytes*/, int64_t /*measureMs*/) {}
    static void InitializationCompleted() {}
    static void LoadingFailed(AnalyticsErrorCode /*error*/, const std::string& /*rawError*/) {}
};

}  // namespace Project::Scripts::Analytics::Facades
