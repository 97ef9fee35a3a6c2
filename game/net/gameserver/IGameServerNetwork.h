// The network as the connection to a game server uses it.
#pragma once

#include "engine/core/Event.h"
#include "engine/net/transport/NetworkTransport.h"
#include "engine/tasks/Task.h"
#include "game/net/gameserver/GameServerLivenessWatchdog.h"
#include "game/net/gameserver/GameServerRoutes.h"
#include "game/net/gameserver/RoomEntryProfile.h"

#include <map>

namespace Project::Net::GameServer {

/// The player, once the server has let the player in.
class IGameServerPlayer {
public:
    virtual ~IGameServerPlayer() = default;
    virtual void EnterRoom(const RoomEntryProfile& profile) = 0;
    virtual void LeaveRoom(const std::string& reason) = 0;
};

/// What is known of a lost connection, for the analytics.
using LinkProperties = std::map<std::string, std::string>;

class IGameServerNetwork {
public:
    virtual ~IGameServerNetwork() = default;

    virtual bool IsClient() const = 0;
    /// Connecting or connected.
    virtual bool IsListening() const = 0;
    virtual bool IsStopped() const = 0;
    virtual bool ShutdownInProgress() const = 0;
    /// Null until the server has let the player in.
    virtual IGameServerPlayer* LocalPlayer() = 0;
    virtual std::optional<engine::DisconnectEvent> TransportDisconnectEvent() const = 0;

    /// Where to connect next. False when that can't be set.
    virtual bool ApplyEndpoint(const GameServerEndpoint& endpoint) = 0;
    virtual bool StartClient(engine::Bytes connectionData) = 0;
    virtual void Shutdown(bool discardMessageQueue) = 0;

    /// The scene of the room that ends next stays until it is released.
    virtual void KeepSceneOnNextDespawn() = 0;
    virtual engine::Task<> ReleaseDetachedSceneAsync() = 0;

    /// Adds what is known of the connection, and returns a one-line summary.
    virtual std::string DescribeLink(LinkProperties& properties, double onlineForSeconds) const = 0;

    engine::Event<const std::string&> ClientDisconnected;  ///< with the reason
    engine::Event<> ClientStopped;
    engine::Event<> TransportFailed;
    engine::Event<> RoomSpawned;
    engine::Event<> RoomReady;
    engine::Event<const GameServerLivenessTimeoutInfo&> ConnectionSilent;
};

}  // namespace Project::Net::GameServer
