/*
 * Plays a game server by hand: it links to the backend, answers requests for rooms and reports
 * joins and leaves when the test says so. StartServer must come first, as the other methods use
 * its peer, which is null until then. EnterLobby goes the whole way from the request through the
 * seat to the reported join.
 */
#include "tests/backend/support/GameServer.h"

namespace Project::Backend {

using engine::Json;

Json RoomTest::ServerHello(const std::string& instanceId, int capacity) const {
    return {{"key", settings.keys.gameServers},
            {"protocol", 1},
            {"instanceId", instanceId},
            {"runId", "run"},
            {"region", "local"},
            {"compatKey", "build"},
            {"netConfigHash", "0123456789abcdef"},
            {"routes", {{{"kind", "udp"}, {"host", "127.0.0.1"}, {"port", 7777}}}},
            {"capacity", {{"players", capacity}}},
            {"modes", {"lobby", "deathmatch", "duel", "polygon"}}};
}

void RoomTest::StartServer(const std::string& instanceId, int capacity) {
    server = Open("/gs");
    ASSERT_EQ(server->Refusal("gs.hello", ServerHello(instanceId, capacity)), "");
}

// Both sockets are dispatched in one loop, because the seat may depend on the server's answer;
// waiting on the player's link alone would leave gs.createRoom unanswered. Returns null if no seat
// comes.
Json RoomTest::Seat(User& user) {
    const bool hasCome = frames.WaitFor([&] {
        user.node->Dispatch();
        server->Dispatch();
        if (server->Has("gs.createRoom")) server->Answer(server->Next("gs.createRoom"));
        return user.node->Has("seat.assigned");
    });
    EXPECT_TRUE(hasCome) << user.name << " gets no seat";
    return hasCome ? user.node->Next("seat.assigned")["body"] : Json();
}

Json RoomTest::Play(User& user, const std::string& mode) {
    EXPECT_EQ(user.node->Refusal("seat.play", {{"mode", mode}, {"source", "mode_button"}}), "");
    return Seat(user);
}

Contracts::TicketPayload RoomTest::Ticket(const Json& seat) const {
    auto ticket = Contracts::SignedTicket::Read(seat["ticket"].get<std::string>(), settings.keys.tickets);
    EXPECT_TRUE(ticket);
    // An unreadable ticket fails the test but gives an empty payload, so that no empty optional is
    // read.
    return ticket.value_or(Contracts::TicketPayload{});
}

void RoomTest::Join(const User& user, const std::string& roomId) {
    server->Tell("gs.playerJoined", {{"roomId", roomId}, {"playerId", user.id}});
}

void RoomTest::Leave(const User& user, const std::string& roomId, const std::string& reason) {
    server->Tell("gs.playerLeft", {{"roomId", roomId}, {"playerId", user.id}, {"reason", reason}});
}

Json RoomTest::EnterLobby(User& user) {
    EXPECT_EQ(user.node->Refusal("seat.lobby", {{"source", "startup"}}), "");
    const Json seat = Seat(user);
    Join(user, seat["roomId"]);
    // Takes the member list off the queue, so that a later wait for presence.lobby finds a new
    // one.
    user.node->Next("presence.lobby");
    return seat;
}

}  // namespace Project::Backend
