// How packets get to peers and back: each connection delivers all of them, whole and in order, or ends.
#pragma once

#include "engine/net/Bytes.h"

#include <boost/describe/enum.hpp>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

inline constexpr size_t MaxPacketBytes = 4 << 20;

/// Identifies a connection for the transport's lifetime; 0 is none.
using ConnectionId = uint64_t;

/// Why a connection ended. Tools read these numbers.
enum class DisconnectEvent {
    TransportShutdown = 0,
    Disconnected = 1,
    ProtocolTimeout = 2,
    MaxConnectionAttempts = 3,
    ClosedByRemote = 4,
    ClosedRemoteConnection = 5,
    AuthenticationFailure = 6,
    ProtocolError = 7,
};
BOOST_DESCRIBE_ENUM(DisconnectEvent, TransportShutdown, Disconnected, ProtocolTimeout, MaxConnectionAttempts,
                    ClosedByRemote, ClosedRemoteConnection, AuthenticationFailure, ProtocolError)

/// How this side closes a connection: whether queued packets are sent, and whether the peer is notified.
enum class Farewell { AfterQueue, AtOnce, None };

struct TransportEvent {
    enum Kind { Connected, Received, Disconnected, Failed } kind;
    ConnectionId connection = 0;
    Bytes packet{};
    DisconnectEvent cause{};
};

class NetworkTransport {
public:
    virtual ~NetworkTransport() = default;

    /// Logs an error and returns false on failure.
    virtual bool StartServer() = 0;
    /// Begins to connect. Ends with Connected, or with Disconnected when nobody answers.
    virtual bool StartClient() = 0;
    /// Closes everything immediately. Must be safe to call at any time, even twice.
    virtual void Stop() = 0;

    /// What happened since the last call, in order.
    virtual std::vector<TransportEvent> TakeEvents() = 0;

    virtual void Send(ConnectionId connection, Bytes packet) = 0;
    /// Called once all packets of a frame are handed over.
    virtual void Flush() {}
    /// A server has let the peer in. Until then, a transport holds only little of what the peer sends.
    virtual void Trust(ConnectionId) {}
    /// A Disconnected event follows when the connection is gone.
    virtual void Disconnect(ConnectionId connection, Farewell farewell) = 0;

    /// On a client: since the server's latest sign of life, even if a lost packet still holds up what it says.
    virtual double SecondsOfSilence() const { return 0; }

    /// Why the last connection ended.
    std::optional<DisconnectEvent> lastDisconnect;
};

}  // namespace engine
