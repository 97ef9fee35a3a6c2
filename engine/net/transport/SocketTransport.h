// Packets over real networks: UDP or websockets. A server listens on both at once. The sockets are served by a thread
// of their own, so that a long frame delays no answer.
#pragma once

#include "engine/net/transport/NetworkTransport.h"

#include <memory>
#include <string>

namespace engine {

class SocketLink;

/// Read at each start.
struct SocketSettings {
    // Client settings
    std::string address = "127.0.0.1";  ///< or the name of a host
    uint16_t port = 7777;
    bool useWebSockets = false;
    bool useEncryption = false;  ///< websockets only: TLS, verifying the server's host name
    std::string webSocketPath = "/";
    int connectTimeoutMs = 2500;  ///< for each attempt
    int maxConnectAttempts = 2;

    // Server settings; port 0 picks a free one
    std::string listenAddress = "127.0.0.1";
    uint16_t udpPort = 0;
    uint16_t webSocketPort = 0;

    // Settings for both
    int disconnectTimeoutMs = 30000;  ///< a peer that is silent for this long is disconnected
    int maxPacketQueueSize = 2048;    ///< a peer with more queued packets is dropped
};

class SocketTransport final : public NetworkTransport {
public:
    SocketTransport();
    ~SocketTransport() override;

    SocketSettings settings;

    bool StartServer() override;
    bool StartClient() override;
    void Stop() override;
    std::vector<TransportEvent> TakeEvents() override;
    void Send(ConnectionId connection, Bytes packet) override;
    void Flush() override;
    void Trust(ConnectionId connection) override;
    void Disconnect(ConnectionId connection, Farewell farewell) override;
    double SecondsOfSilence() const override;

    /// Drops a client's connection without notifying the server.
    void DropClient();

    /// Another program, perhaps one that is about to end, has a port on which this server would listen.
    bool ArePortsTaken() const;

    // Where a server listens
    uint16_t UdpPort() const { return _udpPort; }
    uint16_t WebSocketPort() const { return _webSocketPort; }

private:
    SocketLink* LinkOf(ConnectionId connection) const;

    std::unique_ptr<SocketLink> _udp, _web;
    uint16_t _udpPort = 0, _webSocketPort = 0;
    ConnectionId _latestConnection = 0;  ///< a client's only one
};

}  // namespace engine
