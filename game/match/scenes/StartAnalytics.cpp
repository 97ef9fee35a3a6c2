/*
 * Reports the start of a mode: START every time, and the first-time events only when
 * AnalyticsSave::SaveEvent accepts their key.
 */
#include "game/match/scenes/StartAnalytics.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/profile/AnalyticsSave.h"
#include "game/sdk/Analytics.h"

using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;

static void ReportStart(const std::string& name, void (*reportFirst)()) {
    if (AnalyticsSave::SaveEvent("FIRST_START_" + name)) {
        Analytics::SendEvent("FIRST_START", name);
        reportFirst();
    }
    Analytics::SendEvent("START", name);
}

void ReportModeStarted(GameModeType mode) {
    if (mode == GameModeType::Polygon) return ReportStart("POLYGON", FirstTimeAnalytics::PolygonStarted);
    // Deathmatch and duel share this key, so only the first match of either kind counts. The
    // shooting range has returned above and doesn't use it up.
    if (AnalyticsSave::SaveEvent("FIRST_START_MATCH")) {
        Analytics::SendEvent("FIRST", "START_MATCH");
        FirstTimeAnalytics::MatchStarted(mode);
    }
    if (mode == GameModeType::Deathmatch) return ReportStart("DEATHMATCH", FirstTimeAnalytics::DeathmatchStarted);
    // Any mode not handled above is reported as a duel.
    ReportStart("1x1", FirstTimeAnalytics::Game1x1Started);
}
