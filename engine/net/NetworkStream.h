// The one ordered stream to a peer, and the messages that it carries.
#pragma once

#include "engine/net/transport/NetworkTransport.h"

namespace engine {

/// A message is its packed length, one of these, and what the kind needs. The first three may be sent before a client
/// is accepted.
enum class MessageKind : uint8_t {
    Hello,        ///< from a client: configuration hash, connection data
    Welcome,      ///< from the server: client id, server time
    Goodbye,      ///< from the server: why it closes the connection
    TimeRequest,  ///< from a client: its own time
    Time,         ///< from the server: that time sent back, server time
    Spawn,        ///< from the server: object, template, owner, whether it is the client's player, all fields
    Despawn,      ///< from the server: object
    Owner,        ///< from the server: object, its new owner
    Changes,      ///< object, then the index and data of each changed field
    Call,         ///< object, call id, arguments
};

void AppendMessage(Bytes& packet, const Bytes& message);

class NetworkStream {
public:
    NetworkStream(NetworkTransport& transport, ConnectionId connection)
        : _transport(transport), _connection(connection) {}

    /// Messages are gathered into packets.
    void Add(const Bytes& message);
    void Flush();
    void Trust() { _transport.Trust(_connection); }
    /// Messages added after this are dropped.
    void Close(Farewell farewell);

private:
    NetworkTransport& _transport;
    ConnectionId _connection;
    Bytes _packet;
    bool _isClosed = false;
};

}  // namespace engine
