// Connects to game servers with the scene's network manager.
#pragma once

#include "engine/net/NetworkManager.h"
#include "engine/net/transport/SocketTransport.h"
#include "game/net/gameserver/IGameServerNetwork.h"

#include <functional>

class PlayerNetwork;

namespace Project::Net::GameServer {

// Without a manager the network reads as stopped, and as neither client, listening nor shutting
// down: each state query tests the reference before it uses it.
class GameServerNetwork final : public IGameServerNetwork {
public:
    /// The timeout comes from the configuration; without one the transport keeps its default.
    GameServerNetwork(engine::NetworkManager& manager, std::function<std::optional<int>()> disconnectTimeoutMs);

    bool IsClient() const override { return _manager && _manager->IsClient(); }
    bool IsListening() const override { return _manager && _manager->IsListening(); }
    // A manager that is still shutting down does not count as stopped, even when it no longer
    // listens, so a caller that sees true knows that the shutdown is over too.
    bool IsStopped() const override {
        return !_manager || (!_manager->ShutdownInProgress() && !_manager->IsListening());
    }
    bool ShutdownInProgress() const override { return _manager && _manager->ShutdownInProgress(); }
    IGameServerPlayer* LocalPlayer() override;
    std::optional<engine::DisconnectEvent> TransportDisconnectEvent() const override;

    bool ApplyEndpoint(const GameServerEndpoint& endpoint) override;
    bool StartClient(engine::Bytes connectionData) override;
    void Shutdown(bool discardMessageQueue) override;

    void KeepSceneOnNextDespawn() override;
    engine::Task<> ReleaseDetachedSceneAsync() override;

    std::string DescribeLink(LinkProperties& properties, double onlineForSeconds) const override;

    /// Cuts the connection without notifying the server. False when there is none.
    static bool DropClient(engine::Ref<engine::NetworkManager> manager);

private:
    // Stored by value in _player, so a pointer to it is valid only as long as this network object.
    class PlayerEntry final : public IGameServerPlayer {
    public:
        void EnterRoom(const RoomEntryProfile& profile) override;
        void LeaveRoom(const std::string& reason) override;
        engine::Ref<PlayerNetwork> player;
    };

    engine::SocketTransport* Transport() const;
    void FollowFaults();

    const engine::Ref<engine::NetworkManager> _manager;
    // Kept as a function rather than a number, so that a configuration that changes after
    // construction can still be picked up at the next call.
    const std::function<std::optional<int>()> _disconnectTimeoutMs;
    int _packetQueueSize;  ///< the scene's
    bool _isBlocked;
    PlayerEntry _player;
    // Declared last and therefore destroyed first, while _player and the other fields still exist.
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::Net::GameServer
