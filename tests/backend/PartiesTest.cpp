/*
 * Follows parties from the invitation through matches to their end, with the players' links and
 * the game server's link both driven by the test. The fixture seats ann and bob in the lobby, Join
 * makes them a party, and Play takes both through their seats into one match. Activity and
 * UpdateFor wait for the "party.updated" event that shows a given state or reason, which ties a
 * test's next step to what the backend has already done. The fixture's Join and Play hide those of
 * RoomTest, so calls that act on rooms name RoomTest explicitly.
 */
#include "tests/backend/support/GameServer.h"

namespace Project::Backend {

using engine::Json;

class PartiesTest : public RoomTest {
protected:
    // The server comes first because lobby seats need one. Both players must be in the lobby,
    // since inviting somebody outside it is refused as not_in_lobby.
    PartiesTest() {
        StartServer();
        ann = Connect("ann");
        bob = Connect("bob");
        EnterLobby(ann);
        EnterLobby(bob);
    }

    static Json Id(const User& user) { return {{"playerId", user.id}}; }

    // The guest answers with the id from their own event. The host need not be the leader: a test
    // below lets bob, a plain member, bring in carl.
    void Join(User& host, User& guest) {
        EXPECT_EQ(host.node->Refusal("party.invite", Id(guest)), "");
        const Json invite = guest.node->Next("party.invited")["body"];
        EXPECT_EQ(guest.node->Refusal("party.respond", {{"inviteId", invite["inviteId"]}, {"accept", true}}), "");
    }

    /// Waits until this member's party reaches that state.
    static Json Activity(User& user, const std::string& kind) {
        // The parameter is not const, so [] turns missing members into null. An update without a
        // party then simply does not match.
        auto isIt = [&](Json& update) { return update["party"]["activity"]["kind"] == kind; };
        return user.node->NextWhere("party.updated", isIt)["party"];
    }
    // Returns the whole update, not just its party, because callers also check that the party is
    // absent. The default in value covers updates without a reason.
    static Json UpdateFor(User& user, const std::string& reason) {
        return user.node->NextWhere("party.updated", [&](Json& u) { return u.value("reason", "") == reason; });
    }

    /// Takes both into a match, and returns it.
    Json Play(const std::string& reason) {
        // Both seats are read before anybody enters, to show that the party was sent to one room
        // together. The seat returned is ann's, whose roomId and matchId are needed to end the
        // match.
        const Json first = Seat(ann), second = Seat(bob);
        EXPECT_EQ(first["reason"], reason);
        EXPECT_EQ(first["roomId"], second["roomId"]);
        RoomTest::Join(ann, first["roomId"]);
        RoomTest::Join(bob, first["roomId"]);
        EXPECT_EQ(Activity(ann, "in_match")["activity"]["matchId"], first["matchId"]);
        return first;
    }

    User ann, bob;
};

TEST_F(PartiesTest, BeginWithAnInvitation) {
    const Json sent = ann.node->Ask("party.invite", Id(bob))["body"];
    const Json invite = bob.node->Next("party.invited")["body"];
    EXPECT_EQ(invite["inviteId"], sent["inviteId"]);
    EXPECT_EQ(invite["from"]["name"], ann.name);
    // Asking again while the invitation is open yields the same one, not a second.
    EXPECT_EQ(ann.node->Ask("party.invite", Id(bob))["body"]["inviteId"], sent["inviteId"]) << "asked twice";

    const Json id = {{"inviteId", sent["inviteId"]}};
    // The body lacks "accept", yet ann hears invite_not_found and bob bad_request: whose
    // invitation it is gets checked before the answer.
    EXPECT_EQ(ann.node->Refusal("party.respond", id), "invite_not_found") << "it is not hers";
    EXPECT_EQ(bob.node->Refusal("party.respond", id), "bad_request");
    EXPECT_EQ(bob.node->Refusal("party.respond", {{"inviteId", sent["inviteId"]}, {"accept", false}}), "");
    EXPECT_EQ(ann.node->Next("party.inviteClosed")["body"]["reason"], "declined");

    // The declined invitation is closed, so a new one is needed to see it expire. Invitations last
    // 30 seconds, and 31 go by.
    ann.node->Ask("party.invite", Id(bob));
    bob.node->Next("party.invited");
    frames.Skip(31);
    EXPECT_EQ(ann.node->Next("party.inviteClosed")["body"]["reason"], "expired");

    Join(ann, bob);
    const Json party = bob.node->Next("party.updated")["body"]["party"];
    EXPECT_EQ(party["leaderId"], ann.id);
    EXPECT_EQ(party["members"].size(), 2u);
    EXPECT_EQ(party["members"][1]["state"], "lobby");
    // A member cannot go off to a match alone.
    EXPECT_EQ(bob.node->Refusal("seat.play", {{"mode", "duel"}}), "in_party");
}

TEST_F(PartiesTest, RefuseWhoCannotCome) {
    User carl = Connect("carl"), dora = Connect("dora");
    EXPECT_EQ(ann.node->Refusal("party.invite", Id(ann)), "self_target");
    EXPECT_EQ(ann.node->Refusal("party.invite", {{"playerId", 99}}), "player_not_found");
    EXPECT_EQ(ann.node->Refusal("party.invite", Id(carl)), "not_in_lobby");
    // Emma has logged in but has no link, unlike carl above, who has a link but is not in the
    // lobby.
    const User offline = LogIn("emma");
    EXPECT_EQ(ann.node->Refusal("party.invite", Id(offline)), "target_offline");
    Join(ann, bob);
    EnterLobby(carl);
    EXPECT_EQ(carl.node->Refusal("party.invite", Id(bob)), "target_in_party");
    // The requests have no body, so membership must be checked before the content. The next loop
    // shows the same for leadership, and omits "party.leave" because that needs no leader.
    for (const char* type : {"party.leave", "party.kick", "party.start", "party.decide"}) {
        EXPECT_EQ(carl.node->Refusal(type), "not_in_party") << type;
    }
    for (const char* type : {"party.kick", "party.start", "party.decide"}) {
        EXPECT_EQ(bob.node->Refusal(type), "not_leader") << type;
    }
    EXPECT_EQ(ann.node->Refusal("party.start", {{"mode", "lobby"}}), "mode_unavailable");
    // There is no finished match to decide about.
    EXPECT_EQ(ann.node->Refusal("party.decide", {{"choice", "continue"}}), "conflict");
    // With carl they are three, too many for a duel.
    Join(bob, carl);
    EXPECT_EQ(ann.node->Refusal("party.start", {{"mode", "duel"}}), "party_size_not_allowed");
}

TEST_F(PartiesTest, LastAsLongAsTwoAreInThem) {
    User carl = Connect("carl");
    EnterLobby(carl);
    Join(ann, bob);
    Join(ann, carl);
    EXPECT_EQ(ann.node->Refusal("party.leave"), "");
    EXPECT_FALSE(UpdateFor(ann, "left").contains("party"));
    // Picks the first update with bob at the front of the members. That same update must already
    // name him leader, with no state in between where ann still leads.
    const auto isHis = [&](Json& update) { return update["party"]["members"][0]["playerId"] == bob.id; };
    EXPECT_EQ(bob.node->NextWhere("party.updated", isHis)["party"]["leaderId"], bob.id) << "from the first moment";
    // The refusal concerns ann, who has left, and not bob's rank, so he has passed the check for
    // leadership.
    EXPECT_EQ(bob.node->Refusal("party.kick", Id(ann)), "not_in_party") << "he leads it now";

    carl.node.reset();
    // A message to carl is refused once the backend has noticed that his link is gone. Time may be
    // skipped only after that, or the wait for his return would not have begun.
    frames.WaitFor(
        [&] { return ann.node->Refusal("chat.send", {{"channel", "dm"}, {"to", carl.id}, {"text", "?"}}) != ""; });
    frames.Skip(61);
    EXPECT_FALSE(UpdateFor(bob, "disbanded").contains("party"));
    EXPECT_EQ(bob.node->Refusal("party.leave"), "not_in_party");
}

TEST_F(PartiesTest, AreLedByTheFirstMemberWhoIsThere) {
    Join(ann, bob);
    const auto waitFor = [&](const std::function<bool(const Json& party)>& fits) {
        bob.node->NextWhere("party.updated", [&](const Json& update) { return fits(update["party"]); });
    };
    const auto waitForLeader = [&](const User& user) {
        waitFor([&](const Json& party) { return party["leaderId"] == user.id; });
    };
    // Losing the link does not remove ann: she stays first among the members, marked "lost", and
    // leads for a while longer.
    ann.node.reset();
    waitFor([](const Json& party) { return party["members"][0]["connection"] == "lost"; });
    EXPECT_EQ(bob.node->Refusal("party.start", {{"mode", "deathmatch"}}), "not_leader") << "she may come right back";
    frames.Skip(11);
    waitForLeader(bob);
    // Once back, ann leads again although bob had taken over, because the order of the members
    // decides and not who led last.
    ann.node = Open("/node");
    EXPECT_EQ(ann.node->Refusal("session.hello", Hello(ann.token)), "");
    waitForLeader(ann);
}

TEST_F(PartiesTest, PlayTogetherUntilTheLeaderHasEnough) {
    Join(ann, bob);
    EXPECT_EQ(ann.node->Refusal("party.start", {{"mode", "deathmatch"}}), "");
    Json match = Play("party_start");
    EXPECT_EQ(ann.node->Refusal("party.start", {{"mode", "deathmatch"}}), "conflict");

    // Captures match by reference, so the second call ends the second match. Ask waits for the
    // server's reply before the party's state is read, and both then leave the room.
    auto finish = [&] {
        server->Ask("gs.matchEnded", {{"roomId", match["roomId"]}, {"matchId", match["matchId"]}});
        EXPECT_GT(Activity(ann, "after_match")["activity"]["decisionInMs"], 20'000);
        RoomTest::Leave(ann, match["roomId"]);
        RoomTest::Leave(bob, match["roomId"]);
    };
    finish();
    EXPECT_EQ(ann.node->Refusal("party.decide", {{"choice", "continue"}}), "");
    const std::string first = match["matchId"];
    // Continuing means a new match with an id of its own, not another round in the old one.
    match = Play("party_continue");
    EXPECT_NE(match["matchId"], first);

    finish();
    frames.Skip(31);  // no decision
    EXPECT_EQ(Seat(ann)["reason"], "party_lobby");
    EXPECT_EQ(Seat(bob)["kind"], "lobby");
}

TEST_F(PartiesTest, GoToTheLobbyTogetherWhenTheyHaveOutgrownTheMode) {
    User carl = Connect("carl");
    EnterLobby(carl);
    Join(ann, bob);
    ann.node->Ask("party.start", {{"mode", "duel"}});
    const Json duel = Play("party_start");
    // Carl joins while the duel is running, which makes the party three, one more than a duel
    // takes.
    Join(ann, carl);
    server->Ask("gs.matchEnded", {{"roomId", duel["roomId"]}, {"matchId", duel["matchId"]}});
    Activity(ann, "after_match");
    EXPECT_EQ(ann.node->Refusal("party.decide", {{"choice", "continue"}}), "");
    EXPECT_EQ(UpdateFor(carl, "continue_failed")["party"]["members"].size(), 3u);
    // Only these two need seats, as carl never left the lobby.
    for (User* user : {&ann, &bob}) EXPECT_EQ(Seat(*user)["reason"], "party_lobby");
}

TEST_F(PartiesTest, TakeOverTheMatchThatTheirFounderIsIn) {
    ann.node->Ask("party.invite", Id(bob));
    const Json invite = bob.node->Next("party.invited")["body"];
    // Ann plays by herself here, since no party exists until bob accepts. She has a seat but has
    // not entered the room, hence "starting" below.
    const Json match = RoomTest::Play(ann, "deathmatch");
    EXPECT_EQ(bob.node->Refusal("party.respond", {{"inviteId", invite["inviteId"]}, {"accept", true}}), "");
    EXPECT_EQ(Activity(bob, "starting")["activity"]["matchId"], match["matchId"]);

    // Bob was never in this match. Belonging to the party lets him follow, where a stranger would
    // hear not_in_match.
    EXPECT_EQ(bob.node->Refusal("seat.rejoin", {{"matchId", match["matchId"]}}), "") << "with her, who is on the way";
    RoomTest::Join(ann, match["roomId"]);
    RoomTest::Join(bob, Seat(bob)["roomId"]);
    server->Ask("gs.matchEnded", {{"roomId", match["roomId"]}, {"matchId", match["matchId"]}});
    Activity(ann, "after_match");
    EXPECT_EQ(ann.node->Refusal("party.decide", {{"choice", "continue"}}), "");
    // A match that ann began alone counts as the party's own, so it can be continued like one
    // started with "party.start".
    Play("party_continue");
}

TEST_F(PartiesTest, CloseAllOtherInvitationsOfWhoJoins) {
    User carl = Connect("carl");
    EnterLobby(carl);
    const Json toBob = carl.node->Ask("party.invite", Id(bob))["body"]["inviteId"];
    const Json toAnn = carl.node->Ask("party.invite", Id(ann))["body"]["inviteId"];
    bob.node->Next("party.invited");
    // Now three invitations are open: carl's to bob and to ann, and bob's to ann. Ann's own to bob
    // follows in Join.
    const Json toHost = bob.node->Ask("party.invite", Id(ann))["body"]["inviteId"];
    Join(ann, bob);
    const auto isMutual = [&](const Json& event) { return event["inviteId"] == toHost; };
    // Bob's invitation to ann has come true by the other route, so it closes as accepted.
    EXPECT_EQ(bob.node->NextWhere("party.inviteClosed", isMutual)["reason"], "accepted");
    // A set, because the order of the two events does not matter. Bob, who answered an invitation,
    // counts as declining carl's, while the one to ann, the host, expires.
    std::set<Json> closed;
    for (int i = 0; i < 2; ++i) closed.insert(carl.node->Next("party.inviteClosed")["body"]);
    EXPECT_EQ(closed, (std::set<Json>{{{"inviteId", toBob}, {"reason", "declined"}},
                                      {{"inviteId", toAnn}, {"reason", "expired"}}}));
}

TEST_F(PartiesTest, LetMembersFollowIntoTheMatch) {
    Join(ann, bob);
    ann.node->Ask("party.start", {{"mode", "deathmatch"}});
    const Json seat = Seat(ann), missed = Seat(bob);
    RoomTest::Join(ann, seat["roomId"]);
    // Bob gives up his first seat, and ann sees him as "failed" before he asks again.
    bob.node->Ask("seat.failed", {{"seatId", missed["seatId"]}, {"reason", "connect_timeout"}});
    ann.node->NextWhere("party.updated",
                        [](Json& update) { return update["party"]["members"][1]["state"] == "failed"; });

    EXPECT_EQ(bob.node->Refusal("seat.rejoin", {{"matchId", seat["matchId"]}}), "");
    const Json late = Seat(bob);
    // The kind is "match" because bob has not been inside yet. A player who was in it and lost the
    // connection gets "rejoin".
    EXPECT_EQ(late["kind"], "match");
    EXPECT_EQ(late["reason"], "rejoin");
    RoomTest::Join(bob, late["roomId"]);

    // Closing the server's link loses the match but not the party, which goes back to idle.
    server.reset();
    EXPECT_EQ(UpdateFor(ann, "match_lost")["party"]["activity"]["kind"], "idle");
}

TEST_F(PartiesTest, BringMembersToTheRangeUntilTheyLeaveIt) {
    const Json range = RoomTest::Play(ann, "polygon")["roomId"];
    RoomTest::Join(ann, range);
    // Bob asks for nothing here: the seat comes by itself and leads to ann's room.
    const auto expectBrought = [&] {
        const Json seat = Seat(bob);
        EXPECT_EQ(seat["reason"], "party_join");
        EXPECT_EQ(seat["roomId"], range);
        RoomTest::Join(bob, range);
    };
    // Gives the backend time to act and then reads what has arrived. Without both, a seat that
    // comes late would go unnoticed.
    const auto expectLeftAlone = [&] {
        EnterLobby(bob);
        frames.Run(10);
        bob.node->CatchUp();
        EXPECT_FALSE(bob.node->Has("seat.assigned"));
    };
    Join(ann, bob);
    expectBrought();
    // A lost connection is no decision to leave, so bob is brought back as soon as he is in the
    // lobby.
    RoomTest::Leave(bob, range, "disconnected");
    EnterLobby(bob);
    expectBrought();
    RoomTest::Leave(bob, range);  // and his party.leave is lost
    expectLeftAlone();

    // Leaving and joining anew clears the memory that he left the range, so he is brought there
    // once more.
    bob.node->Refusal("party.leave");
    Join(ann, bob);
    expectBrought();
    RoomTest::Leave(bob, range, "timeout");  // his whole line was broken as he left
    // The server's "timeout" alone would look like a lost connection. The source "party_left"
    // tells the backend that he went on purpose.
    bob.node->Ask("seat.lobby", {{"source", "party_left"}});
    expectLeftAlone();
}

TEST_F(PartiesTest, BringNewMembersBackIntoAWaitingRoomThatTheyHaveLeft) {
    const auto play = [&](User& user) {
        const Json room = RoomTest::Play(user, "deathmatch")["roomId"];
        RoomTest::Join(user, room);
        return room;
    };
    const Json room = play(bob);
    // Bob leaves before there is a party. The room still waits for players, so ann is led into the
    // same one.
    RoomTest::Leave(bob, room);
    EnterLobby(bob);
    EXPECT_EQ(play(ann), room);
    Join(ann, bob);
    // His earlier departure was not from the party's room, so it does not keep him out now.
    EXPECT_EQ(Seat(bob)["roomId"], room);
}

}  // namespace Project::Backend
