// A game server: everything between the node that sends players and the rooms they play in.
#pragma once

#include "game/match/server/RoomHost.h"

namespace Project::GameServerHosting {

class GameServer : public std::enable_shared_from_this<GameServer> {
public:
    /// The scene has the network manager, and a RoomManager that knows the rooms of each mode. The host is the name by
    /// which players reach this machine. Throws if the server can't listen.
    static std::shared_ptr<GameServer> Start(engine::NetworkManager& network, const std::string& host,
                                             ServerIdentity identity);

    /// Notifies the players and the node of the shutdown. Completes once that is delivered and the backend has all
    /// results, or after a few seconds.
    engine::Task<> Stop();

private:
    GameServer(engine::NetworkManager& network, ServerIdentity identity);
    void Listen(const std::string& host);
    void Tick();
    Contracts::GsHelloRequest Hello() const;

    const engine::Ref<engine::NetworkManager> _network;
    ServerIdentity _identity;
    NodeLink _node;
    RoomHost _rooms;
    double _nextLookAtRooms = 0;
};

}  // namespace Project::GameServerHosting
