/*
 * Reports the first lobby arrival once, then asks for startup to be completed on every arrival;
 * repeats have no effect because CompleteStartup checks its own flag.
 */
#include "game/analytics/ServersConnectionAnalytics.h"

#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"

namespace Project::Scripts::Analytics::Facades {

void ServersConnectionAnalytics::LobbyEntered() {
    if (!AnalyticsContext::Instance().firstServerReached) {
        StartupFlowAnalytics::LobbyEntered();
        AnalyticsContext::MarkFirstServerReached();
    }
    StartupFlowAnalytics::CompleteStartup(StartupFlowAnalytics::EntryLobby);
}

}  // namespace Project::Scripts::Analytics::Facades
