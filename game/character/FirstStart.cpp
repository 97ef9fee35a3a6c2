#include "game/character/FirstStart.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/profile/AnalyticsSave.h"
#include "game/sdk/Analytics.h"

using namespace Project::Scripts::Analytics::Facades;

void FirstStart::OnStart() {
    constexpr const char* mark = "FIRST_START";
    if (!AnalyticsSave::HasEvent(mark)) {
        AnalyticsSave::SaveEvent(mark);
        ::Analytics::SendEvent("FIRST", "START");
        FirstTimeAnalytics::GameStarted();
    }
    LobbyAnalytics::LobbyEntered();
}
