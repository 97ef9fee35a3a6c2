// This process's network role: server or client. Everything here runs on the main thread, and events are raised between
// the steps of a frame.
#pragma once

#include "engine/core/Event.h"
#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkConfig.h"
#include "engine/net/transport/NetworkTransport.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class NetworkManager : public Component {
public:
    ~NetworkManager() override;

    // Set by the scene
    NetworkConfig config;
    std::unique_ptr<NetworkTransport> transport;

    /// This process's manager; null when there is none.
    static Ref<NetworkManager> Instance();
    static Event<NetworkManager&>& Created();
    static Event<NetworkManager&>& Destroying();

    bool StartServer();
    /// Connects asynchronously after returning true; a failed attempt is reported as a disconnect.
    bool StartClient();
    /// Asynchronous: queued messages are sent unless discarded, then all objects are despawned.
    void Shutdown(bool discardQueue = false);

    bool IsServer() const { return _server != nullptr; }
    bool IsClient() const { return _client != nullptr; }
    /// Started and not stopped again, whether connected yet or not.
    bool IsListening() const { return _session != nullptr; }
    bool IsConnectedClient() const;
    bool ShutdownInProgress() const { return _isShuttingDown; }

    /// In seconds. The same on all peers apart from latency, and monotonic.
    double ServerTime() const;

    // On a client
    Bytes connectionData;  ///< sent to the server for connection approval
    /// 0 until the server has accepted this client.
    ClientId LocalClientId() const;
    /// The player object that the server made for this client, once it has been shown.
    Ref<NetworkBehaviour> LocalPlayer() const;

    // On a server
    /// Approves connections if config.connectionApproval is set. Returns the reason for a rejection, or nullopt to
    /// accept.
    std::function<Task<std::optional<std::string>>(ClientId client, Bytes connectionData)> approve;
    /// Per-client rate limits; a client that exceeds them is disconnected. Above what a game needs, below what would
    /// stall the others. They hold over ten seconds, since a line that has stalled delivers several at once.
    int mostMessagesPerSecond = 1'000;
    size_t mostBytesPerSecond = 512 << 10;
    std::vector<ClientId> ConnectedClients() const;
    /// The client is sent the reason. It counts as disconnected by the end of the frame.
    void DisconnectClient(ClientId client, std::string reason = {});
    /// Spawns an object made from one of the templates. It starts visible to nobody.
    void Spawn(NetworkBehaviour& object, ClientId owner = ServerClientId);

    /// On a server about each client, on a client about itself.
    Event<ClientId>& ClientConnected() { return _clientConnected; }
    /// The reason is available and the objects still exist.
    Event<ClientId>& ClientDisconnected() { return _clientDisconnected; }
    /// The reason that the server gave for closing the last connection. Begins with "[Disconnect Event]" when it gave
    /// none.
    const std::string& DisconnectReason() const { return _disconnectReason; }
    Event<>& ClientStopped() { return _clientStopped; }
    /// The transport itself broke down.
    Event<>& TransportFailed() { return _transportFailed; }

    // A subclass that overrides these hooks must call them.
    void OnCreate() override;
    void OnDestroy() override;
    void OnQuit() override;

private:
    friend class ClientSession;
    friend class ServerSession;

    static void ReceiveAll();
    static void SendAll();
    bool CanStart() const;
    void Stop();

    std::shared_ptr<NetworkSession> _session;  ///< while listening: one of the two below
    ServerSession* _server = nullptr;
    ClientSession* _client = nullptr;
    bool _isShuttingDown = false;
    std::string _disconnectReason;
    Event<ClientId> _clientConnected;
    Event<ClientId> _clientDisconnected;
    Event<> _clientStopped;
    Event<> _transportFailed;
};

}  // namespace engine
