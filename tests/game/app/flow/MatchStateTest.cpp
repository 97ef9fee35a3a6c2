/*
 * Covers the time in a match: which commands are refused, how the player leaves for another room,
 * and what follows when the room is lost. Where a lost match leads depends on the mode, the match
 * id and the code of the disconnect. Most tests begin with GoToMatch, which leaves empty records,
 * so states and log show only the way out.
 */
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using Contracts::GameMode;
using Contracts::PlaySource;

using MatchStateTest = AppFlowFixture;

TEST_F(MatchStateTest, RefusesWhatCannotBeDoneDuringAMatch) {
    GoToMatch();
    // Gives an empty text for an accepted command, since rejected may still hold an older reason.
    auto reasonOf = [this](AppCommand command) { return Post(std::move(command)) ? "" : rejected; };
    EXPECT_EQ(reasonOf(AppCommand::PlayHere()), "in_match");
    EXPECT_EQ(reasonOf(AppCommand::PartyDecide(Contracts::AfterMatchChoice::Lobby)), "in_match");
    EXPECT_EQ(reasonOf(AppCommand::Play(GameMode::Lobby, PlaySource::NextTimer, "")), "use_go_to_lobby");
    FormParty(1);
    EXPECT_EQ(reasonOf(AppCommand::Play(GameMode::Duel, PlaySource::NextTimer, "")), "in_party");
    EXPECT_EQ(State(), "Match");
}

TEST_F(MatchStateTest, LeavesForTheNextMatchOrTheLobby) {
    GoToMatch();
    Play(GameMode::Duel);
    EXPECT_THAT(server->log, ElementsAre("leave to_match"));
    EXPECT_EQ(node->Last("seat.play")["body"]["mode"], "duel");
    GiveSeat("s2", "match", "play", "duel", "m2");
    ASSERT_EQ(State(), "Match");

    Post(AppCommand::GoToLobby("exit"));
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "exit_button");
    // Leaving by choice also forgets the match, so nothing is left to rejoin.
    EXPECT_EQ(seats->CurrentMatchId(), "");
}

TEST_F(MatchStateTest, LeavesThePartyWithTheMatch) {
    // The refusal must not hold the player back: the lobby is requested all the same, and the
    // failure is only shown as a notice.
    node->answers["party.leave"] = {Net::Realtime::Refusal("internal")};
    GoToMatch();
    FormParty(2);
    Post(AppCommand::LeaveMatch("exit"));
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "party_left");
    Run(10);
    EXPECT_THAT(game->told, ElementsAre("PartyLeaveFailed"));
    EXPECT_TRUE(context->triedMatches.Contains("m1"));
}

TEST_F(MatchStateTest, KeepsThePartysNextSeatUntilTheRewardIsThereOrTimeRunsOut) {
    GoToMatch();
    FormParty(2, "in_match", "m1");
    // The seat would last 40 seconds, but the match waits less for the reward. With the 0.2
    // seconds in GiveSeat nothing happens up to 24.2, and by 25.2 the player is in the next match.
    GiveSeat("s2", "match", "party_continue", "deathmatch", "m2", 40'000);
    Run(24);
    EXPECT_THAT(states, testing::IsEmpty());
    Run(1);
    EXPECT_EQ(State(), "Match");
    EXPECT_THAT(states, ElementsAre("AfterMatch", "EnterRoom(Match, seat s2)", "Match"));
    // The scene is kept between the two matches, unlike on the way to a match that the player
    // chose.
    EXPECT_THAT(server->log, ElementsAre("leave match_finished but keep the scene", "enter s2"));
    EXPECT_EQ(analytics->notes.at(0), "rematch Deathmatch by leader");
}

TEST_F(MatchStateTest, RecoversWhatCanBeRecovered) {
    struct Case {
        const char* mode;
        const char* match;
        const char* code;
        const char* next;
        const char* notice;  ///< in the lobby
    };
    // A deathmatch with an id is rejoined, but not without an id or after a kick. The range needs
    // no id, as a new one is as good, and a lost duel is over, which the player learns in the
    // lobby.
    for (const auto& [mode, match, code, next, notice] : std::vector<Case>{
             {"deathmatch", "m1", "", "EnterRoom(Rejoin, recovery)", nullptr},
             {"deathmatch", "", "", "EnterRoom(Lobby, recovery)", nullptr},
             {"deathmatch", "m2", "kicked", "EnterRoom(Lobby, recovery)", nullptr},
             {"polygon", "", "", "EnterRoom(Polygon, recovery)", nullptr},
             {"duel", "m3", "", "EnterRoom(Lobby, recovery)", "MatchOver"},
         }) {
        flow->Dispose();
        flow = std::make_shared<AppFlow>(context);
        // A match left over from the case before could otherwise be taken for the one to rejoin.
        seats->ForgetMatch();
        Start();
        // Mode and match are part of the seat ids, so that no case reuses the seat of another.
        GiveSeat(fmt::format("l{}{}", mode, match), "lobby", "lobby", "lobby");
        GiveSeat(fmt::format("s{}{}", mode, match), "match", "play", mode, match);
        ASSERT_EQ(State(), "Match") << mode;
        Forget();
        server->Drop(code);
        Run(0.2);
        EXPECT_EQ(State(), next) << mode << match << code;
        if (!notice) continue;
        GiveSeat("back", "lobby", "lobby", "lobby");
        EXPECT_THAT(game->told, ElementsAre(notice));
    }
}

TEST_F(MatchStateTest, ComesBackFromAnotherCopyOfTheGameWithItsProfile) {
    // Lets the status presenter hear of the node's connection, which the fixture doesn't arrange
    // by itself.
    status->AttachNode(connection);
    GoToMatch();
    node->Close("connection_replaced", 4006);
    Run(1);
    EXPECT_FALSE(status->Window()) << "the match goes on";
    // Only now is the room lost too, so the player is asked whether to play here, while the flow
    // stays in Match until they answer.
    server->Drop("replaced");
    Run(1);
    ASSERT_TRUE(status->Window() && status->Window()->showPlayHere);
    EXPECT_EQ(State(), "Match");
    status->PlayHere();
    Run(1);
    EXPECT_EQ(session->logins, 1);
    // The last entry is compared with the present state, so only the first two names and the
    // number of states are fixed.
    EXPECT_THAT(states, ElementsAre("SessionEnded(Replaced, node, sign in)", "ConnectNode(NewSession)", State()));
    EXPECT_FALSE(status->Window());
}

TEST_F(MatchStateTest, KnowsWhereARestartLeads) {
    GoToMatch("duel");
    EXPECT_TRUE(flow->Current()->RestartLeadsToLobby());
    EXPECT_EQ(flow->Current()->Restart()->Name(), "EnterRoom(Lobby)");
    // Changes the seat in place, so the same running state gives another answer. Restart() only
    // builds the next state and doesn't enter it.
    server->current->seat.mode = GameMode::Polygon;
    EXPECT_EQ(flow->Current()->Restart()->Name(), "EnterRoom(Rejoin, recovery)");
    // Without a match id there is nothing to rejoin, so a new range is requested.
    seats->ForgetMatch();
    EXPECT_FALSE(flow->Current()->RestartLeadsToLobby());
    EXPECT_EQ(flow->Current()->Restart()->Name(), "EnterRoom(Polygon, recovery)");
}

}  // namespace
}  // namespace Project::App
