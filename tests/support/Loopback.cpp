/*
 * Carries packets between transports in one process by appending events to the other side's queue,
 * where they wait until that side takes them. The shared wire knows the server and the clients,
 * and both ends use the same connection number. RecordingClient sits on such a transport, says
 * hello once connected and sorts what it receives by message kind.
 */
#include "tests/support/Loopback.h"

namespace engine::test {

bool LoopbackTransport::StartServer() {
    _wire->server = this;
    return true;
}

bool LoopbackTransport::StartClient() {
    if (!_wire->server) {
        // Without a server the start still returns true; the failure comes as an event, with
        // connection 0. Real numbers begin at 1.
        _events.push_back({TransportEvent::Disconnected, 0, {}, DisconnectEvent::MaxConnectionAttempts});
        return true;
    }
    ConnectionId connection = ++_wire->lastConnection;
    _wire->clients[connection] = this;
    _events.push_back({TransportEvent::Connected, connection});
    _wire->server->_events.push_back({TransportEvent::Connected, connection});
    return true;
}

void LoopbackTransport::Stop() {
    // Goes through a copy, because Disconnect erases from the wire's map. A server ends all
    // connections, a client its own.
    for (auto& [connection, client] : std::map(_wire->clients)) {
        if (client == this || _wire->server == this) Disconnect(connection, Farewell::AtOnce);
    }
    if (_wire->server == this) _wire->server = nullptr;
    // Also drops the events that Disconnect has just queued for this side; the peers keep theirs.
    _events.clear();
}

LoopbackTransport* LoopbackTransport::Peer(ConnectionId connection) const {
    auto place = _wire->clients.find(connection);
    if (place == _wire->clients.end()) return nullptr;
    return _wire->server == this ? place->second : _wire->server;
}

void LoopbackTransport::Send(ConnectionId connection, Bytes packet) {
    if (auto* peer = Peer(connection))
        peer->_events.push_back({TransportEvent::Received, connection, std::move(packet)});
}

void LoopbackTransport::Disconnect(ConnectionId connection, Farewell farewell) {
    LoopbackTransport* peer = Peer(connection);
    if (!peer) return;
    // With Farewell::None the peer hears nothing, while this side still gets its own event.
    if (farewell != Farewell::None) {
        peer->_events.push_back({TransportEvent::Disconnected, connection, {}, DisconnectEvent::ClosedByRemote});
    }
    _events.push_back({TransportEvent::Disconnected, connection, {}, DisconnectEvent::ClosedRemoteConnection});
    _wire->clients.erase(connection);
}

// Only the peer gets an event, a timeout. The connection must still be open, since the peer is
// used unchecked.
void LoopbackTransport::GiveUp(ConnectionId connection) {
    auto& events = Peer(connection)->_events;
    events.push_back({TransportEvent::Disconnected, connection, {}, DisconnectEvent::ProtocolTimeout});
    _wire->clients.erase(connection);
}

RecordingClient::RecordingClient(std::shared_ptr<LoopbackWire> wire, const NetworkConfig& config, Bytes connectionData)
    : _transport(std::move(wire)), _configHash(config.Hash()), _connectionData(std::move(connectionData)) {
    _transport.StartClient();
    // Takes the Connected event that StartClient has queued, so the hello is already with the
    // server when the constructor returns.
    Update();
}

static Bytes Rest(NetworkSerializer& message) {
    Bytes rest(message.BytesLeft());
    message.Raw(rest.data(), rest.size());
    return rest;
}

void RecordingClient::Update() {
    for (TransportEvent& event : _transport.TakeEvents()) {
        isConnected = event.kind != TransportEvent::Disconnected;
        if (event.kind == TransportEvent::Connected) {
            _connection = event.connection;
            Bytes hello{uint8_t(MessageKind::Hello)};
            NetworkSerializer::Writing(hello).Write(_configHash, _connectionData);
            Send(hello);
        }
        auto packet = NetworkSerializer::Reading(event.packet);
        // A packet may hold several messages, each behind its length. Cutting them out by length
        // lets unread fields of one message leave the next intact.
        while (packet.BytesLeft()) {
            size_t length;
            packet.Packed(length);
            NetworkSerializer message = packet.Take(length);
            MessageKind kind;
            message.Fields(kind);
            messages.push_back(kind);
            if (kind == MessageKind::Welcome) message.Fields(id);
            if (kind == MessageKind::Goodbye) message.Fields(goodbye);
            if (kind == MessageKind::Changes) changes.push_back(Rest(message));
            if (kind == MessageKind::Call) {
                uint32_t object, call;
                // Read just to get past it to the call's id; the object is not recorded.
                message.Packed(object);
                message.Fields(call);
                calls.push_back({call, Rest(message)});
            }
        }
    }
}

void RecordingClient::Send(const Bytes& message) {
    Bytes packet;
    AppendMessage(packet, message);
    SendPacket(std::move(packet));
}

}  // namespace engine::test
