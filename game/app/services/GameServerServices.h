// The player's link to the game servers. Lives as long as the scene whose network manager it uses.
#pragma once

#include "game/net/gameserver/GameServerConnection.h"
#include "game/net/gameserver/RoomEntryPolicy.h"

namespace engine {
class NetworkManager;
}

namespace Project::App {

class GameServerServices {
public:
    GameServerServices(std::shared_ptr<Net::GameServer::IGameServerNetwork> network,
                       std::shared_ptr<Net::Services::TickScheduler> scheduler, const ConnectionPolicy& policy);
    ~GameServerServices();

    /// With the connection policy and the time-out of the remote configuration.
    static std::shared_ptr<GameServerServices> ForScene(engine::NetworkManager& manager);
    /// What the player brings into a room, as it is now.
    static Net::GameServer::RoomEntryProfile ProfileForGame();

    const std::shared_ptr<Net::Services::TickScheduler> scheduler;
    const std::shared_ptr<Net::GameServer::GameServerConnection> connection;
    const Net::GameServer::RoomEntryPolicy policy;

    /// Once per frame.
    void Tick() { connection->Tick(); }
};

}  // namespace Project::App
