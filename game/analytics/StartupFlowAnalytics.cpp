/*
 * Reports the way from launch to the first playable place: device facts, configs, sign-in,
 * progress, content and the lobby connection. AppStart opens the session and the loading run whose
 * elapsed time later events use, and CompleteStartup closes it once. Along the way the shared
 * AnalyticsContext collects the region, user and test variant. Optional details are mostly left
 * out of the properties when empty instead of being sent blank.
 */
#include "game/analytics/StartupFlowAnalytics.h"

#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/text/Unicode.h"
#include "engine/window/Window.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/analytics/probes/BounceRateTracker.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/analytics/probes/StartupDurationTracker.h"
#include "game/profile/identity/ABTestService.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

// Forms the prefix of the variant label, which reads "ab_1:" followed by the variant.
constexpr const char* AbTestId = "ab_1";

AnalyticsProperties DeviceProperties() {
    const auto& device = engine::DeviceProfile::Current();
    // The refresh rate is rounded before the cast, so 59.94 is sent as 60; the cast alone would
    // give 59. Screen sizes are simply cut to whole numbers.
    AnalyticsProperties properties{
        {"device_model", device.model},
        {"device_memory_mb", std::to_string(device.memoryMegabytes)},
        {"cpu_count", std::to_string(device.processorCount)},
        {"gpu_name", engine::Graphics::DeviceName()},
        {"screen", fmt::format("{}x{}", int(engine::Screen::Width()), int(engine::Screen::Height()))},
        {"refresh_rate", std::to_string(int(std::nearbyint(engine::Window::RefreshRate())))},
    };
    MemoryProbe::AddDeviceFacts(properties, Event::AppStart);
    MemoryProbe::AddSnapshot(properties, Event::AppStart);
    return properties;
}

// An empty id yields no request_id key at all, so callers can pass the id on unchecked.
AnalyticsProperties RequestProperties(const std::string& requestId) {
    AnalyticsProperties properties;
    if (!requestId.empty()) properties["request_id"] = requestId;
    return properties;
}

engine::Task<> CaptureAbVariant() {
    co_await ABTestService::WaitVariant();
    // The wait can end without a usable variant, so both conditions are checked afterwards; if
    // either fails, the context keeps what it had.
    if (!ABTestService::IsActive() || !ABTestService::VariantResolved()) co_return;
    AnalyticsContext::SetAbVariant(fmt::format("{}:{}", AbTestId, ABTestService::Variant()));
}

}  // namespace

void StartupFlowAnalytics::AppStart() {
    // A second session would restart the loading run and distort the durations measured from it.
    if (AnalyticsContext::Instance().sessionStarted) {
        engine::Log::Error("[RAnalytics] AppStart called twice — ignored (session already started).");
        return;
    }
    // Analytics must not stop the app from launching, so standard exceptions end here as a
    // warning. The order matters: if tracking throws, the duration tracker is not started.
    try {
        AnalyticsContext::BeginSession();
        AnalyticsContext::BeginLoadingRun();
        RAnalytics::Track(Event::AppStart, Category::StartupConfig, {.properties = DeviceProperties()});
        StartupDurationTracker::Start();
    } catch (const std::exception& error) {
        engine::Log::Warning("[RAnalytics] app-start tracking failed: {}", error.what());
    }
}

void StartupFlowAnalytics::StartupTimeCheckpoint(int32_t thresholdSeconds) {
    // The value is the threshold in seconds that was crossed, and the duration is the actual
    // loading time in milliseconds, which may be somewhat later.
    RAnalytics::Track(
        Event::StartupTimeCheckpoint, Category::StartupTiming,
        {.durationMs = AnalyticsContext::Instance().LoadingElapsedMs(), .value = double(thresholdSeconds)});
}

void StartupFlowAnalytics::ClientContextDetected(Text serverRegion, Text regionSource, Text detectedCountryCode) {
    AnalyticsContext::SetServerRegion(serverRegion);
    // A code made only of whitespace counts as unresolved. With an empty source and a blank code,
    // the event has region_source "default", region_resolved "false" and no detected_country_code.
    const bool isResolved = !engine::IsBlank(detectedCountryCode);
    AnalyticsProperties properties{{"region_source", regionSource.empty() ? "default" : regionSource},
                                   {"region_resolved", isResolved ? "true" : "false"}};
    if (isResolved) properties["detected_country_code"] = detectedCountryCode;
    RAnalytics::Track(Event::ClientContextDetected, Category::StartupConfig, {.properties = std::move(properties)});
}

void StartupFlowAnalytics::ConfigLoaded(int64_t durationMs) {
    RAnalytics::Track(Event::ConfigLoaded, Category::StartupConfig,
                      {.durationMs = durationMs, .properties = {{"source", "network"}}});
}

void StartupFlowAnalytics::ConfigLoadedFromCache(Text failedConfig, int64_t cacheAgeMinutes, int64_t durationMs) {
    // Shares its event with ConfigLoaded; the source property separates "cache" from "network".
    // The failed config is named because the cache stood in for it.
    RAnalytics::Track(Event::ConfigLoaded, Category::StartupConfig,
                      {.durationMs = durationMs,
                       .properties = {{"source", "cache"},
                                      {"failed_config", failedConfig},
                                      {"cache_age_min", std::to_string(cacheAgeMinutes)}}});
}

void StartupFlowAnalytics::ConfigLoadFailed(AnalyticsErrorCode error, Text failedConfig, Text cacheMiss,
                                            std::optional<int64_t> durationMs) {
    AnalyticsProperties properties{{"failed_config", failedConfig}};
    if (!cacheMiss.empty()) properties["cache"] = cacheMiss;
    RAnalytics::Track(Event::ConfigLoadFailedFinal, Category::StartupConfig,
                      {.error = error, .durationMs = durationMs, .properties = std::move(properties)});
}

void StartupFlowAnalytics::FinishAuth(bool success, Text userId, bool accountCreated, Text gameIdSource, Text errorCode,
                                      Text requestId) {
    // A failed sign-in returns before the user is set, so the context and AppMetrica keep their
    // previous user.
    if (!success) {
        RAnalytics::Track(Event::AuthFailedFinal, Category::StartupAuth,
                          {.error = AnalyticsErrorCode::AuthInvalidResponse,
                           .properties = RequestProperties(requestId),
                           .errorCode = errorCode});
        return;
    }
    AnalyticsContext::SetUser(userId);
    AppMetricaEvents::SetUser(userId);
    // Runs on its own without being awaited, so AuthCompleted below may be sent before the variant
    // is in the context.
    if (!engine::IsBlank(userId)) CaptureAbVariant().Forget();
    AnalyticsProperties properties{{"account_created", AnalyticsFlag(accountCreated)}};
    if (!engine::IsBlank(gameIdSource)) properties["game_id_source"] = gameIdSource;
    RAnalytics::Track(Event::AuthCompleted, Category::StartupAuth, {.properties = std::move(properties)});
}

void StartupFlowAnalytics::ProgressLoaded(std::optional<int32_t> schemaVersion, Text requestId) {
    AnalyticsProperties properties = RequestProperties(requestId);
    // Unlike request_id, this key is present even without a value: a missing version is sent as an
    // empty text.
    properties["schema_version"] = schemaVersion ? std::to_string(*schemaVersion) : "";
    RAnalytics::Track(Event::ProgressLoaded, Category::StartupAuth, {.properties = std::move(properties)});
}

void StartupFlowAnalytics::AddressablesLoaded() {
    RAnalytics::Track(Event::AddressablesLoaded, Category::StartupConfig);
}

void StartupFlowAnalytics::ContentDownloadSize(int64_t bytes, int64_t measureMs) {
    // Zero bytes left to download means the content is already on the device, so cached is derived
    // from the size instead of being passed in.
    RAnalytics::Track(
        Event::ContentDownloadSize, Category::StartupContent,
        {.durationMs = measureMs,
         .value = double(bytes),
         .properties = {{"label", "Map Shared"}, {"cache_aware", "1"}, {"cached", AnalyticsFlag(bytes == 0)}}});
}

void StartupFlowAnalytics::InitializationCompleted() {
    RAnalytics::Track(Event::InitializationCompleted, Category::StartupConfig);
}

void StartupFlowAnalytics::LobbyGameServerConnectStarted(Text serverId) {
    RAnalytics::Track(Event::LobbyGameServerConnectStarted, Category::StartupGameServer, {.serverId = serverId});
}

void StartupFlowAnalytics::LobbyGameServerConnected(Text serverId, const AnalyticsProperties& properties) {
    RAnalytics::Track(Event::LobbyGameServerConnected, Category::StartupGameServer,
                      {.serverId = serverId, .properties = properties});
}

void StartupFlowAnalytics::LobbyEntered() {
    // Stops the tracker before the event; CompleteStartup stops it again because it can also run
    // without this call, when the first server has already been reached.
    StartupDurationTracker::Stop();
    RAnalytics::Track(Event::LobbyEntered, Category::StartupGameServer);
}

void StartupFlowAnalytics::CompleteStartup(Text entry) {
    const auto& context = AnalyticsContext::Instance();
    // Makes the call safe to repeat: only the first entry is reported, and later ones change
    // nothing.
    if (context.startupComplete) return;
    StartupDurationTracker::Stop();
    RAnalytics::Track(Event::LoadingCompleted, Category::StartupGameServer, {.properties = {{"entry", entry}}});
    AppMetricaEvents::Send(
        AppMetricaEventName::GameReady,
        {{"load_time", AppMetricaEvents::LoadTimeRange(context.LoadingElapsedMs())}, {"entry", entry}});
    // Marked only after both sends. If one of them throws, startup stays incomplete and a later
    // call reports it again, possibly repeating LoadingCompleted.
    AnalyticsContext::MarkStartupComplete();
    BounceRateTracker::ArmOnce();
}

void StartupFlowAnalytics::LoadingFailed(AnalyticsErrorCode error, Text rawError) {
    AnalyticsProperties properties;
    if (!rawError.empty()) properties["raw_error"] = rawError;
    RAnalytics::Track(Event::LoadingFailedFinal, Category::StartupGameServer,
                      {.error = error, .properties = std::move(properties)});
}

void StartupFlowAnalytics::LoadingFailedCode(Text code) {
    // Sends the same event as LoadingFailed, but for callers that have a text code instead of an
    // enum value; an empty code becomes "unknown".
    RAnalytics::Track(Event::LoadingFailedFinal, Category::StartupGameServer,
                      {.errorCode = code.empty() ? "unknown" : code});
}

}  // namespace Project::Scripts::Analytics::Facades
