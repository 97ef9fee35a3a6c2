/*
 * Feeds the analytics adapter with steps of entering a room and with a shown problem, and reads
 * the names and properties of the recorded events.
 */
#include "game/app/GameAppAnalytics.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace Project::App {
namespace {

using namespace Contracts;
using namespace Net::GameServer;
using testing::ElementsAre;

struct GameAppAnalyticsTest : engine::test::AnalyticsTest {
    GameAppAnalytics analytics{std::make_shared<Net::Realtime::AppRealtimeClock>()};
};

// The same two steps are sent twice. Until LobbyEntered is called they are named as part of the
// start, afterwards like those of a match, yet the match flow id stays empty because no match was
// entered.
TEST_F(GameAppAnalyticsTest, TheFirstLobbyBelongsToTheStartAndLaterOnesAreEnteredLikeMatches) {
    const SeatOffer lobby{{.seatId = "s", .kind = SeatKind::Lobby, .mode = GameMode::Lobby}};
    const auto enter = [&] {
        analytics.EnterStep(lobby, EnterStep::Connecting, EnterTarget::Lobby, false);
        analytics.EnterStep(lobby, EnterStep::Admitted, EnterTarget::Lobby, false);
    };
    enter();
    EXPECT_THAT(seen.TakeNames(), ElementsAre("lobby_game_server_connect_started", "lobby_game_server_connected"));
    analytics.LobbyEntered();
    // Discards what LobbyEntered itself may have recorded, so that the next check sees the second
    // entry alone.
    seen.TakeNames();
    enter();
    EXPECT_THAT(seen.TakeNames(), testing::Contains("match_game_server_connected"));
    EXPECT_EQ(AnalyticsContext::Instance().matchFlowId, "");
}

TEST_F(GameAppAnalyticsTest, NamesWhatThePlayerWasTold) {
    analytics.ProblemShown({.kind = ProblemKind::NoInternet,
                            .diag = "device_offline",
                            .link = Net::Realtime::ConnectivityLink::Node,
                            .stage = AppStage::AfterMatch});
    // Stops the test here if nothing was recorded, since the next lines index the first event.
    ASSERT_EQ(seen.events.size(), 1u);
    EXPECT_EQ(seen.events[0].properties.at("reason"), "no_internet");
    EXPECT_EQ(seen.events[0].properties.at("stage"), "after_match");
}

}  // namespace
}  // namespace Project::App
