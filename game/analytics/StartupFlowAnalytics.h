// Reports startup progress to analytics.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/analytics/collector/AnalyticsProperties.h"

#include <optional>

namespace Project::Scripts::Analytics::Facades {

// All members are static, so call sites need no object. Text is a const std::string&: passing a
// literal or one of the Entry constants builds a temporary string that dies at the end of the
// calling expression, so an implementation that needs the text later has to copy it.
class StartupFlowAnalytics {
public:
    using Text = const std::string&;

    // Startup end points

    static constexpr const char* EntryLobby = "lobby";
    static constexpr const char* EntryTutorial = "tutorial";
    static constexpr const char* EntryPolygon = "polygon";

    /// Begins the session, once in a process.
    static void AppStart();
    static void StartupTimeCheckpoint(int32_t thresholdSeconds);
    static void ClientContextDetected(Text serverRegion, Text regionSource, Text detectedCountryCode);
    static void ConfigLoaded(int64_t durationMs);
    static void ConfigLoadedFromCache(Text failedConfig, int64_t cacheAgeMinutes, int64_t durationMs);
    // durationMs may be empty, which is not the same as 0: empty says that there is no
    // measurement, 0 that a measurement gave 0 ms.
    static void ConfigLoadFailed(AnalyticsErrorCode error, Text failedConfig, Text cacheMiss,
                                 std::optional<int64_t> durationMs);
    static void FinishAuth(bool success, Text userId, bool accountCreated, Text gameIdSource, Text errorCode,
                           Text requestId);
    // schemaVersion may be empty too, so an absent version can be told apart from version 0.
    static void ProgressLoaded(std::optional<int32_t> schemaVersion, Text requestId);
    static void AddressablesLoaded();
    static void ContentDownloadSize(int64_t bytes, int64_t measureMs);
    static void InitializationCompleted();

    static void LobbyGameServerConnectStarted(Text serverId);
    static void LobbyGameServerConnected(Text serverId, const AnalyticsProperties& properties);
    static void LobbyEntered();
    /// The player can play. Only the first call of a launch counts.
    static void CompleteStartup(Text entry);
    static void LoadingFailed(AnalyticsErrorCode error, Text rawError);
    /// Takes a server error code.
    static void LoadingFailedCode(Text code);
};

}  // namespace Project::Scripts::Analytics::Facades
