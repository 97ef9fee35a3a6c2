/*
 * Sends events about the app itself: a stuck connection screen, a bounce, going to the background
 * and back, and low memory. The methods hold no state of their own and read the game mode, network
 * reachability and last event from the shared AnalyticsContext at the moment of the call.
 * AppBackgrounded and LowMemory also attach a memory snapshot.
 */
#include "game/analytics/GameFlowAnalytics.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/probes/MemoryProbe.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

const std::string& CurrentGameMode() { return AnalyticsContext::Instance().matchGameModeWire; }

AnalyticsProperties LifecycleProperties(const std::string& source) {
    return {{"source", source}, {"net", AnalyticsContext::Reachability()}};
}

}  // namespace

void GameFlowAnalytics::ConnectionScreenStuck(int64_t waitedMs, const std::string& stage, const std::string& trigger,
                                              AnalyticsErrorCode error) {
    // The last event is turned into a string of its own before Track is called, so nothing that
    // tracking does to the context can change what is sent.
    const auto& lastEvent = AnalyticsContext::Instance().lastEventName;
    const std::string lastName = lastEvent ? RAnalyticsEventNameExtensions::ToWire(*lastEvent) : "";
    RAnalytics::Track(Event::ConnectionScreenStuck, Category::StartupConnection,
                      {.error = error,
                       .durationMs = waitedMs,
                       .properties = {{"last_success_event", lastName},
                                      {"failed_stage", lastName},
                                      {"screen_stage", stage},
                                      {"trigger", trigger}}});
}

void GameFlowAnalytics::TrackBounceRate() { RAnalytics::Track(Event::BounceRate, Category::SessionLifecycle); }

void GameFlowAnalytics::AppBackgrounded(const std::string& source) {
    AnalyticsProperties properties = LifecycleProperties(source);
    // The snapshot has to be added before the properties are moved into the event below.
    MemoryProbe::AddSnapshot(properties, Event::AppBackgrounded);
    RAnalytics::Track(Event::AppBackgrounded, Category::SessionLifecycle,
                      {.gameMode = CurrentGameMode(), .properties = std::move(properties)});
}

void GameFlowAnalytics::AppResumed(const std::string& source, int64_t pausedMs) {
    // The time in the background travels as the event's duration, not as a property, and no memory
    // snapshot is taken here.
    RAnalytics::Track(
        Event::AppResumed, Category::SessionLifecycle,
        {.durationMs = pausedMs, .gameMode = CurrentGameMode(), .properties = LifecycleProperties(source)});
}

void GameFlowAnalytics::LowMemory() {
    AnalyticsProperties properties;
    MemoryProbe::AddSnapshot(properties, Event::LowMemory);
    RAnalytics::Track(Event::LowMemory, Category::SessionMemory,
                      {.gameMode = CurrentGameMode(), .properties = std::move(properties)});
}

}  // namespace Project::Scripts::Analytics::Facades
