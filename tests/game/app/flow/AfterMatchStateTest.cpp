/*
 * Checks what a player can do between the end of a match and the next room. FinishMatch brings the
 * flow into AfterMatch, alone or in a party; commands, party updates and seat events then decide
 * where it goes. A player who is alone asks the node for a seat directly, a leader sends a
 * decision for the party, and a member can follow or leave. Much depends on order, since the
 * node's view of the party may lag behind the match that has just ended.
 */
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using Contracts::AfterMatchChoice;
using Contracts::GameMode;
using Contracts::PlaySource;
using Net::Realtime::Refusal;

struct AfterMatchStateTest : AppFlowFixture {
    /// A leader of 0: the player is alone.
    void FinishMatch(int64_t leader = 0, std::string_view activity = "after_match", std::string_view match = "") {
        GoToMatch();
        // The party has to exist before the match is rewarded, so that AfterMatch begins with it.
        if (leader) FormParty(leader, activity, match);
        Post(AppCommand::MatchRewarded());
        // A failed ASSERT leaves just this helper, not the test that called it.
        ASSERT_EQ(State(), "AfterMatch");
        // Drops what the way here recorded, so the tests count requests from AfterMatch on.
        Forget();
    }
    bool Decide(AfterMatchChoice choice) { return Post(AppCommand::PartyDecide(choice)); }
};

TEST_F(AfterMatchStateTest, LetsAPlayerWhoIsAloneChoose) {
    FinishMatch();
    EXPECT_FALSE(Post(AppCommand::MatchRewarded()));
    EXPECT_EQ(rejected, "after_match");
    EXPECT_FALSE(Decide(AfterMatchChoice::Continue));
    EXPECT_EQ(rejected, "not_leader");

    Play(GameMode::Duel);
    EXPECT_EQ(node->Last("seat.play")["body"]["mode"], "duel");
    GiveSeat("s2", "match", "play", "duel", "m2");
    Post(AppCommand::MatchRewarded());
    Post(AppCommand::GoToLobby(""));
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "after_match");
}

// For a leader, Play becomes a decision instead of a request for a seat. The flow stays in
// AfterMatch until the node gives the seat with party_continue, and until then a second choice is
// refused.
TEST_F(AfterMatchStateTest, LetsTheLeaderDecideOnceForTheParty) {
    FinishMatch(1);
    EXPECT_TRUE(Play(GameMode::Deathmatch));
    EXPECT_EQ(State(), "AfterMatch");
    EXPECT_EQ(node->Last("party.decide")["body"]["choice"], "continue");
    EXPECT_THAT(analytics->notes, ElementsAre("rematch Deathmatch of 2"));
    EXPECT_FALSE(Post(AppCommand::GoToLobby("")));
    EXPECT_EQ(rejected, "already_decided");

    GiveSeat("s2", "match", "party_continue", "deathmatch", "m2");
    EXPECT_EQ(State(), "Match");
}

TEST_F(AfterMatchStateTest, LetsAMemberOnlyFollowOrLeave) {
    FinishMatch(2);
    EXPECT_FALSE(Play(GameMode::Deathmatch));
    EXPECT_EQ(rejected, "in_party");
    // Going to the lobby means leaving the party first, which the source of the seat request
    // tells.
    Post(AppCommand::GoToLobby(""));
    EXPECT_EQ(node->Count("party.leave"), 1u);
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "party_left");
}

TEST_F(AfterMatchStateTest, DropsALeadersDecisionOnceAnotherLeads) {
    FinishMatch(1);
    // Posted straight to the queue, so both commands are accepted but still wait when the leader
    // changes. Neither may then be carried out: the player no longer leads, and must not be taken
    // out of the party instead.
    EXPECT_TRUE(commands->Post(AppCommand::PartyDecide(AfterMatchChoice::Continue)));
    EXPECT_TRUE(commands->Post(AppCommand::Play(GameMode::Deathmatch, PlaySource::ModeButton, "")));
    FormParty(2, "after_match");
    EXPECT_EQ(State(), "AfterMatch");
    EXPECT_EQ(node->Count("party.decide") + node->Count("party.leave"), 0u);
}

// A conflict while the node still sees the party in m1 keeps the decision. Time alone does not
// repeat it, as the 10 s show; the update to after_match does.
TEST_F(AfterMatchStateTest, RepeatsADecisionThatCameTooEarly) {
    node->answers["party.decide"] = {Refusal("conflict"), Reply()};
    FinishMatch(1, "in_match", "m1");
    Decide(AfterMatchChoice::Continue);
    Run(10);
    EXPECT_EQ(node->Count("party.decide"), 1u);
    FormParty(1, "after_match");
    EXPECT_EQ(node->Count("party.decide"), 2u);
    EXPECT_EQ(State(), "AfterMatch");
}

// The party appears while the player is already in AfterMatch and does not move them by itself.
// Here the conflict does not hold the player back: the flow goes on to the lobby.
TEST_F(AfterMatchStateTest, GoesToAPartyThatWasFoundedSince) {
    node->answers["party.decide"] = {Refusal("conflict")};
    FinishMatch();
    FormParty(1);
    Run(20);
    EXPECT_EQ(State(), "AfterMatch");
    Post(AppCommand::GoToLobby(""));
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
}

TEST_F(AfterMatchStateTest, HoldsADecisionUntilTheNodeCanBeReached) {
    FinishMatch(1);
    node->isReachable = false;
    connection->SimulateNetworkDrop();
    Decide(AfterMatchChoice::Lobby);
    Run(20);
    EXPECT_EQ(node->Count("party.decide"), 0u);
    node->isReachable = true;
    // The party is part of the hello, so the player still leads it after the reconnect and the
    // kept decision can go out, once.
    Json party = {{"partyId", "p"}, {"rev", 99}, {"leaderId", 1}};
    party["members"] = {{{"playerId", 1}}};
    party["activity"] = {{"kind", "after_match"}};
    node->answers["session.hello"] = {Reply({{"you", {{"playerId", 1}}}, {"party", party}})};
    Run(40);
    EXPECT_EQ(node->Count("party.decide"), 1u);
    EXPECT_EQ(State(), "AfterMatch");
}

// Unlike a conflict, this refusal gives up the decision, so the next one is accepted and sent.
TEST_F(AfterMatchStateTest, AllowsAnotherDecisionWhenTheFirstWasRefused) {
    node->answers["party.decide"] = {Refusal("not_leader"), Reply()};
    FinishMatch(1);
    Decide(AfterMatchChoice::Continue);
    EXPECT_TRUE(Decide(AfterMatchChoice::Continue));
    EXPECT_EQ(node->Count("party.decide"), 2u);
}

TEST_F(AfterMatchStateTest, WaitsForANodeThatStillSeesTheFinishedMatch) {
    FinishMatch(2, "in_match", "m1");
    Json party = {{"partyId", "p"}, {"rev", 99}, {"leaderId", 2}};
    party["members"] = {{{"playerId", 1}}, {{"playerId", 2}}};
    party["activity"] = {{"kind", "in_match"}, {"matchId", "m1"}};
    Reconnect({{"you", {{"playerId", 1}}}, {"party", party}});
    // The party is still reported in m1, the match that is already over. The flow waits for about
    // 20 s (not yet at 19, but at 21) and then goes to the lobby without telling the player of a
    // failure.
    Run(19);
    EXPECT_EQ(State(), "AfterMatch");
    Run(2);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    GiveSeat("back", "lobby", "lobby", "lobby");
    EXPECT_THAT(game->told, IsEmpty());
}

TEST_F(AfterMatchStateTest, FindsAWayWhenTheSeatOfThePartyIsLost) {
    struct Case {
        const char* reason;
        const char* activity;  ///< of the party by then
        const char* state;
        Texts told;  ///< in the lobby
    };
    int number = 0;
    // With "expired" the party's activity decides: if it is in the next match, the player tries to
    // enter that one, else the lobby follows with a message. After "server_lost" there is no match
    // to try, even if the party still reads in_match.
    for (const auto& [reason, activity, state, told] : std::vector<Case>{
             {"expired", "in_match", "EnterRoom(Match)", {}},
             {"expired", "idle", "EnterRoom(Lobby)", {"MatchEnterFailed"}},
             {"server_lost", "in_match", "EnterRoom(Lobby)", {"MatchEnterFailed"}},
             {"no_servers", "idle", "EnterRoom(Lobby)", {}},
         }) {
        // A case starts with a new flow on the same context, so the old flow is disposed of first
        // and the remembered match is forgotten. The number keeps ids apart: the first case uses
        // match1, m1, seat1 and next1.
        flow->Dispose();
        flow = std::make_shared<AppFlow>(context);
        seats->ForgetMatch();
        server->isSilent = false;
        const std::string id = std::to_string(++number), next = "next" + id;
        Start();
        GiveSeat("lobby" + id, "lobby", "lobby", "lobby");
        GiveSeat("match" + id, "match", "play", "deathmatch", "m" + id);
        FormParty(2, "after_match");
        // The seat is given and lost while the player is still in the old match, so AfterMatch
        // finds it already gone.
        node->PushEvent("seat.assigned", Seat("seat" + id, "match", "party_continue", "deathmatch", next));
        node->PushEvent("seat.cancelled", {{"seatId", "seat" + id}, {"reason", reason}});
        Run(0.2);
        FormParty(2, activity, std::string_view(activity) == "in_match" ? next : "");
        // Clears the messages so far, because the comparison below is for the whole list.
        game->told.clear();
        Post(AppCommand::MatchRewarded());
        if (std::string_view(reason) == "no_servers") {
            Hear("seat.cancelled", {{"seatId", ""}, {"reason", reason}});
            Run(0.2);
        }
        EXPECT_EQ(State(), state) << reason << activity;
        // Messages are compared in the lobby, so the case that enters a match ends here.
        if (State() != "EnterRoom(Lobby)") continue;
        GiveSeat("back" + id, "lobby", "lobby", "lobby");
        EXPECT_EQ(game->told, told) << reason << activity;
    }
}

}  // namespace
}  // namespace Project::App
