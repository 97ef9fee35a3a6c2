/*
 * Walks the app flow through a session that has ended, from the report to the player's answer.
 * Each test brings the app to some place, has the session end through the fixture's session
 * object, and then reads the state, the shown window and the reason a command was refused.
 * PlayHere leads back into the game, unless the end asks for an update.
 */
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using Net::Api::SessionEndReason;

using SessionEndedStateTest = AppFlowFixture;

TEST_F(SessionEndedStateTest, TakesTheSessionBackWhenThePlayerWantsToPlayHere) {
    status->ShowErrorAsync({.code = "internal"}).Forget();  // by something that the session's end stops
    GoToMatch();
    session->ReportEnded(SessionEndReason::Replaced);
    Run(0.1);
    EXPECT_EQ(State(), "SessionEnded(Replaced, api)");
    EXPECT_THAT(server->log, ElementsAre("leave session_ended"));
    EXPECT_THAT(analytics->notes,
                ElementsAre("session ended: Replaced api Match", "shown session_replaced (, , session_ended)"));
    EXPECT_TRUE(status->Window()->showPlayHere);
    EXPECT_FALSE(Play(Contracts::GameMode::Duel));
    EXPECT_EQ(rejected, "session_ended");
    // The same end told once more changes nothing: ten seconds later no login has been tried, as
    // the flow waits for the player.
    session->ended.Raise(SessionEndReason::Replaced);
    Run(10);
    EXPECT_EQ(session->logins, 0);

    Post(AppCommand::PlayHere());
    EXPECT_EQ(session->logins, 1);
    EXPECT_FALSE(status->Window());
    EXPECT_THAT(states,
                ElementsAre("SessionEnded(Replaced, api)", "ConnectNode(NewSession)", "EnterRoom(Rejoin, recovery)"));
}

TEST_F(SessionEndedStateTest, TellsWhyItCouldNotBeTakenBackAndTriesAgain) {
    session->endReason = SessionEndReason::Invalid;
    session->relogin = {ReloginOutcome::Failed, "timeout"};
    Start();
    EXPECT_EQ(State(), "SessionEnded(Invalid, api)");
    Post(AppCommand::PlayHere());
    EXPECT_EQ(status->Window()->ToString(), "SomethingWrong (timeout)");
    // After the failure the way on is the window's Retry, so a second PlayHere is refused as
    // signing_in.
    EXPECT_FALSE(Post(AppCommand::PlayHere()));
    EXPECT_EQ(rejected, "signing_in");

    session->isSilent = true;
    status->Retry();
    // The new end comes after Retry has started the second login, and its reason, Replaced, takes
    // the place of Invalid.
    session->ended.Raise(SessionEndReason::Replaced);
    Run(0.1);
    EXPECT_EQ(State(), "SessionEnded(Replaced, api)") << "what ends the session anew counts";
    EXPECT_EQ(session->logins, 2);
}

TEST_F(SessionEndedStateTest, StaysUntilTheAppIsUpdated) {
    GoToLobby();
    game->told.clear();
    session->ReportEnded(SessionEndReason::UpdateRequired);
    Run(100);
    EXPECT_EQ(State(), "SessionEnded(UpdateRequired, api)");
    EXPECT_THAT(game->told, ElementsAre("update for api"));
    EXPECT_FALSE(Post(AppCommand::PlayHere()));
}

}  // namespace
}  // namespace Project::App
