// A component that exists on the server and, as a copy, on every client that is shown it; one for each object. Its
// variables, lists and calls are members that register themselves (see NetworkVariable.h, NetworkList.h and
// NetworkCall.h).
#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class ClientSession;
class NetworkCall;
class NetworkField;
class NetworkManager;
class NetworkSession;
class ServerSession;
struct NetworkClient;

/// Identifies a client for the server's lifetime. Players count from 1.
using ClientId = uint64_t;
inline constexpr ClientId ServerClientId = 0;

class NetworkBehaviour : public Component {
public:
    /// On every copy, once its variables and lists hold their values.
    virtual void OnSpawn() {}
    /// On every copy before it ends: values can still be read and calls still be sent.
    virtual void OnDespawn() {}

    bool IsSpawned() const { return _session != nullptr; }
    /// The manager that spawned it; null when not spawned.
    Ref<NetworkManager> Manager() const;
    bool IsServer() const;
    bool IsClient() const;
    /// This process owns the object.
    bool IsOwner() const;
    /// Still known after the despawn.
    ClientId OwnerClientId() const { return _owner; }
    /// Its variables, lists and calls in wire order. Peers whose layouts differ can't read each other.
    std::string Layout() const;

    // The rest is for the server. An object is spawned visible to nobody. Showing what is shown, and hiding what is
    // hidden or from a client that has gone, does nothing.
    void Show(ClientId client);
    void Hide(ClientId client);
    bool IsVisibleTo(ClientId client) const;
    void ChangeOwner(ClientId client);
    /// Despawns and destroys every copy. The server's own object can be kept, to be spawned again.
    void Despawn(bool destroy = true);

private:
    friend class ClientSession;
    friend class NetworkCall;
    friend class NetworkField;
    friend class NetworkSerializer;
    friend class NetworkSession;
    friend class ServerSession;

    // Fields are identified on the wire by index: the derived class's first, then its bases', each in declaration
    // order. Bases are constructed first, so each new class inserts at the front.
    void Register(const std::type_info& declaredIn, NetworkField& field);
    void Register(NetworkCall& call);
    ServerSession* Server(std::string_view operation) const;

    std::vector<NetworkField*> _fields;
    std::vector<NetworkCall*> _calls;
    const std::type_info* _lastClass = nullptr;
    size_t _fieldsOfLastClass = 0;

    NetworkSession* _session = nullptr;  ///< while it is spawned
    uint32_t _id = 0;
    ClientId _owner = ServerClientId;
    std::vector<NetworkClient*> _observers;  ///< on the server
    bool _hasChanges = false;
    bool _isEnding = false;
    CancellationRegistration _endOfLife;
};

}  // namespace engine
