// The connection to the game servers as the app's flow sees it.
#pragma once

#include "game/net/gameserver/GameServerConnection.h"

namespace Project::App {

class IGameServerLink : public Net::GameServer::IRoomEnterer {
public:
    using SeatOrNone = std::optional<Net::GameServer::SeatOffer>;

    virtual Net::GameServer::GameServerConnectionState State() const = 0;
    /// The seat of the current room.
    virtual const SeatOrNone& Current() const = 0;
    /// The seat being entered through this link.
    virtual const SeatOrNone& Entering() const = 0;

    virtual engine::Event<Net::GameServer::EnterStep>& StepChanged() = 0;
    virtual engine::Event<const Net::GameServer::GameServerDisconnect&>& Disconnected() = 0;

    /// The room's scene may stay on the screen until the next room is entered.
    virtual engine::Task<> LeaveAsync(std::string reason, bool keepScene, engine::CancellationToken cancellation) = 0;
};

class GameServerLink final : public IGameServerLink, public std::enable_shared_from_this<GameServerLink> {
public:
    explicit GameServerLink(std::shared_ptr<Net::GameServer::GameServerConnection> connection);

    Net::GameServer::GameServerConnectionState State() const override { return _connection->State(); }
    const SeatOrNone& Current() const override { return _connection->Current(); }
    const SeatOrNone& Entering() const override { return _entering; }

    engine::Event<Net::GameServer::EnterStep>& StepChanged() override { return _connection->StepChanged; }
    engine::Event<const Net::GameServer::GameServerDisconnect&>& Disconnected() override {
        return _connection->Disconnected;
    }

    engine::Task<Net::GameServer::EnterResult> EnterAsync(Net::GameServer::SeatOffer seat,
                                                          engine::CancellationToken cancellation) override;
    engine::Task<> LeaveAsync(std::string reason, bool keepScene, engine::CancellationToken cancellation) override;

private:
    std::shared_ptr<Net::GameServer::GameServerConnection> _connection;
    SeatOrNone _entering;
};

}  // namespace Project::App
