// The part of SocketTransport that is specific to one kind of socket.
#pragma once

#include "engine/net/transport/SocketTransport.h"

namespace engine {

/// How much a server reads from a peer that it has not let in. The first message brings a ticket of at most 4 KiB.
inline constexpr size_t MaxStrangerBytes = 8 * 1024;

class SocketLink {
public:
    virtual ~SocketLink() = default;

    /// Throws when the port can't be bound. Returns the port.
    virtual uint16_t Listen() = 0;
    virtual void Connect() = 0;
    virtual void TakeEvents(std::vector<TransportEvent>& events) = 0;
    virtual void Send(ConnectionId connection, Bytes packet) = 0;
    virtual void Flush() {}
    virtual void Trust(ConnectionId connection) = 0;
    virtual void Disconnect(ConnectionId connection, Farewell farewell) = 0;
    virtual double SecondsOfSilence() const = 0;
};

// The ids of UDP connections are even, those of websockets odd.
std::unique_ptr<SocketLink> MakeUdpLink(const SocketSettings& settings);
std::unique_ptr<SocketLink> MakeWebLink(const SocketSettings& settings);

}  // namespace engine
