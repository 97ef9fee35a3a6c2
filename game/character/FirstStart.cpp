/*
 * Reports a lobby entry at each start of the component, preceded by the first-start events when
 * SaveEvent returns true.
 */
#include "game/character/FirstStart.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/profile/AnalyticsSave.h"
#include "game/sdk/Analytics.h"

using namespace Project::Scripts::Analytics::Facades;

void FirstStart::OnStart() {
    if (AnalyticsSave::SaveEvent("FIRST_START")) {
        ::Analytics::SendEvent("FIRST", "START");
        FirstTimeAnalytics::GameStarted();
    }
    LobbyAnalytics::LobbyEntered();
}
