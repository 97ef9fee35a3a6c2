// The process' place in the network: a server, or a client of one. Everything here happens on the main thread, and
// events are raised between the steps of a frame.
#pragma once

#include "engine/core/Event.h"
#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkConfig.h"
#include "engine/net/NetworkTransport.h"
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

    /// The one of this process; none when there is none.
    static Ref<NetworkManager> Instance();
    static Event<NetworkManager&>& Created();
    static Event<NetworkManager&>& Destroying();

    bool StartServer();
    /// Goes on connecting after it returns true; the end of a vain attempt is told like that of a connection.
    bool StartClient();
    /// Takes a moment: what is queued still goes out unless it is discarded, then all objects are despawned.
    void Shutdown(bool discardQueue = false);

    bool IsServer() const { return _server != nullptr; }
    bool IsClient() const { return _client != nullptr; }
    /// Started and not stopped again, whether connected yet or not.
    bool IsListening() const { return _session != nullptr; }
    bool IsConnectedClient() const;
    bool ShutdownInProgress() const { return _isShuttingDown; }

    /// Seconds, the same on all peers but for the time a message takes, and never running backwards.
    double ServerTime() const;

    // On a client
    Bytes connectionData;  ///< shown to the server, which decides by it
    /// 0 until the server has let this client in.
    ClientId LocalClientId() const;
    /// The player object that the server made for this client, once it has been shown.
    Ref<NetworkBehaviour> LocalPlayer() const;

    // On a server
    /// Decides, if config.connectionApproval is set, who is let in. The result is the reason why the client is turned
    /// away, or nothing.
    std::function<Task<std::optional<std::string>>(ClientId client, Bytes connectionData)> approve;
    /// What one client may send; who sends more is turned out. More than a game needs, and less than holds up the
    /// others.
    int mostMessagesPerSecond = 10'000;
    size_t mostBytesPerSecond = 16 << 20;
    std::vector<ClientId> ConnectedClients() const;
    /// The client hears the reason. It counts as gone by the end of the frame.
    void DisconnectClient(ClientId client, std::string reason = {});
    /// Brings an object to life on the network, made from one of the templates and visible to nobody.
    void Spawn(NetworkBehaviour& object, ClientId owner = ServerClientId);

    /// On a server about each client, on a client about itself.
    Event<ClientId>& ClientConnected() { return _clientConnected; }
    /// The reason can be read and the objects still stand.
    Event<ClientId>& ClientDisconnected() { return _clientDisconnected; }
    /// Of the last connection that ended: the server's words when it closed it. Begins with "[Disconnect Event]" when
    /// it gave none.
    const std::string& DisconnectReason() const { return _disconnectReason; }
    Event<>& ClientStopped() { return _clientStopped; }
    /// The transport itself broke down.
    Event<>& TransportFailed() { return _transportFailed; }

    // A subclass that has these hooks too calls them.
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
