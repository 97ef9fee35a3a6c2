// A network inside one process. The server is a real one; clients may be real too, or recorders that run nothing of the
// game.
#pragma once

#include "engine/net/Network.h"
#include "engine/net/NetworkStream.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine::test {

class LoopbackTransport;

struct LoopbackWire {
    LoopbackTransport* server = nullptr;
    std::map<ConnectionId, LoopbackTransport*> clients;
    ConnectionId lastConnection = 0;
};

class LoopbackTransport final : public NetworkTransport {
public:
    explicit LoopbackTransport(std::shared_ptr<LoopbackWire> wire) : _wire(std::move(wire)) {}
    ~LoopbackTransport() override { Stop(); }

    bool StartServer() override;
    bool StartClient() override;
    void Stop() override;
    std::vector<TransportEvent> TakeEvents() override {
        if (!_events.empty()) _heardAt = Time::Real();
        return std::exchange(_events, {});
    }
    void Send(ConnectionId connection, Bytes packet) override;
    void Disconnect(ConnectionId connection, Farewell farewell) override;
    double SecondsOfSilence() const override { return Time::Real() - _heardAt; }
    /// As after a long silence.
    void GiveUp(ConnectionId connection);

private:
    LoopbackTransport* Peer(ConnectionId connection) const;

    std::shared_ptr<LoopbackWire> _wire;
    std::vector<TransportEvent> _events;
    double _heardAt = 0;
};

/// A client scripted by the test, which can also misbehave. It records what it is sent.
class RecordingClient {
public:
    RecordingClient(std::shared_ptr<LoopbackWire> wire, const NetworkConfig& config, Bytes connectionData = {});

    struct ReceivedCall {
        uint32_t id;
        Bytes arguments;
    };

    /// Processes incoming packets.
    void Update();

    ClientId id = 0;
    std::vector<MessageKind> messages;
    std::vector<ReceivedCall> calls;
    std::vector<Bytes> changes;  ///< of variables and lists, as they come
    std::string goodbye;
    bool isConnected = false;

    void Send(const Bytes& message);
    /// Sends a server call to an object, visible to this client or not.
    template <class... Args>
    void Call(NetworkBehaviour& object, uint32_t call, Args... arguments) {
        Bytes message{uint8_t(MessageKind::Call)};
        auto wire = NetworkSerializer::Writing(message);
        wire.Write(Ref<NetworkBehaviour>(object), call);
        (wire.Argument(arguments), ...);
        Send(message);
    }
    /// Writes a variable or list, by its index on the wire.
    template <class... Args>
    void Change(NetworkBehaviour& object, uint8_t field, Args... values) {
        Bytes message{uint8_t(MessageKind::Changes)};
        NetworkSerializer::Writing(message).Write(Ref<NetworkBehaviour>(object), field, values...);
        Send(message);
    }
    void GiveUp() { _transport.GiveUp(_connection); }
    void SendPacket(Bytes packet) { _transport.Send(_connection, std::move(packet)); }

private:
    LoopbackTransport _transport;
    ConnectionId _connection = 0;
    uint64_t _configHash;
    Bytes _connectionData;
};

}  // namespace engine::test
