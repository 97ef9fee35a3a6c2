// A fake game server that opens every requested room, and reports what the test scripts.
#pragma once

#include "game/net/contracts/TicketPayload.h"
#include "tests/backend/support/BackendTest.h"

namespace Project::Backend {

class RoomTest : public BackendTest {
protected:
    /// Registers a game server.
    void StartServer(const std::string& instanceId = "gs", int capacity = 100);
    engine::Json ServerHello(const std::string& instanceId = "gs", int capacity = 100) const;

    /// The next seat that the player gets. Makes its room when the node asks for one.
    engine::Json Seat(User& user);
    /// Asks for a match, and returns the player's seat.
    engine::Json Play(User& user, const std::string& mode);
    Contracts::TicketPayload Ticket(const engine::Json& seat) const;

    void Join(const User& user, const std::string& roomId);
    void Leave(const User& user, const std::string& roomId, const std::string& reason = "left");
    /// Takes the player into a lobby.
    engine::Json EnterLobby(User& user);

    std::unique_ptr<Peer> server;
};

}  // namespace Project::Backend
