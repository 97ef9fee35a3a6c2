// The server side of a session: accepts clients, shows them objects, relays owners' changes, and drops what clients may
// not do.
#pragma once

#include "engine/net/NetworkSession.h"

#include <map>
#include <unordered_set>

namespace engine {

struct NetworkClient {
    ClientId id;
    NetworkStream stream;
    double helloDeadline;
    bool saidHello = false;
    bool isAdmitted = false;
    bool isLeaving = false;
    bool hasOverstepped = false;                                            ///< has called what only another may
    std::string whyItLeaves = "[Disconnect Event] ClosedRemoteConnection";  ///< the default reason
    const NetworkBehaviour* player = nullptr;  ///< the object made for it, perhaps gone by now
    double windowEnds = 0;                     ///< the next two count until then
    int messagesInWindow = 0;
    size_t bytesInWindow = 0;
};

class ServerSession final : public NetworkSession {
public:
    using NetworkSession::NetworkSession;

    ServerSession* AsServer() override { return this; }
    ClientId LocalClientId() const override { return ServerClientId; }
    double ServerTime() const override { return Time::Real(); }

    void Receive() override;
    void Send() override;
    void Close(bool flush) override;
    bool IsClosed() const override;

    NetworkBehaviour* Resolve(uint32_t id) const override;
    void Call(NetworkBehaviour& object, uint32_t call, CallTarget target, ClientId client,
              const Bytes& arguments) override;

    std::vector<ClientId> Clients() const;
    void Dismiss(ClientId client, const std::string& reason);

    void Spawn(NetworkBehaviour& object, ClientId owner);
    void Despawn(NetworkBehaviour& object, bool destroy);
    void ChangeOwner(NetworkBehaviour& object, ClientId owner);
    void Show(NetworkBehaviour& object, ClientId client);
    void Hide(NetworkBehaviour& object, ClientId client);
    bool IsVisibleTo(const NetworkBehaviour& object, ClientId client) const;

private:
    using NetworkSession::SendChanges;
    void SendChanges(NetworkBehaviour& object) override;
    void Handle(MessageKind kind, NetworkSerializer& message) override;
    void OnObjectDestroyed(NetworkBehaviour& object) override { Despawn(object, false); }

    void CheckFlood(size_t bytes);
    void OnHello(NetworkSerializer& message);
    void OnCall(NetworkSerializer& message);
    Task<> Admit(ClientId id, Bytes connectionData);

    /// Null unless the client is accepted and not leaving.
    NetworkClient* Find(ClientId client) const;
    void Dismiss(NetworkClient& client, const std::string& reason);
    void RemoveLeavers();

    const uint64_t _configHash = _manager.config.Hash();  ///< kept, since any stranger can have it compared
    std::map<ClientId, std::unique_ptr<NetworkClient>> _clients;
    std::unordered_map<ConnectionId, NetworkClient*> _byConnection;
    std::unordered_set<ConnectionId> _open;  ///< includes departed clients, whose last packets may be in flight
    std::vector<NetworkClient*> _leavers;
    NetworkClient* _sender = nullptr;  ///< whose packet is being read
    ClientId _lastClient = 0;
    uint32_t _lastObject = 0;
    std::optional<double> _closeDeadline;  ///< once it closes
};

}  // namespace engine
