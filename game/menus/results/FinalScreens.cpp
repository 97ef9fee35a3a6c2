/*
 * Opens the final screens and reports each opening to analytics. The deathmatch screen is opened
 * here by DeathmatchFinish when its room finishes, while the duel's banner and opening are left to
 * the caller. Both screens report through ReportFinish, which does more on a first finish.
 */
#include "game/menus/results/FinalScreens.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/hud/status/DeathmatchRatingTable.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/profile/AnalyticsSave.h"
#include "game/sdk/Analytics.h"
#include "game/sdk/App.h"
#include "game/sdk/TessaroInit.h"

using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

static void ReportFinish(GameModeType mode) {
    MatchAnalytics::FinishScreenOpened();
    // Both modes share this key, so the first finish is counted once and not per mode. The request
    // for a review depends on it too.
    if (!AnalyticsSave::SaveEvent("FIRST_FINISH")) return;
    Analytics::SendEvent("FIRST", "FINISH");
    FirstTimeAnalytics::MatchFinished(mode);
    if (const auto sdk = Tessaro::TessaroInit::Instance()) sdk->App().ShowRequestReview();
}

void FinalScreen1x1::SetFinalType(FinishType type) {
    // One banner is on at a time, so a later call replaces an earlier result.
    _winBanner->SetActive(type == FinishType::Win);
    _loseBanner->SetActive(type == FinishType::Lose);
    _drawBanner->SetActive(type == FinishType::Draw);
}

void FinalScreen1x1::Open() {
    ScreenUI::Open();
    ReportFinish(GameModeType::Game1vs1);
}

void FinalScreenDeathmatch::SetTableData(const std::vector<NetworkRaitingValues>& rows) {
    _ratingTable->Init();
    _ratingTable->UpdateRating(rows);
}

void FinalScreenDeathmatch::Open() {
    ScreenUI::Open();
    ReportFinish(GameModeType::Deathmatch);
}

void DeathmatchFinish::OnStart() {
    const auto room = Object().GetInParents<MonoRoomDeathmatch>();
    if (!room) return engine::Log::Error("Тип MonoRoomDeathmatch не найден, рейтинг работать не будет");
    _finished = room->finishGame.Subscribe([this](const auto& rows) {
        // Ended with the first finish, or a repeated one would open the screen and report it
        // again.
        _finished.End();
        _finalScreenDeathmatch->SetTableData(rows);
        _finalScreenDeathmatch->Open();
    });
}
