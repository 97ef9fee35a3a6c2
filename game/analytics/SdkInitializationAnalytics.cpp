/*
 * Times the SDK start-up as a chain of stages held in one shared Stage. Started opens the chain,
 * each later step reports the time since the previous one and names the stage that follows, and
 * Completed or Failed clears the state. After that, steps send nothing until Started is called
 * again. The Firebase reports stand apart: they neither read nor change the stage, so they go out
 * at any time.
 */
#include "game/analytics/SdkInitializationAnalytics.h"

#include "engine/core/TypeName.h"
#include "engine/frame/Stopwatch.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

/// The running stage; empty outside of start-up.
struct Stage {
    // Names the work in progress, not the last one finished; Failed sends it as failed_stage.
    std::string name;
    engine::Stopwatch time;

    bool IsRunning() const { return time.IsRunning(); }
};

Stage& Current() {
    // Allocated once and never deleted, so the state stays usable even while other static objects
    // are being destroyed at exit.
    static auto& stage = *new Stage;
    return stage;
}

void BeginStage(const char* name) {
    Current().name = name;
    Current().time.Restart();
}

void CompleteStage(Event event, const char* nextStage) {
    // Without a running stage there is no start time to measure from, so a step before Started or
    // after the end sends nothing.
    if (!Current().IsRunning()) return;
    RAnalytics::Track(event, Category::SdkInitializationSteps, {.durationMs = Current().time.ElapsedMs()});
    // The clock restarts after tracking, so time spent inside Track counts for neither stage.
    BeginStage(nextStage);
}

void TakeParameters(const std::string& rawLanguage, const std::string& rawPlatformId) {
    AnalyticsContext::SetLanguage(rawLanguage);
    AnalyticsContext::SetPlaygamaPlatform(rawPlatformId);
}

}  // namespace

void SdkInitializationAnalytics::Started() {
    // A repeated call during start-up would otherwise restart the clock and lose the current
    // stage.
    if (Current().IsRunning()) return;
    BeginStage("platform_parameters");
    RAnalytics::Track(Event::SdkInitStarted, Category::SdkInitializationSteps);
}

void SdkInitializationAnalytics::ParametersLoaded(Text rawLanguage, Text rawPlatformId) {
    // Stored before the event is sent, and even when no stage is running; Completed, in contrast,
    // drops its parameters in that case.
    TakeParameters(rawLanguage, rawPlatformId);
    CompleteStage(Event::SdkParametersLoaded, "managers_creation");
}

void SdkInitializationAnalytics::ManagersCreated() {
    CompleteStage(Event::SdkManagersCreated, "services_initialization");
}

void SdkInitializationAnalytics::ServicesInitialized() {
    CompleteStage(Event::SdkServicesInitialized, "localization_initialization");
}

void SdkInitializationAnalytics::StorageInitialized() {
    // Names the same next stage as ServicesInitialized. If both are called in a row, the second
    // reports only the time since the first.
    CompleteStage(Event::SdkStorageInitialized, "localization_initialization");
}

void SdkInitializationAnalytics::LocalizationInitialized() {
    CompleteStage(Event::SdkLocalizationInitialized, "subscriptions");
}

void SdkInitializationAnalytics::SubscriptionsConfigured() {
    CompleteStage(Event::SdkSubscriptionsConfigured, "completion");
}

void SdkInitializationAnalytics::Completed(Text rawLanguage, Text rawPlatformId) {
    if (!Current().IsRunning()) return;
    TakeParameters(rawLanguage, rawPlatformId);
    CompleteStage(Event::SdkInitCompleted, "");
    // CompleteStage has just begun a stage with an empty name; replacing it with a fresh Stage
    // stops the clock, so later steps are ignored.
    Current() = {};
}

void SdkInitializationAnalytics::Failed(const std::exception& error) {
    if (!Current().IsRunning()) return;
    RAnalytics::Track(Event::SdkInitFailedFinal, Category::SdkInitializationSteps,
                      {.error = AnalyticsErrorCode::SdkInitFailed,
                       .durationMs = Current().time.ElapsedMs(),
                       .properties = {{"failed_stage", Current().name}, {"raw_error", engine::Describe(error)}}});
    // Cleared last because the event above still needs the stage's name and elapsed time.
    Current() = {};
}

void SdkInitializationAnalytics::FirebaseFailed(Text status, Text rawError) {
    RAnalytics::Track(
        Event::FirebaseInitFailed, Category::SdkFirebase,
        {.error = AnalyticsErrorCode::FirebaseInitFailed, .properties = {{"status", status}, {"raw_error", rawError}}});
}

void SdkInitializationAnalytics::FirebaseConfigLoaded(int64_t durationMs, bool activated, bool applied) {
    RAnalytics::Track(Event::FirebaseConfigLoaded, Category::SdkFirebase,
                      {.durationMs = durationMs,
                       .properties = {{"activated", AnalyticsFlag(activated)}, {"applied", AnalyticsFlag(applied)}},
                       .scope = AnalyticsScope::Startup});
}

void SdkInitializationAnalytics::FirebaseConfigLoadFailed(int64_t durationMs, Text stage, Text rawError) {
    RAnalytics::Track(Event::FirebaseConfigLoadFailed, Category::SdkFirebase,
                      {.error = AnalyticsErrorCode::ConfigRequestFailed,
                       .durationMs = durationMs,
                       .properties = {{"failed_stage", stage}, {"raw_error", rawError}},
                       .scope = AnalyticsScope::Startup});
}

void SdkInitializationAnalytics::FirebaseConfigLoadTimeout(int64_t durationMs) {
    // The duration is the caller's measurement, while timeout_ms is fixed text. Changing the limit
    // the caller waits for means changing this text as well.
    RAnalytics::Track(Event::FirebaseConfigLoadTimeout, Category::SdkFirebase,
                      {.error = AnalyticsErrorCode::Timeout,
                       .durationMs = durationMs,
                       .properties = {{"timeout_ms", "10000"}, {"wait_stage", "before_progress_load"}},
                       .scope = AnalyticsScope::Startup});
}

}  // namespace Project::Scripts::Analytics::Facades
