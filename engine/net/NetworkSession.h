// Base of the server and client sessions: the spawned objects and the changes waiting to be sent.
#pragma once

#include "engine/net/NetworkCall.h"
#include "engine/net/NetworkField.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/NetworkStream.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

inline constexpr double flushSeconds = 2;  ///< time allowed for the final packets to arrive

class NetworkSession : public std::enable_shared_from_this<NetworkSession> {
public:
    explicit NetworkSession(NetworkManager& manager) : _manager(manager), _transport(*manager.transport) {}
    virtual ~NetworkSession() = default;

    NetworkManager& Manager() const { return _manager; }
    virtual ServerSession* AsServer() { return nullptr; }
    virtual ClientId LocalClientId() const = 0;
    virtual double ServerTime() const = 0;

    // Once per frame
    virtual void Receive() = 0;
    virtual void Send() = 0;

    /// Disconnects from the peers.
    virtual void Close(bool flush) = 0;
    virtual bool IsClosed() const = 0;
    /// For shutdown: runs the hooks of all objects and destroys them.
    void DespawnAll();

    /// The object that a peer means by this id. Null unless it exists and, on a server, that peer sees it.
    virtual NetworkBehaviour* Resolve(uint32_t id) const;
    void MarkChanged(NetworkBehaviour& object);
    virtual void Call(NetworkBehaviour& object, uint32_t call, CallTarget target, ClientId client,
                      const Bytes& arguments) = 0;

protected:
    // Writing. All changes so far go out before any other message, which keeps everything in the order of the code.
    NetworkSerializer Begin(MessageKind kind);
    const Bytes& Message() const { return _message; }
    void SendChanges();
    virtual void SendChanges(NetworkBehaviour& object) = 0;
    /// Builds a message from this writer's changes. Returns false if there are none.
    bool GatherChanges(NetworkBehaviour& object, WrittenBy writer);
    bool IsTickDue();

    // Reading. Malformed data throws, and the peer is disconnected.
    void ReadPacket(const Bytes& packet);
    virtual void Handle(MessageKind kind, NetworkSerializer& message) = 0;
    void ReadChanges(NetworkBehaviour& object, NetworkSerializer& message);
    NetworkCall& FindCall(NetworkBehaviour& object, uint32_t id, bool isForServer) const;

    // Objects
    void Enter(NetworkBehaviour& object, uint32_t id, ClientId owner);
    void Leave(NetworkBehaviour& object);
    void RunSpawnHook(NetworkBehaviour& object);
    void RunDespawnHook(NetworkBehaviour& object);
    /// Its scene object is being destroyed without having been despawned.
    virtual void OnObjectDestroyed(NetworkBehaviour& object) = 0;

    NetworkManager& _manager;
    NetworkTransport& _transport;
    std::unordered_map<uint32_t, NetworkBehaviour*> _objects;

private:
    std::vector<NetworkBehaviour*> _changed;
    Bytes _message;
    double _nextTick = 0;
};

}  // namespace engine
