/*
 * Covers what can happen while the player stands in the lobby: commands refused or accepted,
 * matches of the party, and the loss of the room. A player who is alone leaves the lobby first and
 * sees the offer before asking for a seat, while a party leader stays until the node hands out the
 * party's seat. Each test begins in the lobby with empty records and drives the flow by commands,
 * node events or a dropped server.
 */
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using Contracts::GameMode;
using Contracts::PlaySource;

struct LobbyStateTest : AppFlowFixture {
    LobbyStateTest() {
        GoToLobby();
        Forget();
    }
};

TEST_F(LobbyStateTest, RefusesWhatCannotBeDoneHere) {
    struct Case {
        AppCommand command;
        const char* reason;
        Texts told;
    };
    const AppCommand duel = AppCommand::Play(GameMode::Duel, PlaySource::ModeButton, "");
    auto expect = [&](const std::vector<Case>& cases) {
        // A refusal has to leave the player in the lobby and show just the listed notices; told is
        // cleared first, so that each case stands alone.
        for (const auto& [command, reason, told] : cases) {
            game->told.clear();
            EXPECT_FALSE(Post(command)) << command.ToString();
            EXPECT_EQ(rejected, reason) << command.ToString();
            EXPECT_EQ(game->told, told) << command.ToString();
            EXPECT_EQ(State(), "Lobby");
        }
    };
    expect({{AppCommand::GoToLobby(""), "in_lobby", {}},
            {AppCommand::MatchRewarded(), "in_lobby", {}},
            {AppCommand::Play(GameMode::Lobby, PlaySource::ModeButton, ""), "already_in_lobby", {}}});
    FormParty(2);
    expect({{duel, "in_party", {"LeaderStartsMatch"}}});
    // The party of player 2 still exists, yet the reason becomes node_offline: the connection is
    // checked before the party.
    node->isReachable = false;
    connection->SimulateNetworkDrop();
    expect({{duel, "node_offline", {"NoConnection"}}});
}

TEST_F(LobbyStateTest, TakesAPlayerWhoIsAloneToAMatch) {
    game->isOfferOpen = true;
    EXPECT_TRUE(Play(GameMode::Deathmatch));
    EXPECT_EQ(State(), "PreMatch(Deathmatch)");
    // The room is left while the offer is still open, so there is no lobby to fall back on if the
    // offer fails.
    EXPECT_THAT(server->log, ElementsAre("leave to_match"));
    EXPECT_FALSE(Play(GameMode::Duel));
    EXPECT_EQ(rejected, "pre_match");

    game->offer.TrySetResult();
    Run(0.2);
    EXPECT_EQ(State(), "EnterRoom(Match)");
    GiveSeat("s1", "match", "play", "deathmatch", "m1");
    EXPECT_EQ(State(), "Match");
    // "Lobby" stems from the constructor, as Forget doesn't clear the modes.
    EXPECT_THAT(game->modes, ElementsAre("Lobby", "Deathmatch"));
}

TEST_F(LobbyStateTest, ComesBackWhenTheOfferBeforeAMatchFails) {
    game->isOfferFailing = true;
    Play(GameMode::Deathmatch);
    // The lobby room is already given up by then, so a new one has to be asked for.
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "exit_button");

    GiveSeat("lobby2", "lobby", "lobby", "lobby");
    game->isOfferFailing = false;
    game->isOfferOpen = true;
    Play(GameMode::Deathmatch);
    // A cancelled offer leads back just like one that threw.
    game->offer.TryCancel();
    Run(0.2);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
}

TEST_F(LobbyStateTest, StartsTheMatchOfThePartyThatThePlayerLeads) {
    FormParty(1);
    // Null leaves the request unanswered, which keeps it pending for the second Play.
    node->answers["party.start"] = {nullptr};
    EXPECT_TRUE(Play(GameMode::Duel));
    EXPECT_EQ(State(), "Lobby");
    EXPECT_FALSE(Play(GameMode::Duel));
    EXPECT_EQ(rejected, "already_requested");
    // Answers by hand, with the id of the pending request, as a reply is matched to its request by
    // that id.
    node->Push(R"({"type":"party.start","replyTo":)" + node->Last("party.start")["id"].dump() +
               R"(,"error":{"code":"party_size_not_allowed"}})");
    Run(0.2);
    EXPECT_THAT(game->told, ElementsAre("MatchEnterFailed"));
    EXPECT_THAT(analytics->notes, ElementsAre("start Duel party_leader ", "request party_start mode_button 1",
                                              "refused party_start party_size_not_allowed"));

    node->answers["party.start"] = {Reply()};
    EXPECT_TRUE(Play(GameMode::Deathmatch));
    GiveSeat("s1", "match", "party_start", "deathmatch", "m1");
    EXPECT_EQ(State(), "Match");
}

TEST_F(LobbyStateTest, JoinsThePartysMatchLateButOnlyOnce) {
    // The request for m1 stays open and the one for m2 is refused.
    node->answers["seat.rejoin"] = {nullptr, Net::Realtime::Refusal("room_locked")};
    FormParty(2, "in_match", "m1");
    EXPECT_EQ(node->Last("seat.rejoin")["body"]["matchId"], "m1");
    FormParty(2, "in_match", "m2");
    EXPECT_TRUE(log.Contains("[AppFlow] the party left match m1: the late request is dropped"));
    EXPECT_EQ(node->Last("seat.rejoin")["body"]["matchId"], "m2");
    EXPECT_THAT(game->told, ElementsAre("PartyInMatch"));

    // The party is still in m2, but that match was already tried, so the count stays at 2.
    FormParty(2, "in_match", "m2");
    Run(5);
    EXPECT_EQ(node->Count("seat.rejoin"), 2u);
    EXPECT_EQ(State(), "Lobby");
}

TEST_F(LobbyStateTest, LeavesOnlyForASeatThatIsStillThere) {
    // Both events are pushed before any tick. With GiveSeat the flow would have time to leave
    // before the cancellation came.
    node->PushEvent("seat.assigned", Seat("s1", "match", "party_start", "duel", "m1"));
    node->PushEvent("seat.cancelled", {{"seatId", "s1"}, {"reason", "party_changed"}});
    Run(0.2);
    EXPECT_EQ(State(), "Lobby");
}

TEST_F(LobbyStateTest, GetsARoomAgainWhenThePlayerComesBackFromAnotherCopyOfTheGame) {
    server->Drop("replaced");
    // Waiting alone brings no new room, or two copies of the game would keep taking the place from
    // each other. Only the reconnect below does.
    Run(5);
    EXPECT_EQ(State(), "Lobby");
    Reconnect();
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_EQ(session->logins, 1) << "the profile is loaded anew";
}

TEST_F(LobbyStateTest, GetsANewRoomWhenThisOneIsLost) {
    // The cases share one flow, so the one that ends the session comes last.
    for (auto [code, state] : {std::pair("replaced", "Lobby"),
                               {"kicked", "EnterRoom(Lobby, recovery)"},
                               {"", "EnterRoom(Lobby, recovery)"},
                               {"session_replaced", "SessionEnded(Replaced, gs)"}}) {
        server->Drop(code);
        Run(0.2);
        EXPECT_EQ(State(), state) << code;
        GiveSeat(fmt::format("after {}", code), "lobby", "lobby", "lobby");
        // Drop needs a current seat, so one is put in place by hand if the flow is in the lobby
        // without a room.
        if (State() == "Lobby" && !server->current) server->current = {{.seatId = "again"}};
    }
}

}  // namespace
}  // namespace Project::App
