/*
 * Reports a visit to the shooting range and puts the player on its single spawn point.
 */
#include "game/match/scenes/MonoRoomPolygon.h"

#include "game/analytics/MatchAnalytics.h"
#include "game/match/scenes/LocalShooter.h"
#include "game/match/scenes/StartAnalytics.h"

using Project::Scripts::Analytics::Facades::MatchAnalytics;

engine::Task<> MonoRoomPolygon::Init() {
    // Comes before the base step, so it counts even if that step fails.
    ReportModeStarted(GameModeType::Polygon);
    co_await MonoRoom::Init();
}

void MonoRoomPolygon::SetStartPlayerPosition() {
    MatchAnalytics::MatchEntered(GameModeType::Polygon, 0);
    LocalShooter::MoveTo(*_spawnPosition);
}
