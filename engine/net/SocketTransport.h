// Packets over real networks: UDP, or websockets with or without TLS. A server listens on both at once. A thread of its
// own serves the sockets, so that a long frame delays no answer.
#pragma once

#include "engine/net/NetworkTransport.h"

#include <memory>
#include <string>
#include <utility>

namespace engine {

/// Read at each start.
struct SocketSettings {
    // Of a client
    std::string address = "127.0.0.1";  ///< or a host name
    uint16_t port = 7777;
    bool useWebSockets = false;
    bool useEncryption = false;  ///< of websockets: the server must prove that it is `serverName`
    std::string serverName;      ///< the address when empty
    std::string webSocketPath = "/";
    int connectTimeoutMs = 2500;  ///< for each attempt
    int maxConnectAttempts = 2;

    // Of a server; port 0 takes a free one
    std::string listenAddress = "0.0.0.0";
    uint16_t udpPort = 0;
    uint16_t webSocketPort = 0;
    std::string certificateFile;  ///< with its key file: websockets are encrypted
    std::string keyFile;

    // Of both
    int disconnectTimeoutMs = 30000;  ///< a peer that is silent for this long has gone
    int maxPacketQueueSize = 2048;    ///< a peer that lets more packets wait is given up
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
    void Disconnect(ConnectionId connection, Farewell farewell) override;

    /// Cuts a client's connection without a word to the server.
    void DropClient();

    // Where a server listens
    uint16_t UdpPort() const;
    uint16_t WebSocketPort() const;

private:
    struct Running;
    bool Start(void (*open)(Running&));

    std::unique_ptr<Running> _running;
    std::vector<std::pair<ConnectionId, Bytes>> _outbox;
    ConnectionId _latestConnection = 0;  ///< a client's only one
};

}  // namespace engine
