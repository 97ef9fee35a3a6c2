/*
 * Checks how the backend gives a player a seat, a room on a game server with a signed ticket for
 * it, and when it withdraws or refuses one. Tests play both sides: users ask for seats and report
 * failures, while the server's link reports rooms, arrivals, departures and load. The fixture's
 * helpers act through the member server, so tests with several servers move links in and out of
 * it. Players and servers speak on separate links, so a CatchUp on the server's link stands where
 * its reports must count before a player's next request.
 */
#include "engine/frame/Time.h"
#include "engine/text/TimeText.h"
#include "tests/backend/support/GameServer.h"

namespace Project::Backend {

using engine::Json;

class SeatsTest : public RoomTest {
protected:
    /// With an id of the test's choice, since rooms are looked through in the order of their ids.
    void OpenMatch(const char* id, const char* mode, int capacity) {
        // The id serves for both the room and the match. The room is reported as waiting and
        // accepting, so it can receive players at once, without the backend having asked for it.
        server->Tell("gs.roomState", {{"room",
                                       {{"roomId", id},
                                        {"matchId", id},
                                        {"mode", mode},
                                        {"capacity", capacity},
                                        {"phase", "waiting"},
                                        {"accepting", true}}}});
    }

    // Declared before the subscription that changes it, so it is initialized first and outlives
    // the handler.
    int warnings = 0;
    // Adds one for a warning and nothing for other lines. It counts from the start of the test, so
    // an unrelated warning would also change the number.
    const engine::Subscription log = engine::Log::Received().Subscribe(
        [this](const engine::LogLine& line) { warnings += line.type == engine::LogType::Warning; });
};

TEST_F(SeatsTest, GivesATicketToARoomOfTheGameServer) {
    StartServer();
    User ann = Connect("ann");
    const Json reply = ann.node->Ask("seat.lobby", {{"source", "startup"}});
    const Json seat = Seat(ann);
    // The reply to the request and the later event must speak of the same seat.
    EXPECT_EQ(seat["seatId"], reply["body"]["seatId"]);
    EXPECT_EQ(seat["kind"], "lobby");
    EXPECT_EQ(seat["server"]["routes"][0]["port"], 7777);
    EXPECT_GT(seat["expiresInMs"], 30'000);

    // The ticket is what the game server gets to see, so it has to repeat player, seat, room, mode
    // and server. Reading it with a different key must yield nothing.
    const Contracts::TicketPayload ticket = Ticket(seat);
    EXPECT_EQ(ticket.pid, ann.id);
    EXPECT_EQ(ticket.nm, ann.name);
    EXPECT_EQ(Json(ticket.sid), seat["seatId"]);
    EXPECT_EQ(Json(ticket.rm), seat["roomId"]);
    EXPECT_EQ(ticket.md, Contracts::GameMode::Lobby);
    EXPECT_EQ(ticket.gs, "gs");
    EXPECT_EQ(ticket.run, "run");
    EXPECT_FALSE(Contracts::SignedTicket::Read(seat["ticket"].get<std::string>(), "another key"));

    // Until the player has entered, the snapshot of a link that replaces the first includes the seat too.
    const auto first = std::exchange(ann.node, Open("/node"));
    // The old link is kept open in first, so this hello replaces a live link instead of following
    // a closed one.
    EXPECT_EQ(ann.node->Ask("session.hello", Hello(ann.token))["body"]["seat"]["seatId"], seat["seatId"]);
    Join(ann, seat["roomId"]);
    // Waits until the backend has taken note of the arrival. A hello sent sooner might still find
    // the seat open.
    ann.node->Next("presence.lobby");
    ann.node = Open("/node");
    const Json snapshot = ann.node->Ask("session.hello", Hello(ann.token))["body"];
    EXPECT_FALSE(snapshot.contains("seat"));
    EXPECT_EQ(snapshot["location"]["kind"], "lobby");
    EXPECT_EQ(snapshot["location"]["roomId"], seat["roomId"]);
}

TEST_F(SeatsTest, WaitsForAGameServerButNotForever) {
    User ann = Connect("ann");
    // Nothing can serve this request yet. It is kept and answered when a server registers.
    ann.node->Ask("seat.lobby");
    StartServer();
    EXPECT_EQ(Seat(ann)["kind"], "lobby");

    // Ann has not taken her seat, so losing the server cancels it. The next request finds no
    // server at all and is given up after a wait.
    server.reset();
    EXPECT_EQ(ann.node->Next("seat.cancelled")["body"]["reason"], "server_lost");
    ann.node->Ask("seat.lobby");
    frames.Skip(11);
    EXPECT_EQ(ann.node->Next("seat.cancelled")["body"]["reason"], "no_servers");

    server = Open("/gs");
    Json hello = ServerHello();
    // The server itself is accepted with another compatKey, but it cannot take ann. She is refused
    // at once instead of waiting for a server that would not fit.
    hello["compatKey"] = "another build";
    EXPECT_EQ(server->Refusal("gs.hello", hello), "");
    EXPECT_EQ(ann.node->Refusal("seat.lobby"), "version_mismatch");
}

TEST_F(SeatsTest, FillsRoomsBeforeItOpensOthers) {
    StartServer();
    std::vector<Json> seats;
    for (const char* name : {"ann", "bob", "carl"}) {
        // This user's link closes at the end of each pass. The place stays taken, because the game
        // server has reported the arrival and no departure.
        User user = Connect(name);
        seats.push_back(Play(user, "duel"));
        Join(user, seats.back()["roomId"]);
    }
    EXPECT_NE(seats[0]["matchId"], "");
    // A duel takes two: ann and bob share the first room, and carl needs a second.
    EXPECT_EQ(seats[0]["matchId"], seats[1]["matchId"]);
    EXPECT_NE(seats[0]["matchId"], seats[2]["matchId"]);

    // A room that accepts no more players gets none.
    server->Tell("gs.roomState", {{"room",
                                   {{"roomId", seats[2]["roomId"]},
                                    {"mode", "duel"},
                                    {"capacity", 2},
                                    {"phase", "playing"},
                                    {"accepting", false}}}});
    User dora = Connect("dora");
    const Json next = Play(dora, "duel")["roomId"];
    EXPECT_NE(next, seats[2]["roomId"]);
    User eve = Connect("eve"), fay = Connect("fay");
    // Dora has a seat in the room but has not entered. Eve's seat makes two, so the comparison
    // must be true for eve and false for fay, who is sent elsewhere.
    for (User* user : {&eve, &fay}) {
        EXPECT_EQ(Play(*user, "duel")["roomId"] == next, user == &eve) << "two are on their way there";
    }
    // "lobby" is a real mode, but it is reached through "seat.lobby" and not through "seat.play".
    for (const char* mode : {"lobby", "unknown"}) {
        EXPECT_EQ(dora.node->Refusal("seat.play", {{"mode", mode}}), "mode_unavailable");
    }
}

TEST_F(SeatsTest, LeadsNobodyIntoABattleThatAllHaveLeft) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob"), carl = Connect("carl");
    const Json seat = Play(ann, "deathmatch");
    // The list of players puts ann inside without a separate report that she joined.
    server->Tell("gs.roomState", {{"room",
                                   {{"roomId", seat["roomId"]},
                                    {"mode", "deathmatch"},
                                    {"capacity", 10},
                                    {"phase", "playing"},
                                    {"accepting", true},
                                    {"players", {{{"playerId", ann.id}}}}}}});
    server->CatchUp();
    EXPECT_EQ(Play(bob, "deathmatch")["roomId"], seat["roomId"]);
    Join(bob, seat["roomId"]);
    // The last report still calls the room playing and accepting. That both have left is what must
    // keep carl out.
    Leave(ann, seat["roomId"]);
    Leave(bob, seat["roomId"]);
    server->CatchUp();
    EXPECT_NE(Play(carl, "deathmatch")["roomId"], seat["roomId"]);
}

TEST_F(SeatsTest, LeadsFirstToWhoIsAloneInAMatch) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob"), carl = Connect("carl"), dora = Connect("dora"),
         eve = Connect("eve");
    // The order of ids would favour "0", so choosing the first open room would fail the test.
    const std::pair<const char*, std::vector<User*>> matches[] = {{"0", {&ann, &bob}}, {"1", {&carl}}, {"2", {}}};
    for (const auto& [id, users] : matches) {
        OpenMatch(id, "deathmatch", 10);
        for (const User* user : users) Join(*user, id);
    }
    server->CatchUp();
    // Carl is alone in "1", so dora goes there. Her seat makes it two, as many as in "0", and eve
    // gets "0". Neither is sent to the empty "2".
    EXPECT_EQ(Play(dora, "deathmatch")["roomId"], "1");
    EXPECT_EQ(Play(eve, "deathmatch")["roomId"], "0") << "somebody is on the way to the other";
}

TEST_F(SeatsTest, LetsNobodyWaitAloneBesideAnother) {
    StartServer();
    User dead = Connect("dead"), ann = Connect("ann"), bob = Connect("bob"), carl = Connect("carl"),
         dora = Connect("dora"), eve = Connect("eve");
    const auto play = [&](User& user) {
        const std::string room = Play(user, "duel")["roomId"];
        Join(user, room);
        return room;
    };
    // This seat is never taken, and its owner's link is closed. If it still held one of the two
    // places, ann would fill the room and bob would have to go elsewhere.
    Play(dead, "duel");
    Admin(fmt::format("players/{}/close", dead.id));  // its link ends
    // The order in which the two calls run is not fixed, and either one gives the same result.
    EXPECT_EQ(play(ann), play(bob));

    const std::string room = play(carl);
    // In both rooms a lost player may return, but nobody is there now. With one id sorted to each
    // end, the choice cannot come right merely through the order.
    for (const char* id : {"z", "0"}) {  // after and before the others
        OpenMatch(id, "duel", 2);
        Join(dead, id);
        Leave(dead, id, "disconnected");
    }
    server->CatchUp();
    // Carl is really there, so dora joins him. That fills his room, and eve then gets "0" instead
    // of a new room.
    EXPECT_EQ(play(dora), room);
    EXPECT_EQ(play(eve), "0") << "where somebody may come back";
}

TEST_F(SeatsTest, WritesTicketsForTheClockOfTheGameServer) {
    User ann = Connect("ann");
    // The expiry in the ticket is a moment on the game server's clock, while the seat gives the
    // time left. The 5 seconds allow for the time that the test itself takes.
    const auto expectTicketFrom = [&](int64_t clock) {
        ann.node->Ask("seat.lobby");
        const Json seat = Seat(ann);
        EXPECT_NEAR(Ticket(seat).exp, clock + seat["expiresInMs"].get<int64_t>(), 5'000);
    };
    // The server's clock is five minutes ahead in the first pass and five behind in the second.
    for (const int lead : {300'000, -300'000}) {
        server = Open("/gs");
        Json hello = ServerHello();
        const int64_t clock = engine::UnixMilliseconds(engine::Time::Utc()) + lead;
        hello["clock"] = clock;
        EXPECT_EQ(server->Refusal("gs.hello", hello), "");
        // The date changes after the hello, so the server's clock must be carried on from what it
        // said then, not worked out again from the backend's new date.
        frames.clock->start -= std::chrono::hours(1);  // the backend's clock is set back
        expectTicketFrom(clock);
    }
    // Two hours undo both steps back. The date is now an hour and five minutes past the last
    // server's clock: one hour from the second step, five minutes from the lead. The ticket
    // follows the date here and no longer the old difference.
    frames.clock->start += std::chrono::hours(2);  // the backend's machine has stood still: only its date went on
    expectTicketFrom(engine::UnixMilliseconds(engine::Time::Utc()));
}

TEST_F(SeatsTest, TakesBackSeatsThatNobodyTakes) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob");
    const Json first = Play(ann, "deathmatch");
    // The failure settles the first seat and keeps ann out of that room, so only the second seat
    // is left to expire.
    ann.node->Ask("seat.failed", {{"seatId", first["seatId"]}, {"reason", "rejected"}, {"code", "room_gone"}});
    const Json second = Play(ann, "deathmatch");
    EXPECT_NE(first["roomId"], second["roomId"]) << "that room is no good";
    frames.Skip(41);
    const Json cancelled = ann.node->Next("seat.cancelled")["body"];
    EXPECT_EQ(cancelled["seatId"], second["seatId"]);
    EXPECT_EQ(cancelled["reason"], "expired");

    StartServer("gs", 1);  // replaces the first, and is full with one player
    Join(ann, Play(ann, "duel")["roomId"]);
    server->CatchUp();
    // The server has one place and ann holds it, so bob waits until his request is given up.
    bob.node->Ask("seat.play", {{"mode", "deathmatch"}});
    frames.Skip(41);
    EXPECT_EQ(bob.node->Next("seat.cancelled")["body"]["reason"], "no_servers");
    // Reads what has arrived for ann first. Otherwise a cancellation still on its way would go
    // unnoticed.
    ann.node->CatchUp();
    EXPECT_FALSE(ann.node->Has("seat.cancelled")) << "she has taken hers";
}

TEST_F(SeatsTest, BelievesAFailureOnlyForWhoReportsIt) {
    StartServer();
    User liar = Connect("liar"), bob = Connect("bob");
    std::set<std::string> rooms;
    for (int i = 0; i < 9; ++i) {
        liar.node->Ask("seat.lobby");
        const Json seat = Seat(liar);
        rooms.insert(seat["roomId"]);
        // Claims that the room is full, which should count for this player alone and not close the
        // room to others.
        liar.node->Ask("seat.failed", {{"seatId", seat["seatId"]}, {"reason", "rejected"}, {"code", "room_full"}});
    }
    rooms.insert(EnterLobby(bob)["roomId"]);
    // Nine seats and bob's entry use two lobbies in total. If each false report closed a room for
    // everybody, there would be a new one every time.
    EXPECT_EQ(rooms.size(), 2u);
}

TEST_F(SeatsTest, SendsNobodyAgainToAServerThatTheyCannotReach) {
    StartServer("far", 100);
    auto far = std::move(server);
    StartServer("near", 10);
    User ann = Connect("ann");
    // Ann's match is to be opened on "far", so its link must be in server while Play runs.
    std::swap(server, far);
    const Json seat = Play(ann, "duel");
    EXPECT_EQ(seat["server"]["instanceId"], "far") << "the least loaded";
    // A timeout speaks against the server and not just the room, so "near" is chosen next for both
    // modes, although "far" has more places.
    ann.node->Ask("seat.failed", {{"seatId", seat["seatId"]}, {"reason", "connect_timeout"}});
    std::swap(server, far);
    for (const char* mode : {"duel", "deathmatch"}) EXPECT_EQ(Play(ann, mode)["server"]["instanceId"], "near");

    // The assignment closes the link of "near", which cancels ann's seat there.
    server = std::move(far);  // the other one is gone
    ann.node->Next("seat.cancelled");
    const Json again = Play(ann, "duel");
    EXPECT_EQ(again["server"]["instanceId"], "far") << "rather than nowhere";
    ann.node->Ask("seat.failed", {{"seatId", again["seatId"]}, {"reason", "connect_timeout"}});
    // Ann has reported "far" twice by now, but the second report adds no warning.
    EXPECT_EQ(warnings, 1) << "the host is told once";
}

TEST_F(SeatsTest, ShunsAServerWithOthersOnItOnlyAfterTwoFailuresInARow) {
    StartServer("far", 100);
    User ann = Connect("ann"), bob = Connect("bob");
    // Bob waits in a duel on "far", so the backend has a reason to lead ann to that room and
    // evidence that others can reach the server.
    const std::string room = Play(bob, "duel")["roomId"];
    Join(bob, room);
    server->CatchUp();
    const auto far = std::exchange(server, nullptr);
    StartServer("near", 100);
    // Checks before each report that ann is still sent to bob's room, so a server shunned too
    // early shows up here.
    const auto fail = [&] {
        const Json seat = Play(ann, "duel");
        EXPECT_EQ(seat["roomId"], room);
        ann.node->Ask("seat.failed", {{"seatId", seat["seatId"]}, {"reason", "connect_timeout"}});
    };
    fail();
    EXPECT_EQ(Play(ann, "duel")["roomId"], room) << "it may have been her own line";
    // Ann gets in once, which breaks the row of failures. Of the two that follow, the first leaves
    // "far" in use and the second turns her to "near". Without this visit, the check in the last
    // call would already fail.
    far->Tell("gs.playerJoined", {{"roomId", room}, {"playerId", ann.id}});
    far->Tell("gs.playerLeft", {{"roomId", room}, {"playerId", ann.id}, {"reason", "left"}});
    far->CatchUp();
    fail();
    fail();
    EXPECT_EQ(Play(ann, "duel")["server"]["instanceId"], "near");
    EXPECT_EQ(warnings, 0) << "the host is told of no server that others reach";
}

TEST_F(SeatsTest, LeadsAllAwayFromAServerThatHangs) {
    StartServer("hung");
    User users[] = {Connect("ann"), Connect("bob"), Connect("carl")};
    for (User& user : users) EnterLobby(user);
    server->CatchUp();
    // The link of "hung" stays open in a variable of its own, so the backend still counts it as
    // connected while players fail to reach it.
    const auto hung = std::exchange(server, nullptr);
    StartServer("near");
    const auto ask = [&](User& user) {
        user.node->Ask("seat.lobby");
        return Seat(user);
    };
    std::vector<Json> seats;
    // The three seats are given before any failure is reported, so each of them leads to "hung".
    for (User& user : users) seats.push_back(ask(user));
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(seats[i]["server"]["instanceId"], "hung");
        users[i].node->Ask("seat.failed", {{"seatId", seats[i]["seatId"]}, {"reason", "connect_timeout"}});
        // One failure is enough here, unlike in the test above: the players who were on "hung" are
        // asking for new seats themselves, so none of them speaks for it.
        EXPECT_EQ(ask(users[i])["server"]["instanceId"], "near") << "the others have lost it, too";
    }
}

TEST_F(SeatsTest, OpensNoRoomThatIsLargerThanItsServer) {
    StartServer("gs", 10);
    // The user is a temporary whose link closes after this statement. The request for a room
    // reaches the server all the same.
    Connect("ann").node->Ask("seat.lobby");
    EXPECT_EQ(server->Next("gs.createRoom")["body"]["capacity"], 10);
}

TEST_F(SeatsTest, KeepsToAServersCapacityAlsoInRoomsThatAreOpen) {
    StartServer("gs", 2);
    User ann = Connect("ann"), bob = Connect("bob"), carl = Connect("carl");
    // The vector keeps their links open, since a seat whose owner's link has closed may stop
    // counting.
    std::vector<User> idle;  // never take their seats
    for (const char* name : {"dora", "eve", "fay"}) {
        idle.push_back(Connect(name));
        idle.back().node->Ask("seat.lobby");
        Seat(idle.back());
    }
    // Three seats were given on a server for two, and ann and bob can still enter. Only their
    // arrival fills it.
    EnterLobby(ann);
    EnterLobby(bob);
    // There are open rooms, but the server already has its two players, so carl's request runs
    // out.
    carl.node->Ask("seat.lobby");
    frames.Skip(11);
    EXPECT_EQ(carl.node->Next("seat.cancelled")["body"]["reason"], "no_servers");
    EXPECT_EQ(Play(ann, "deathmatch")["mode"], "deathmatch") << "who is there already takes no second place";
}

TEST_F(SeatsTest, OpensRoomsOnTheLeastLoadedServerThatIsWell) {
    std::map<std::string, std::unique_ptr<Peer>> servers;
    for (auto [name, capacity] : {std::pair{"small", 10}, {"middle", 25}, {"large", 40}}) {
        StartServer(name, capacity);
        // The move leaves server empty for the next one and keeps this link open under its name.
        servers[name] = std::move(server);
    }
    std::vector<User> users;
    const auto expectDuelOn = [&](const std::string& name) {
        // Play and Join act through server, so the expected server's link is put there and
        // returned at the end.
        std::swap(server, servers[name]);
        for (int i = 0; i < 2; ++i) {
            // The size is read before the user is added, so the names run from player0 upwards.
            // The reference is used only within this pass, since the vector may move its users
            // when it grows.
            User& user = users.emplace_back(Connect(fmt::format("player{}", users.size())));
            const Json seat = Play(user, "duel");
            EXPECT_EQ(seat["server"]["instanceId"], name) << user.name;
            Join(user, seat["roomId"]);
        }
        server->CatchUp();
        std::swap(server, servers[name]);
    };
    const auto tell = [&](const std::string& name, bool isDraining) {
        servers[name]->Tell("gs.status", {{"draining", isDraining}});
        servers[name]->CatchUp();
    };
    expectDuelOn("large");
    // "large" now has 2 players of 40 and the others have none, so the next duel goes to "middle".
    // With "large" draining and "middle" at 2 of 25, the empty "small" follows.
    expectDuelOn("middle");
    tell("large", true);
    expectDuelOn("small");
    frames.Skip(46);
    // This status is also a sign of life after the long silence. "small" is fuller, at 2 of 10
    // against 2 of 25, and is chosen only because "middle" has not been heard.
    tell("small", false);
    expectDuelOn("small");  // the middle one is silent
}

TEST_F(SeatsTest, LetsWhoLostTheConnectionComeBack) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob");
    const Json seat = Play(ann, "deathmatch");
    const Json match = {{"matchId", seat["matchId"]}};
    Join(ann, seat["roomId"]);
    // The match exists but bob was never in it. An id that the backend does not know is answered
    // as a match that is over.
    EXPECT_EQ(bob.node->Refusal("seat.rejoin", match), "not_in_match");
    EXPECT_EQ(bob.node->Refusal("seat.rejoin", {{"matchId", "another"}}), "match_over");

    // With this reason the player's place in the match is kept, so the location in the next
    // snapshot still names it.
    Leave(ann, seat["roomId"], "disconnected");
    ann = Connect("ann");
    ann.node = Open("/node");
    const Json location = ann.node->Ask("session.hello", Hello(ann.token))["body"]["location"];
    EXPECT_EQ(location["kind"], "match");
    EXPECT_EQ(location["matchId"], seat["matchId"]);
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", match), "");
    const Json again = Seat(ann);
    EXPECT_EQ(again["kind"], "rejoin");
    EXPECT_EQ(again["roomId"], seat["roomId"]);

    // The server's link is open, but nothing has come over it for 46 seconds, so its room counts
    // as gone.
    frames.Skip(46);
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", match), "room_gone") << "the game server is silent";
    EXPECT_EQ(server->Refusal("gs.matchEnded", {{"roomId", seat["roomId"]}, {"matchId", seat["matchId"]}}), "");
    // The report has made the server heard again and ended the match: bob now hears match_over,
    // while ann, who was in it, may still return.
    EXPECT_EQ(bob.node->Refusal("seat.rejoin", match), "match_over");
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", match), "") << "for the result";
    // Together with the first skip, 92 seconds have passed since ann lost the connection.
    frames.Skip(46);
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", match), "match_over") << "after a minute and a half";
}

TEST_F(SeatsTest, LeadsNobodyBackIntoAFinishedDuel) {
    StartServer();
    User ann = Connect("ann");
    const Json seat = Play(ann, "duel");
    Join(ann, seat["roomId"]);
    Leave(ann, seat["roomId"], "disconnected");
    EXPECT_EQ(server->Refusal("gs.matchEnded", {{"roomId", seat["roomId"]}, {"matchId", seat["matchId"]}}), "");
    // In a deathmatch ann could still return for the result. After a duel the way back closes as
    // soon as it has ended.
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", {{"matchId", seat["matchId"]}}), "match_over");
}

TEST_F(SeatsTest, KeepsPlaceAndRatingOfWhoLostTheLinkToABattle) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob"), cat = Connect("cat");
    const Json seat = Play(ann, "deathmatch");
    // Reports one player's result over HTTP as the game server would, with its key in the header,
    // and returns the rating that comes out.
    const auto post = [&](const std::string& match, int change, bool left) {
        const Json results{{"matchId", match},
                           {"players", {{{"playerId", ann.id}, {"ratingDelta", change}, {"left", left}}}}};
        return Send("POST", "/v1/gs/matches/" + match + "/results", results.dump(),
                    {{"X-Server-Key", settings.keys.gameServers}})
            .body["results"][0]["rating"];
    };
    post("earlier", 100, false);
    Join(ann, seat["roomId"]);
    // Reports a battle for two with one player inside. By the numbers a place is free, but it
    // belongs to ann, who is missing.
    const auto playWith = [&](const User& only) {
        const Json room{
            {"roomId", seat["roomId"]}, {"mode", "deathmatch"}, {"matchId", seat["matchId"]},          {"capacity", 2},
            {"phase", "playing"},       {"accepting", true},    {"players", {{{"playerId", only.id}}}}};
        server->Tell("gs.roomState", {{"room", room}});
    };
    playWith(bob);
    server->CatchUp();
    // The earlier match brought ann to 100, and leaving costs 10. The same penalty sent twice for
    // one match must not make it 80.
    EXPECT_EQ(post(seat["matchId"], -10, true), 90);
    EXPECT_EQ(post(seat["matchId"], -10, true), 90) << "the end of the match repeats the penalty";

    // The free place is held for ann, so cat has to go to another room.
    EXPECT_NE(Play(cat, "deathmatch")["roomId"], seat["roomId"]);
    EXPECT_EQ(ann.node->Refusal("seat.rejoin", {{"matchId", seat["matchId"]}}), "");
    // Coming back lifts the penalty: the new ticket carries 100 again, and the gain of 15 then
    // gives 115. A late penalty for the same match no longer changes that.
    EXPECT_EQ(Ticket(Seat(ann)).rt, 100);
    EXPECT_EQ(post(seat["matchId"], 15, false), 115);
    EXPECT_EQ(post(seat["matchId"], -10, true), 115) << "a penalty that comes late";
}

TEST_F(SeatsTest, ListensOnlyToGameServersWithTheKey) {
    for (auto& [member, value, end] :
         {std::tuple<const char*, Json, std::string>{"key", "wrong", "gs_auth_failed 4001"},
          {"protocol", 2, "protocol_unsupported 4003"},
          {"capacity", 5, "bad_request 4005"}}) {
        auto stranger = Open("/gs");
        Json hello = ServerHello();
        hello[member] = value;
        const std::string code = stranger->Refusal("gs.hello", hello);
        // The two parts are joined without a separator, because an end without a reason starts
        // with a space, as in " 4005" below.
        EXPECT_EQ(code + stranger->End(), end);
    }
    auto rude = Open("/gs");
    // A link that begins with anything but "gs.hello" is closed too.
    rude->Tell("gs.snapshot", Json::object());
    EXPECT_EQ(rude->End(), " 4005");
}

TEST_F(SeatsTest, AsksTheGameServerToRemoveTheOtherCopyOfAPlayer) {
    StartServer();
    User ann = Connect("ann");
    const Json seat = EnterLobby(ann);
    // Only a login happens, with no link from the second copy. That is enough for the server to be
    // asked to remove the first copy from the room it is in.
    Login("ann", "tablet");
    const Json kick = server->Next("gs.kickPlayer")["body"];
    EXPECT_EQ(kick["playerId"], ann.id);
    EXPECT_EQ(kick["roomId"], seat["roomId"]);
    EXPECT_EQ(kick["reason"], "session_replaced");
}

}  // namespace Project::Backend
