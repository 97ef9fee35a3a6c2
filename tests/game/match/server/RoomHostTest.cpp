// Which players a game server admits or rejects, and what it reports to the node.
#include "engine/http/HttpClient.h"
#include "engine/text/TimeText.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/server/RoomHost.h"
#include "tests/game/match/support/ServerTest.h"

using namespace engine;
using namespace Project::GameServerHosting;
using namespace Project::Contracts;
using testing::ElementsAre;

namespace {

// Ids of the remote calls as they go over the wire. The tests count pong among the calls a client
// receives and send the others.
constexpr uint32_t ping = 1025992436, pong = 1834686998, enterRoom = 380263688, leaveRoom = 544788765,
                   updateName = 1105507434;

class RoomHostTest : public ServerTest {
protected:
    // The host is a member and so exists before this body runs. StartServer keeps a connection
    // check that is already set, and approves everybody if there is none.
    RoomHostTest() {
        StartServer();
        EXPECT_EQ(Order(GsCreateRoomRequest{"room", GameMode::Lobby, "", 2}), "");
    }

    /// Sends the node's request; returns the reply's error code.
    template <class Request>
    std::string Order(const Request& request) {
        // Hands the request straight to the node link's handlers, so no connection is needed. An
        // empty result means that the order was carried out.
        const Envelope answer =
            node.orders.Answer(node, Envelope::Request(Request::MessageType, 1, ContractJson::ToToken(request)));
        return answer.error ? answer.error->code : "";
    }

    // A ticket that the fixture's host accepts: server, run and build match the identity below,
    // and room and mode match the room that the constructor opens. It runs out 30 seconds from
    // now. The seat id follows from the player, so two tickets for one player name the same seat.
    TicketPayload Ticket(int64_t player) const {
        return {.tid = "t",
                .pid = player,
                .sid = fmt::format("seat {}", player),
                .nm = "Ann",
                .rt = 1500.5,
                .rm = "room",
                .md = GameMode::Lobby,
                .ck = "build",
                .gs = "gs",
                .run = "run",
                .k = SeatKind::Lobby,
                .exp = UnixMilliseconds(Time::Utc()) + 30'000};
    }
    // Connects but does not enter: until its enterRoom call, the client counts as a pending join
    // and not as a player.
    Client Come(const TicketPayload& ticket, const std::string& key = "key") {
        return Connect(TicketBytes::Of(SignedTicket::Write(ticket, key)));
    }
    // Takes both steps, connecting and entering. The ticket must be one that is admitted, because
    // a refused client has no player object to call. The 5 sent here comes back as the last value
    // of UserInfo.
    Client Enter(const TicketPayload& ticket) {
        Client client = Come(ticket);
        client.Call(*PlayerOf(client), enterRoom, std::optional<SkinData>(SkinData{}), false, int32_t{5});
        Run(0.1);
        return client;
    }
    // The room "match" has to be open already, or the ticket is refused with room_gone.
    Client EnterMatch(int64_t player) {
        TicketPayload ticket = Ticket(player);
        ticket.rm = "match";
        return Enter(ticket);
    }
    // Moves time on in steps of 0.05 seconds and ticks the host at most once a second. Run(0.1) is
    // two frames with one tick at most, while Run(5) gives the host several ticks for its timeouts
    // and retries.
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            frames.Run(1, 0.05);
            if (frames.clock->Real() < nextTick) continue;
            nextTick = frames.clock->Real() + 1;
            host.Tick();
        }
    }
    /// The client's disconnect reason; empty while it is connected.
    static std::string End(Client& client) {
        // Takes in what has arrived first; without it a client that was just dropped would still
        // look connected.
        client.Update();
        return client.isConnected ? "" : client.goodbye;
    }

    // Outlives the single call of Run, so a row of short runs does not tick the host more than
    // once a second.
    double nextTick = 0;
    ServerIdentity identity{.instanceId = "gs",
                            .runId = "run",
                            .compatKey = "build",
                            .apiUrl = "http://api",
                            .playerCapacity = 100,
                            .keys = {.tickets = "key"}};
    NodeLink node{"ws://127.0.0.1:1/gs", nullptr};  // never ticked: the node is unreachable
    // Declared last because it is built from the identity and the node above; it is also destroyed
    // before them.
    RoomHost host{network, identity, node};
};

TEST_F(RoomHostTest, LetsInByTicketOnly) {
    const std::string good = SignedTicket::Write(Ticket(1), "key");
    std::string changed = good;
    // Swaps seven characters for seven and leaves the signature as it was, so the signature no
    // longer fits the content.
    changed.replace(changed.find("\"pid\":1"), 7, "\"pid\":2");
    EXPECT_EQ(Connect(TicketBytes::Of(changed)).goodbye, "ticket_invalid");
    EXPECT_EQ(Connect(TicketBytes::Of(good.substr(0, good.size() - 1))).goodbye, "ticket_invalid");
    EXPECT_EQ(Connect().goodbye, "ticket_invalid");
    EXPECT_EQ(Connect(Bytes(100'000, 'x')).goodbye, "ticket_invalid");
    EXPECT_EQ(Come(Ticket(1), "another key").goodbye, "ticket_invalid");

    // Every case alters one field and is then signed with the right key, so the refusal is about
    // that field and not the signature. An empty text means admitted. For the clock, 30 seconds
    // ahead less 34 is 4 seconds late and still good; less 36 is 6 seconds late and refused.
    const std::vector<std::pair<std::function<void(TicketPayload&)>, std::string>> cases{
        {[](auto& ticket) { ticket.v = 2; }, "ticket_invalid"},
        {[](auto& ticket) { ticket.exp -= 34'000; }, ""},  // clocks differ a little
        {[](auto& ticket) { ticket.exp -= 36'000; }, "ticket_expired"},
        {[](auto& ticket) { ticket.gs = "another"; }, "wrong_server"},
        {[](auto& ticket) { ticket.run = "the last"; }, "wrong_server"},
        {[](auto& ticket) { ticket.ck = "old"; }, "version_mismatch"},
        {[](auto& ticket) { ticket.rm = "closed"; }, "room_gone"},
        {[](auto& ticket) { ticket.md = GameMode::Duel; }, "room_mode_mismatch"},
    };
    for (const auto& [change, refusal] : cases) {
        TicketPayload ticket = Ticket(1);
        change(ticket);
        EXPECT_EQ(Come(ticket).goodbye, refusal);
    }
}

TEST_F(RoomHostTest, TakesNameAndRatingFromTheTicket) {
    const Client ann = Enter(Ticket(1));
    const auto& player = RoomManager::Instance().FindRoom("room")->Players().Find(ann.id)->player;
    // The ticket's rating of 1500.5 is shown as 1500, and its numeric player id as text.
    EXPECT_EQ(player->userInfo.Value(), (UserInfo{"1", "Ann", 1500, 5}));
    EXPECT_EQ(player->ServerPlayerId(), 1);
}

TEST_F(RoomHostTest, TakesANewNameFromTheBackendOnly) {
    static std::vector<std::string> urls;
    HttpClient::UseSender([](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
        urls.push_back(request.url);
        // The answer differs from the ticket in both name and rating, which shows that the name
        // alone is taken over.
        co_return HttpResponse{.status = 200, .body = R"({"playerId":1,"name":"Anna","rating":7})"};
    });
    Client ann = Enter(Ticket(1)), ben = Enter(Ticket(2));
    // Ben calls on Ann's player object. As he does not own it, not even a request to the backend
    // may follow.
    ben.Call(*PlayerOf(ann), updateName, std::string("Stolen"));
    Run(0.1);
    EXPECT_THAT(urls, testing::IsEmpty());
    // The name sent by the client merely starts the lookup: the player ends up as "Anna", from the
    // answer, and not as "Ben".
    ann.Call(*PlayerOf(ann), updateName, std::string("Ben"));
    Run(0.1);
    EXPECT_THAT(urls, ElementsAre("http://api/v1/players/1"));
    const auto& player = RoomManager::Instance().FindRoom("room")->Players().Find(ann.id)->player;
    EXPECT_EQ(player->userInfo.Value(), (UserInfo{"1", "Anna", 1500, 5}));
}

TEST_F(RoomHostTest, KeepsOneConnectionForEachPlayer) {
    Client first = Enter(Ticket(1)), ben = Enter(Ticket(2));
    // The room was opened for two, and both places are taken.
    Client full = Come(Ticket(3));
    EXPECT_EQ(full.goodbye, "room_full");

    Client second = Enter(Ticket(1));  // the room is full, but only with this same player
    EXPECT_EQ(End(first), "replaced");
    EXPECT_EQ(End(second), "");
    EXPECT_EQ(End(ben), "");
    const Room& room = *RoomManager::Instance().FindRoom("room");
    EXPECT_EQ(room.CurrentPlayerCount(), 2);
    EXPECT_TRUE(room.Players().Contains(second.id));

    // The reason is the client's own text, of any length, so the host must shorten it before it
    // reaches the log.
    second.Call(*PlayerOf(second), leaveRoom, "exit_button" + std::string(100'000, '!'));
    Run(0.1);
    EXPECT_LT(log.lines.back().message.size(), 100u);
    second.Update();
    EXPECT_FALSE(second.isConnected);
    // The same seat id let the second connection in while the visit lasted. Leaving the room uses
    // it up, even though the ticket's time has not run out; a new seat id admits the player again.
    EXPECT_EQ(Come(Ticket(1)).goodbye, "ticket_expired") << "a seat is for one visit";
    TicketPayload next = Ticket(1);
    next.sid = "next";
    EXPECT_EQ(Come(next).goodbye, "");
}

TEST_F(RoomHostTest, LetsAFullRoomBackInAtOnce) {
    const Client ann = Enter(Ticket(1)), ben = Enter(Ticket(2));
    // Builds the clients without Connect, which would run frames in between. Both newcomers
    // therefore reach the server together, while the old connections still hold both places.
    const auto comeBack = [&](int64_t player) {
        return Client(wire, network.config, TicketBytes::Of(SignedTicket::Write(Ticket(player), "key")));
    };
    Client annAgain = comeBack(1), benAgain = comeBack(2);
    Run(0.2);
    EXPECT_EQ(End(annAgain), "");
    EXPECT_EQ(End(benAgain), "");
}

TEST_F(RoomHostTest, LocksNobodyOutWhoWasInside) {
    RoomManager::Instance().FindRoom("room")->Lock();
    EXPECT_EQ(Come(Ticket(1)).goodbye, "room_locked");
    TicketPayload back = Ticket(1);
    // The server goes by the kind of seat in the signed ticket: this player has never been in the
    // room, yet passes the lock.
    back.k = SeatKind::Rejoin;
    EXPECT_EQ(Come(back).goodbye, "");
}

TEST_F(RoomHostTest, GivesUpWhoSaysNothing) {
    // The first connects and never enters; the second enters and then sends nothing. A separate
    // time limit applies to each.
    Client idle = Come(Ticket(1)), silent = Enter(Ticket(2));
    EXPECT_EQ(host.PendingJoins(), 1);
    EXPECT_EQ(host.Stats().players, 1);
    Run(14);
    EXPECT_EQ(End(idle), "");
    // That makes 17 seconds. The limit for entering lies between 14 and 17, while a silent player
    // inside the room may stay longer.
    Run(3);
    EXPECT_EQ(End(idle), "enter_timeout");
    EXPECT_EQ(End(silent), "");
    // With the idle client gone, the room of two has a place for a third player, whose pings are
    // the control: one call a second keeps a connection alive.
    Client lively = Enter(Ticket(3));
    for (int i = 0; i < 30; ++i) {
        lively.Call(*PlayerOf(lively), ping);
        Run(1);
    }
    EXPECT_EQ(End(silent), "client_timeout");
    EXPECT_EQ(End(lively), "");
}

TEST_F(RoomHostTest, TurnsAFloodOutAndServesTheOthers) {
    Client flood = Enter(Ticket(1)), ben = Enter(Ticket(2));
    // All of these wait at the server before the next frame runs, so Ben's single ping has to get
    // through behind 20,000 others.
    for (int i = 0; i < 20'000; ++i) flood.Call(*PlayerOf(flood), ping);
    // Forgets earlier calls, so the count below is of the answer to this one ping.
    ben.calls.clear();
    ben.Call(*PlayerOf(ben), ping);
    Run(0.1);
    ben.Update();
    EXPECT_EQ(std::ranges::count(ben.calls, pong, &Client::ReceivedCall::id), 1);
    EXPECT_NE(End(flood), "");
    EXPECT_EQ(RoomManager::Instance().FindRoom("room")->CurrentPlayerCount(), 1);
}

TEST_F(RoomHostTest, OpensAndClosesRoomsAsTheNodeWants) {
    EXPECT_EQ(Order(GsCreateRoomRequest{"room", GameMode::Lobby, "", 2}), "room_exists");
    EXPECT_EQ(Order(GsCreateRoomRequest{"b", GameMode::Duel, "m", 2}), "mode_unsupported");
    // One more than the identity's capacity of 100, even before the two places of the first room
    // are counted.
    EXPECT_EQ(Order(GsCreateRoomRequest{"b", GameMode::Lobby, "", 101}), "capacity_exceeded");
    EXPECT_EQ(Order(GsCreateRoomRequest{std::string(126, 'b'), GameMode::Lobby, "", 2}), "bad_request");
    EXPECT_EQ(Order(GsCreateRoomRequest{"match", GameMode::Lobby, "m", 2}), "");

    auto& rooms = RoomManager::Instance();
    Client ann = Enter(Ticket(1));
    // Ann's pings keep her from timing out. 65 seconds is longer than an empty room without a
    // match is kept, so "room" is still there because she is in it. "match" stands empty the whole
    // time.
    for (int i = 0; i < 65; ++i) {
        ann.Call(*PlayerOf(ann), ping);
        Run(1);
    }
    EXPECT_TRUE(rooms.FindRoom("room"));
    EXPECT_EQ(Order(GsKickPlayerRequest{1, "", "room", KickReason::SessionReplaced}), "");
    Run(0.1);
    EXPECT_EQ(End(ann), "session_replaced");
    // "room" has now been empty for about 58 seconds and is still open; four more take it past its
    // minute. "match" has been empty for more than 120.
    Run(58);
    EXPECT_TRUE(rooms.FindRoom("room"));
    EXPECT_FALSE(rooms.FindRoom("match")) << "players have 90 seconds to come back to one";
    Run(4);
    EXPECT_FALSE(rooms.FindRoom("room"));

    EXPECT_EQ(Order(GsCreateRoomRequest{"last", GameMode::Lobby, "", 2}), "");
    EXPECT_EQ(Order(GsDrainRequest{}), "");
    EXPECT_EQ(Order(GsCreateRoomRequest{"none", GameMode::Lobby, "", 2}), "draining");
    // While draining, an empty room closes within two seconds instead of waiting out its minute.
    Run(2);
    EXPECT_FALSE(rooms.FindRoom("last"));
}

TEST_F(RoomHostTest, HandsInTheResultsUntilTheyAreTaken) {
    static std::vector<HttpRequest> requests;
    HttpClient::UseSender([](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
        requests.push_back(request);
        // The request is stored before its status is chosen, so the first two get 503 and the
        // third 200.
        co_return HttpResponse{.status = requests.size() < 3 ? 503 : 200};
    });
    // The space in the match id shows that the id is escaped in the URL, as "m%201".
    Order(GsCreateRoomRequest{"match", GameMode::Lobby, "m 1", 2});
    const Client ann = EnterMatch(1), ben = EnterMatch(2);
    Room& room = *RoomManager::Instance().FindRoom("match");
    // Ann leaves before MarkBattleStarted is called, so neither these -2.5 nor a charge for
    // leaving is handed in.
    room.Sheet()->Join(1).AddRating(-2.5);
    room.Sheet()->Join(2).AddKill();
    network.DisconnectClient(ann.id);
    Run(0.1);
    room.FinishMatch({{ben.id, 1}});
    Run(5);
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(requests[0].url, "http://api/v1/gs/matches/m%201/results");
    // A retry repeats the same body, so the backend can take any of them as the one result.
    EXPECT_EQ(requests[0].body, requests[2].body);
    const auto results = ContractJson::Deserialize<MatchResultsRequest>(requests[0].body);
    EXPECT_EQ(results.endReason, MatchEndReason::Finished);
    ASSERT_EQ(results.players.size(), 2u);
    EXPECT_TRUE(results.players[0].left);
    EXPECT_EQ(results.players[0].ratingDelta, 0) << "who left before the battle pays nothing, and earns nothing";
    EXPECT_EQ(results.players[1].place, 1);
    EXPECT_EQ(results.players[1].stats.kills, 1);
}

/// Ann has earned 40 and Ben 7, and leaving costs 30.
class BattleResults : public RoomHostTest {
protected:
    // The members below are set up before this body: the room is opened and both players are
    // inside when their scores are written.
    BattleResults() {
        HttpClient::UseSender([](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
            posts.push_back(ContractJson::Deserialize<MatchResultsRequest>(request.body));
            co_return HttpResponse{.status = 200};
        });
        RatingCalculator::SetConfig(JObjectRatingConfig{1000, 10, 0.5f, 2}, {}, {});
        room.Sheet()->Join(1).AddRating(40);
        room.Sheet()->Join(2).AddRating(7);
        // From here on leaving has its price; before the battle it is free.
        room.Sheet()->MarkBattleStarted(1);
    }

    // Opens five places, enough for the test that brings in three more players.
    Room& OpenMatch() {
        Order(GsCreateRoomRequest{"match", GameMode::Lobby, "m", 5});
        return *RoomManager::Instance().FindRoom("match");
    }

    static inline std::vector<MatchResultsRequest> posts;
    // Must come before the clients, who can enter only once the room is open.
    Room& room = OpenMatch();
    Client ann = EnterMatch(1), ben = EnterMatch(2);
};

TEST_F(BattleResults, ChargeWhoLeavesAtOnce) {
    network.DisconnectClient(ann.id);
    Run(0.1);
    ASSERT_EQ(posts.size(), 1u);
    // The charge takes the place of the 40 she had earned; it is not subtracted from them, which
    // would give 10. It is posted at once, while the match goes on.
    EXPECT_EQ(posts[0].players.at(0).ratingDelta, -30);
    room.FinishMatch({{ben.id, 1}});
    network.DisconnectClient(ben.id);
    Run(0.1);
    ASSERT_EQ(posts.size(), 2u) << "leaving after the end is free";
    // The final results name Ann again with the same -30, so a second post does not charge her
    // twice.
    EXPECT_EQ(posts[1].players.at(0).ratingDelta, -30);
    EXPECT_EQ(posts[1].players.at(1).ratingDelta, 7);
}

TEST_F(BattleResults, PayWhoWasCutOffLastIfNobodyIsThereAtTheEnd) {
    const Client silent = EnterMatch(3), closed = EnterMatch(4);
    Client deaf = EnterMatch(5);
    // Puts them on the sheet with nothing earned, so a change of 0 below means paid as earned, and
    // -30 means charged.
    for (const int64_t player : {3, 4, 5}) room.Sheet()->Join(player);
    Run(4);
    ben.Call(*PlayerOf(ben), leaveRoom, std::string("exit_button"));
    Run(0.1);
    // Ann is heard from here, four seconds after the silent player's last call, so her connection
    // times out later than his.
    ann.Call(*PlayerOf(ann), ping);
    network.DisconnectClient(closed.id);
    deaf.GiveUp();
    Run(30);
    // Nobody is left by now, so there are no places to give.
    room.FinishMatch({});
    Run(0.1);
    std::vector<double> changes;
    // Those who left earlier caused posts of their own; the last one holds the final results. Ann
    // keeps her 40, while Ben, who chose to leave, pays.
    for (const auto& player : posts.back().players) changes.push_back(player.ratingDelta);
    EXPECT_THAT(changes, ElementsAre(40, -30, -30, -30, 0));
}

TEST_F(RoomHostTest, HandsInWhatWasEarnedInAMatchThatItEndsEarly) {
    static std::vector<HttpRequest> requests;
    HttpClient::UseSender([](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
        requests.push_back(request);
        co_return HttpResponse{.status = requests.size() < 2 ? 503 : 200};
    });
    Order(GsCreateRoomRequest{"match", GameMode::Lobby, "m", 2});
    const Client ann = EnterMatch(1);
    MatchScoreSheet& sheet = *RoomManager::Instance().FindRoom("match")->Sheet();
    sheet.MarkBattleStarted(1);
    sheet.Join(1).AddRating(7);
    host.Close();
    // Closing leaves the results still to be delivered: the first attempt gets 503, and the host
    // has to be ticked until the second gets 200.
    EXPECT_TRUE(host.IsPostingResults());
    Run(5);
    EXPECT_FALSE(host.IsPostingResults());
    ASSERT_EQ(requests.size(), 2u);
    const auto results = ContractJson::Deserialize<MatchResultsRequest>(requests[1].body);
    EXPECT_EQ(results.endReason, MatchEndReason::Abandoned);
    // The server ended the match, not the player, so she does not count as having left and keeps
    // her 7.
    EXPECT_FALSE(results.players.at(0).left);
    EXPECT_EQ(results.players.at(0).ratingDelta, 7);
}

TEST_F(RoomHostTest, SaysGoodbye) {
    Client ann = Enter(Ticket(1));
    host.Close();
    // The goodbye needs a few frames to reach the client.
    Run(0.1);
    EXPECT_EQ(End(ann), "server_shutdown");
    EXPECT_EQ(RoomManager::Instance().RoomCount(), 0);
    EXPECT_TRUE(Scenes::FindAll<NetworkRoom>().empty());
}

}  // namespace
