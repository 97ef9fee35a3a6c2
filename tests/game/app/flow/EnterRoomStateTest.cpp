/*
 * Covers the way into a room: asking the node for a seat, entering it on the game server, and what
 * follows when either refuses. Depending on the code, the flow asks for another seat, falls back
 * to the lobby, shows an error or ends the session. The tests script the node's answers and the
 * server's refusal, then hand out seats one by one and compare states, requests and analytics.
 */
#include "game/app/flow/EnterRoomState.h"

#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using namespace Net::GameServer;
using Contracts::GameMode;
using Contracts::PlaySource;

struct EnterRoomStateTest : AppFlowFixture {
    // Start already asks for a lobby seat, and Forget drops that request from the records before
    // the goal under test cuts it short. Counts of requests in the tests thus begin with the
    // goal's own.
    void Enter(RoomEntryGoal goal, RoomEntryOptions options = {}) {
        Start();
        Forget();
        flow->Preempt(std::make_shared<EnterRoomState>(context, std::move(goal), std::nullopt, std::move(options)));
        Run(0.3);
    }
    const RoomEntryGoal deathmatch = RoomEntryGoal::Play(GameMode::Deathmatch, PlaySource::ModeButton);
};

TEST_F(EnterRoomStateTest, TakesThePlayerIntoAMatch) {
    Enter(deathmatch, {.stage = AppStage::Startup, .source = "mode_button"});
    EXPECT_EQ(loading->Step(), LoadStage::SearchServer);
    EXPECT_FALSE(Play(GameMode::Duel));
    EXPECT_EQ(rejected, "entering_room");

    // The server has to fall silent before the seat comes, or the match would be entered within
    // GiveSeat.
    server->isSilent = true;
    GiveSeat("s1", "match", "play", "deathmatch", "m1");
    EXPECT_EQ(loading->Step(), LoadStage::GameServer);
    EXPECT_NE(context->currentEntry, nullptr);
    EXPECT_THAT(analytics->notes, ElementsAre("start Deathmatch solo mode_button", "request play mode_button 1"));
}

TEST_F(EnterRoomStateTest, GivesUpAMatchThatNobodyLetsThePlayerInto) {
    server->refusal = "room_gone";
    Enter(deathmatch);
    for (const char* seat : {"s1", "s2", "s3"}) {
        GiveSeat(seat, "match", "play", "deathmatch", "m1");
        // Leaves time for the next request before another seat is handed out.
        Run(3);
    }
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "seat_failed");
    // The attempts count 1, 2, 3 for the match, and the lobby begins at 1 again. The first note
    // ends in a space because no source was given in the options.
    EXPECT_THAT(analytics->notes,
                ElementsAre("start Deathmatch solo ", "request play mode_button 1", "request play seat_failed 2",
                            "request play seat_failed 3", "no Deathmatch: room_gone 3", "request lobby seat_failed 1"));
    server->refusal.clear();
    GiveSeat("lobby", "lobby", "lobby", "lobby");
    EXPECT_EQ(State(), "Lobby");
    EXPECT_THAT(game->told, ElementsAre("MatchEnterFailed"));
}

TEST_F(EnterRoomStateTest, TellsNobodyOfAMatchWhoWasOnTheRange) {
    node->answers["seat.play"] = {Net::Realtime::Refusal("no_servers")};
    Enter(RoomEntryGoal::Play(GameMode::Polygon, PlaySource::PolygonRestore), {.isRecovery = true});
    GiveSeat("lobby", "lobby", "lobby", "lobby");
    EXPECT_EQ(State(), "Lobby");
    // An ordinary match that fails is announced as MatchEnterFailed; a recovery to the range ends
    // in the lobby without a word.
    EXPECT_THAT(game->told, testing::IsEmpty());
}

TEST_F(EnterRoomStateTest, EndsAsTheRefusalDemands) {
    for (auto [code, state] : {std::pair("version_mismatch", "SessionEnded(UpdateRequired, node)"),
                               {"session_replaced", "SessionEnded(Replaced, gs)"},
                               {"mode_unavailable", "EnterRoom(Lobby)"}}) {
        node->answers["seat.play"] = {Net::Realtime::Refusal(code)};
        // All cases share one session, so the end reported in the case before would otherwise
        // carry over into this one.
        session->endReason.reset();
        flow->Dispose();
        flow = std::make_shared<AppFlow>(context);
        Enter(deathmatch);
        EXPECT_EQ(State(), state) << code;
    }
}

TEST_F(EnterRoomStateTest, ShowsAnErrorAndBeginsAgain) {
    // Unlike room_gone, this code opens the error window after a single seat, with no further
    // attempts.
    server->refusal = "wrong_server";
    Enter(deathmatch, {.stage = AppStage::Startup});
    GiveSeat("s1", "match", "play", "deathmatch", "m1");
    ASSERT_TRUE(status->Window());
    EXPECT_EQ(status->Window()->ToString(), "SomethingWrong (wrong_server)");
    EXPECT_EQ(analytics->notes.back(), "shown something_wrong (, gs, startup)");
    EXPECT_THAT(analytics->notes, testing::Contains("loading failed: wrong_server"));
    server->log.clear();
    status->Retry();
    Run(0.2);
    EXPECT_THAT(server->log, ElementsAre("leave seat_change"));
    // One request from before the error and one after Retry.
    EXPECT_EQ(node->Count("seat.play"), 2u);
}

TEST_F(EnterRoomStateTest, FollowsTheSeatOfThePartyInstead) {
    server->isSilent = true;
    Enter(deathmatch);
    GiveSeat("s1", "match", "play", "deathmatch", "m1");
    // Frees only later entries: the one for s1 is already waiting and ends just through its token.
    // Hence s2 gets in while s1 is dropped.
    server->isSilent = false;
    GiveSeat("s2", "match", "party_start", "duel", "m2");
    EXPECT_EQ(State(), "Match");
    EXPECT_THAT(server->log, ElementsAre("enter s1", "enter s2"));
    // The node replaced s1 itself, so it isn't told that the seat failed.
    EXPECT_EQ(node->Count("seat.failed"), 0u);
}

TEST_F(EnterRoomStateTest, AsksAgainWhenTheSeatAnswersAnEarlierWishForTheLobby) {
    Enter(deathmatch);
    // Fits the lobby request that Start made and Enter cut short. The seat must not be taken for
    // an answer to the wish for a match.
    GiveSeat("late", "lobby", "lobby", "lobby");
    EXPECT_EQ(State(), "EnterRoom(Match)");
    EXPECT_EQ(node->Count("seat.play"), 2u);
    EXPECT_TRUE(log.Contains("answers a cancelled request: asking seat.play {Deathmatch, ModeButton} again instead"));
}

TEST_F(EnterRoomStateTest, GivesTheSeatBackWhenItIsCutShort) {
    server->isSilent = true;
    Enter(deathmatch);
    GiveSeat("s1", "match", "play", "deathmatch", "m1");
    flow->RestartCurrent();
    Run(0.2);
    // Here no newer seat has taken the place of s1, so the node has to learn that it won't be
    // used.
    EXPECT_EQ(node->Last("seat.failed")["body"]["reason"], "cancelled");
    EXPECT_EQ(State(), "EnterRoom(Match)");
}

TEST_F(EnterRoomStateTest, LetsThePlayerHurryARejoin) {
    Enter(RoomEntryGoal::Rejoin("m1", clock->now), {.stage = AppStage::Match, .isRecovery = true});
    EXPECT_EQ(loading->Stage(), SplashStage::Reconnection);
    // The tolerance covers the 0.6 seconds that Enter has run since clock->now was read.
    EXPECT_NEAR(*status->RejoinLeft(), 90, 1);
    server->refusal = "room_busy";
    for (int i = 0; i < 4; ++i) GiveSeat(fmt::format("s{}", i), "rejoin", "rejoin", "deathmatch", "m1");
    EXPECT_EQ(status->StatusLine(), StatusLineKind::EnterRetrying);
    const auto asked = node->Count("seat.rejoin");
    // Skips the wait before the next attempt: exactly one more request goes out within 0.2
    // seconds.
    context->currentEntry->RetryNow();
    Run(0.2);
    EXPECT_EQ(node->Count("seat.rejoin"), asked + 1);

    // Together with the time already spent this exceeds the 90 seconds for a rejoin, so the flow
    // gives up and asks for the lobby.
    Run(90);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_FALSE(status->RejoinLeft());
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "recovery");
}

}  // namespace
}  // namespace Project::App
