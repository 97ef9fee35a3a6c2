/*
 * Keeps the lists of fields and calls that an object's members register during construction, and
 * passes server operations on to the session. Layout describes those lists, and
 * NetworkConfig::Hash uses it to compare peers. Without a server session, the operations log an
 * error and do nothing.
 */
#include "engine/net/NetworkBehaviour.h"

#include "engine/net/NetworkCall.h"
#include "engine/net/NetworkField.h"
#include "engine/net/ServerSession.h"

#include <stdexcept>

namespace engine {

void NetworkBehaviour::Register(const std::type_info& declaredIn, NetworkField& field) {
    if (!_lastClass || *_lastClass != declaredIn) {
        _lastClass = &declaredIn;
        _fieldsOfLastClass = 0;
    }
    // If a base declares a and b and its derived class c and d, the list grows from a, b to c, a,
    // b and then c, d, a, b. The counter restarts with each class, which keeps declaration order
    // within it.
    _fields.insert(_fields.begin() + _fieldsOfLastClass++, &field);
}

void NetworkBehaviour::Register(NetworkCall& call) {
    for (const NetworkCall* other : _calls) {
        // An incoming call is found by its number, so a duplicate within an object is rejected at
        // construction.
        if (other->Id() == call.Id()) throw std::logic_error("Two calls have the id " + std::to_string(call.Id()));
    }
    _calls.push_back(&call);
}

std::string NetworkBehaviour::Layout() const {
    std::string layout;
    for (const NetworkField* field : _fields) {
        // Includes who may write the field and its size, so a difference in either changes the
        // hash too.
        layout +=
            fmt::format("{} {} {} {}\n", typeid(*field).name(), field->Name(), int(field->_writer), field->WireSize());
    }
    for (const NetworkCall* call : _calls) {
        layout += fmt::format("{} {} {}\n", typeid(*call).name(), call->Id(), call->WireSize());
    }
    return layout;
}

Ref<NetworkManager> NetworkBehaviour::Manager() const {
    return _session ? Ref<NetworkManager>(_session->Manager()) : nullptr;
}
bool NetworkBehaviour::IsServer() const { return _session && _session->AsServer(); }
bool NetworkBehaviour::IsClient() const { return _session && !_session->AsServer(); }
bool NetworkBehaviour::IsOwner() const { return _session && _session->LocalClientId() == _owner; }

ServerSession* NetworkBehaviour::Server(std::string_view operation) const {
    ServerSession* server = _session ? _session->AsServer() : nullptr;
    if (!server) Log::Error("{}: {} is not spawned on a server", operation, ShortTypeName(typeid(*this)));
    return server;
}

void NetworkBehaviour::Show(ClientId client) {
    if (ServerSession* server = Server("Show")) server->Show(*this, client);
}

void NetworkBehaviour::Hide(ClientId client) {
    if (ServerSession* server = Server("Hide")) server->Hide(*this, client);
}

bool NetworkBehaviour::IsVisibleTo(ClientId client) const {
    // Asks the session directly rather than through Server, so on a client the answer is false
    // without an error in the log.
    ServerSession* server = _session ? _session->AsServer() : nullptr;
    return server && server->IsVisibleTo(*this, client);
}

void NetworkBehaviour::ChangeOwner(ClientId client) {
    if (ServerSession* server = Server("ChangeOwner")) server->ChangeOwner(*this, client);
}

void NetworkBehaviour::Despawn(bool destroy) {
    if (ServerSession* server = Server("Despawn")) server->Despawn(*this, destroy);
}

}  // namespace engine
