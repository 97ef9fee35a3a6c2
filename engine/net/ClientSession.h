// The client side of a session: holds replicas of the objects that the server shows it.
#pragma once

#include "engine/net/NetworkSession.h"

#include <optional>

namespace engine {

class ClientSession final : public NetworkSession {
public:
    using NetworkSession::NetworkSession;

    ClientId LocalClientId() const override { return _id; }
    double ServerTime() const override;
    bool IsConnected() const { return _id != 0 && !_isClosed; }
    Ref<NetworkBehaviour> Player() const { return _player; }

    void Receive() override;
    void Send() override;
    void Close(bool flush) override;
    bool IsClosed() const override;

    void Call(NetworkBehaviour& object, uint32_t call, CallTarget target, ClientId client,
              const Bytes& arguments) override;

private:
    using NetworkSession::SendChanges;
    void SendChanges(NetworkBehaviour& object) override;
    void Handle(MessageKind kind, NetworkSerializer& message) override;
    void OnObjectDestroyed(NetworkBehaviour& object) override;

    void SayHello(ConnectionId connection);
    void RequestTime();
    void OnTime(double sentAt, double serverTime);
    void OnSpawn(NetworkSerializer& message);
    void OnConnectionLost(DisconnectEvent cause);

    std::optional<NetworkStream> _server;  ///< once the transport is connected
    ClientId _id = 0;
    Ref<NetworkBehaviour> _player;
    std::string _goodbye;
    std::optional<double> _goodbyeDeadline;  ///< for the server to close the connection
    double _helloAt = 0;
    double _nextTimeRequest = 0;
    std::optional<double> _timeOffset;  ///< from this process' clock to the server's
    mutable double _latestTime = 0;
    std::optional<double> _closeDeadline;  ///< once it closes
    bool _isClosed = false;
};

}  // namespace engine
