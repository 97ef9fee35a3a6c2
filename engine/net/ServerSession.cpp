/*
 * Turns transport events into clients, and their packets into changes and calls on networked
 * objects, and sends back what each client may see. Receive makes a client for a new connection
 * and passes on its packets with _sender set; OnHello and Admit then decide whether it gets in.
 * Only Show makes a client an observer of an object, and changes, calls and despawns go to
 * observers alone. Messages are composed between Begin and Message, gathered in each client's
 * stream, and flushed by Send. Dismissal has two steps: Dismiss marks the client and closes its
 * stream, and RemoveLeavers later frees it along with what it owned.
 */
#include "engine/net/ServerSession.h"

#include "engine/net/LogLimit.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr double helloSeconds = 10;  ///< a connection that stays silent is closed after this

}  // namespace

// Connections

void ServerSession::Receive() {
    for (TransportEvent& event : _transport.TakeEvents()) {
        if (event.kind == TransportEvent::Failed) {
            _manager.TransportFailed().RaiseGuarded("TransportFailed");
            continue;
        }
        if (event.kind == TransportEvent::Connected) {
            _open.insert(event.connection);
            // During closing a newcomer gets no client, yet it counts as open, so IsClosed waits
            // for its disconnect or for the deadline.
            if (_closeDeadline) continue;
            ClientId id = ++_lastClient;
            _clients[id].reset(new NetworkClient{id, {_transport, event.connection}, Time::Real() + helloSeconds});
            _byConnection[event.connection] = _clients[id].get();
            continue;
        }
        auto place = _byConnection.find(event.connection);
        // Null for a connection whose client RemoveLeavers has already erased, or that came during
        // closing. Its late packets are ignored.
        NetworkClient* client = place == _byConnection.end() ? nullptr : place->second;
        if (event.kind == TransportEvent::Disconnected) {
            _open.erase(event.connection);
            _transport.lastDisconnect = event.cause;
            if (!client) continue;
            // A client that was dismissed earlier keeps the reason it was given then.
            if (!client->isLeaving) client->whyItLeaves = "[Disconnect Event] " + EnumName(event.cause);
            // The empty reason means that no Goodbye is composed, as nobody is left to read it;
            // whyItLeaves still holds the cause for the event.
            Dismiss(*client, {});
        } else if (client && !client->isLeaving && !_closeDeadline) {
            // Handle, CheckFlood and Resolve all work on _sender, so it must be set exactly as
            // long as this packet is read.
            _sender = client;
            try {
                ReadPacket(event.packet);
            } catch (const std::exception& error) {
                if (static LogLimit limit; limit.Allows()) {
                    Log::Warning("Client {} sent what can't be read: {}", client->id, error.what());
                }
                // Whatever is thrown while a packet is read costs the client its connection. Other
                // clients' events go on as usual.
                Dismiss(*client, "[Disconnect Event] The server could not read what was sent");
            }
            // Reached after an exception too. If it stayed set, Resolve would go on hiding objects
            // that this client doesn't observe from the server's own code.
            _sender = nullptr;
        }
    }
    // Dismiss doesn't touch _clients, so calling it inside this loop is fine. Clients that are
    // leaving already are skipped there.
    for (auto& [id, client] : _clients) {
        if (!client->saidHello && Time::Real() > client->helloDeadline) Dismiss(*client, {});
    }
    RemoveLeavers();
}

void ServerSession::Send() {
    // Before the flush, so that the Despawn messages for a leaver's objects go out with it.
    RemoveLeavers();
    if (IsTickDue()) SendChanges();
    for (auto& [id, client] : _clients) client->stream.Flush();
    _transport.Flush();
}

// Queues the last changes before the streams close, since a closed stream drops what is added.
// Without flush the deadline is the present moment, so IsClosed is true at once; with it, peers
// get up to flushSeconds to disconnect.
void ServerSession::Close(bool flush) {
    SendChanges();
    _closeDeadline = Time::Real() + (flush ? flushSeconds : 0);
    for (auto& [id, client] : _clients) client->stream.Close(flush ? Farewell::AfterQueue : Farewell::AtOnce);
    _transport.Flush();
}

bool ServerSession::IsClosed() const { return _closeDeadline && (_open.empty() || Time::Real() >= _closeDeadline); }

// In ascending order of id, without those who await approval or are leaving.
std::vector<ClientId> ServerSession::Clients() const {
    std::vector<ClientId> ids;
    for (auto& [id, client] : _clients) {
        if (Find(id)) ids.push_back(id);
    }
    return ids;
}

// The pointer is good until RemoveLeavers erases the client. Code that waits in between must keep
// the id and look it up again, as Admit does.
NetworkClient* ServerSession::Find(ClientId id) const {
    auto place = _clients.find(id);
    if (place == _clients.end()) return nullptr;
    NetworkClient* client = place->second.get();
    return client->isAdmitted && !client->isLeaving ? client : nullptr;
}

// Looks in _clients directly rather than through Find, so a client that isn't admitted yet can be
// dismissed too. An unknown id is ignored.
void ServerSession::Dismiss(ClientId id, const std::string& reason) {
    auto place = _clients.find(id);
    if (place != _clients.end()) Dismiss(*place->second, reason);
}

// Only marks the client: the caller may be in the middle of anything.
void ServerSession::Dismiss(NetworkClient& client, const std::string& reason) {
    // The first dismissal wins. It also keeps the client from entering _leavers twice, where the
    // second pointer would outlive the client.
    if (client.isLeaving) return;
    client.isLeaving = true;
    _leavers.push_back(&client);
    if (!reason.empty()) {
        client.whyItLeaves = reason;
        Begin(MessageKind::Goodbye).Write(reason);
        // Must come before Close, after which the stream drops messages. AfterQueue then sends the
        // Goodbye behind all that was gathered before it.
        client.stream.Add(Message());
    }
    client.stream.Close(Farewell::AfterQueue);
}

void ServerSession::RemoveLeavers() {
    // Event handlers and despawn hooks may dismiss more clients. Each round takes the whole list,
    // so they land in a fresh one and are handled in the next round.
    while (!_leavers.empty()) {
        for (NetworkClient* client : std::exchange(_leavers, {})) {
            // The observers hold plain pointers to the client, so they are cleared first; the
            // despawns below then send nothing to it.
            for (auto& [id, object] : _objects) std::erase(object->_observers, client);
            // A client that never got in raised no ClientConnected, so it raises no
            // ClientDisconnected either. Handlers run while its objects are still spawned, though
            // Find no longer returns it.
            if (client->isAdmitted) {
                _manager._disconnectReason = client->whyItLeaves;
                _manager.ClientDisconnected().RaiseGuarded("ClientDisconnected", client->id);
            }
            // Collected before anything is despawned, since that may change _objects under the
            // loop.
            std::vector<NetworkBehaviour*> owned;
            for (auto& [id, object] : _objects) {
                if (object->_owner == client->id) owned.push_back(object);
            }
            // Object ids count up, so this despawns in the order of spawning, whatever the order
            // of _objects.
            std::ranges::sort(owned, {}, &NetworkBehaviour::_id);
            for (NetworkBehaviour* object : owned) {
                // A hook run for an earlier object in this list may have despawned this one
                // already.
                if (object->_session) Despawn(*object, true);
            }
            // These are plain pointers as well, so they must go before the client that they point
            // to is freed.
            std::erase_if(_byConnection, [&](auto& entry) { return entry.second == client; });
            _clients.erase(client->id);
        }
    }
}

// Messages

void ServerSession::CheckFlood(size_t bytes) {
    // Counts in windows of ten seconds, so a short burst may exceed the rate as long as the
    // average doesn't. The division drops the remainder: with a limit of 50 messages per second,
    // the 499th in a window gives 49 and passes, the 500th gives 50 and throws.
    constexpr int seconds = 10;
    NetworkClient& client = *_sender;
    if (Time::UnscaledNow() >= client.windowEnds) {
        client.windowEnds = Time::UnscaledNow() + seconds;
        client.messagesInWindow = 0;
        client.bytesInWindow = 0;
    }
    client.bytesInWindow += bytes;
    if (++client.messagesInWindow / seconds >= _manager.mostMessagesPerSecond ||
        client.bytesInWindow / seconds >= _manager.mostBytesPerSecond) {
        throw NetworkOverflow("more than anybody needs to say in a second");
    }
}

void ServerSession::Handle(MessageKind kind, NetworkSerializer& message) {
    // One packet can carry several messages; after one that gets the sender dismissed, the rest
    // are ignored.
    if (_sender->isLeaving) return;
    // Comes before the kinds are told apart, so that a Hello or a refused message counts as well.
    CheckFlood(message.BytesLeft());
    if (kind == MessageKind::Hello) return OnHello(message);
    if (!_sender->isAdmitted) throw NetworkOverflow("The client has not been let in");
    switch (kind) {
        case MessageKind::TimeRequest: {
            double clientTime;
            message.Fields(clientTime);
            Begin(MessageKind::Time).Write(clientTime, ServerTime());
            return _sender->stream.Add(Message());
        }
        case MessageKind::Changes: {
            uint32_t id;
            message.Packed(id);
            // The object may have been hidden or changed owner while the message was in flight.
            NetworkBehaviour* object = Resolve(id);
            // Stale changes are skipped quietly; throwing here would disconnect a client that did
            // nothing wrong.
            if (object && object->_owner == _sender->id) ReadChanges(*object, message);
            return;
        }
        case MessageKind::Call: return OnCall(message);
        default: throw NetworkOverflow("Only a server sends this kind of message");
    }
}

void ServerSession::OnHello(NetworkSerializer& message) {
    if (_sender->saidHello) throw NetworkOverflow("The client says hello twice");
    // Set before the rest is read and before any approval, so the hello deadline in Receive no
    // longer applies while approval is pending.
    _sender->saidHello = true;
    uint64_t configHash;
    Bytes connectionData;
    message.Fields(configHash, connectionData);
    if (configHash != _configHash) {
        if (static LogLimit limit; limit.Allows()) {
            Log::Warning("Client {} is turned away: its network configuration differs", _sender->id);
        }
        return Dismiss(*_sender, "[Disconnect Event] The server's network configuration differs");
    }
    // Gets the id and not the pointer: approval may end long after this packet, when the client
    // may have been freed.
    Admit(_sender->id, std::move(connectionData)).Forget();
}

// The arguments are taken by value because the coroutine can outlive its caller's. Without
// connectionApproval it goes straight on to admission.
Task<> ServerSession::Admit(ClientId id, Bytes connectionData) {
    std::optional<std::string> refusal;
    if (_manager.config.connectionApproval) {
        try {
            refusal = co_await _manager.approve(id, std::move(connectionData));
        } catch (const std::exception& error) {
            Log::Exception(error, "Connection approval");
            // A failing approval counts as a refusal, so an error lets nobody in.
            refusal = "[Disconnect Event] The server could not decide";
        }
    }
    // The client, or the server, may be gone by now.
    auto place = _clients.find(id);
    if (place == _clients.end() || place->second->isLeaving || _closeDeadline) co_return;
    NetworkClient& client = *place->second;
    if (refusal) {
        // An empty refusal still dismisses the client, but without a Goodbye.
        Dismiss(client, *refusal);
        co_return;
    }
    // Must precede Spawn, which accepts an owner only if Find returns it.
    client.isAdmitted = true;
    client.stream.Trust();
    Begin(MessageKind::Welcome).Write(id, ServerTime());
    // Queued before the player is spawned, so the client learns its own id before any object
    // arrives.
    client.stream.Add(Message());
    if (const Template* source = _manager.config.playerTemplate) {
        Ref<NetworkBehaviour> player = source->Instantiate().Get<NetworkBehaviour>();
        // Set before Spawn, because Show compares against it to tell the client which object is
        // its player.
        client.player = &*player;
        Spawn(*player, id);
    }
    // Raised last, so that handlers find the player, if there is a template for one, already
    // spawned.
    _manager.ClientConnected().RaiseGuarded("ClientConnected", id);
}

void ServerSession::OnCall(NetworkSerializer& message) {
    uint32_t id, callId;
    message.Packed(id);
    message.Fields(callId);
    NetworkBehaviour* object = Resolve(id);
    if (!object) return;
    NetworkCall& call = FindCall(*object, callId, true);
    if (call._callers == Callers::Owner && object->_owner != _sender->id) {
        if (std::exchange(_sender->hasOverstepped, true)) return;  // a line for each would fill the disk
        Log::Error("Call {} of {} is dropped: client {} is not the owner", callId, ShortTypeName(typeid(*object)),
                   _sender->id);
        return;
    }
    // The caller's id is that of the connection; the message itself carries none.
    call.Receive(message, {_sender->id});
}

void ServerSession::Call(NetworkBehaviour& object, uint32_t call, CallTarget target, ClientId client,
                         const Bytes& arguments) {
    // The client argument counts only for CallTarget::Client. A target that doesn't observe the
    // object gets nothing, since the loop below runs over observers.
    if (target == CallTarget::Owner) client = object._owner;
    bool isForOne = target == CallTarget::Owner || target == CallTarget::Client;
    NetworkSerializer wire = Begin(MessageKind::Call);
    wire.Packed(object._id);
    wire.Write(call);
    wire.Raw(const_cast<uint8_t*>(arguments.data()), arguments.size());
    for (NetworkClient* observer : object._observers) {
        if (isForOne && observer->id != client) continue;
        if (target == CallTarget::AllButOwner && observer->id == object._owner) continue;
        observer->stream.Add(Message());
    }
}

void ServerSession::SendChanges(NetworkBehaviour& object) {
    // Two passes, as the owner must not get its own writes back. If clients 3 and 5 observe an
    // object of client 3, server-written changes go to both and owner-written ones only to 5.
    for (WrittenBy writer : {WrittenBy::Server, WrittenBy::Owner}) {
        if (!GatherChanges(object, writer)) continue;
        for (NetworkClient* observer : object._observers) {
            if (writer == WrittenBy::Owner && observer->id == object._owner) continue;
            observer->stream.Add(Message());
        }
    }
}

// Objects

NetworkBehaviour* ServerSession::Resolve(uint32_t id) const {
    // While a packet is being read, an object that the sender doesn't observe counts as missing.
    // At other times this is the plain lookup.
    NetworkBehaviour* object = NetworkSession::Resolve(id);
    if (!object || !_sender) return object;
    return std::ranges::find(object->_observers, _sender) == object->_observers.end() ? nullptr : object;
}

// A fault is logged and leaves the object as it was. The Spawn message isn't written here but by
// Show, once for each client that is to see the object.
void ServerSession::Spawn(NetworkBehaviour& object, ClientId owner) {
    std::string_view fault;
    if (object._session) {
        fault = "it is spawned already";
    } else if (object.IsBeingDestroyed() || (owner != ServerClientId && !Find(owner))) {
        fault = "it, or its owner, has gone";
    } else if (!_manager.config.Find(NetworkConfig::IdOf(object.Object().Source()))) {
        fault = "it was not made from a template that the clients know";
    }
    if (!fault.empty()) return Log::Error("{} can't be spawned: {}", ShortTypeName(typeid(object)), fault);
    Enter(object, ++_lastObject, owner);
    RunSpawnHook(object);
}

void ServerSession::Despawn(NetworkBehaviour& object, bool destroy) {
    if (object._isEnding) return;
    // The hook runs while the observers are still in place, so what it sends reaches them ahead of
    // the Despawn message. The message is begun afterwards, as the hook may compose others.
    RunDespawnHook(object);
    NetworkSerializer wire = Begin(MessageKind::Despawn);
    wire.Packed(object._id);
    for (NetworkClient* observer : object._observers) observer->stream.Add(Message());
    Leave(object);
    // Not wanted when OnObjectDestroyed calls, since the object is being destroyed already.
    if (destroy) object.Object().Destroy();
}

void ServerSession::ChangeOwner(NetworkBehaviour& object, ClientId owner) {
    NetworkSerializer wire = Begin(MessageKind::Owner);
    wire.Packed(object._id);
    wire.Packed(owner);
    for (NetworkClient* observer : object._observers) observer->stream.Add(Message());
    // From here on Handle drops changes from the former owner that were still on their way.
    object._owner = owner;
}

bool ServerSession::IsVisibleTo(const NetworkBehaviour& object, ClientId client) const {
    return std::ranges::find(object._observers, client, &NetworkClient::id) != object._observers.end();
}

// Does nothing for a client that isn't admitted or is leaving, for an object that is ending, or
// when the client sees it already; a second Spawn message would otherwise go out.
void ServerSession::Show(NetworkBehaviour& object, ClientId id) {
    NetworkClient* client = Find(id);
    if (!client || object._isEnding || IsVisibleTo(object, id)) return;
    NetworkSerializer wire = Begin(MessageKind::Spawn);
    wire.Packed(object._id);
    wire.Write(NetworkConfig::IdOf(object.Object().Source()));
    wire.Packed(object._owner);
    wire.Write(client->player == &object);
    // The newcomer has no earlier state, so every field is written in full and in the order of
    // _fields.
    for (const NetworkField* field : object._fields) field->WriteAll(wire);
    client->stream.Add(Message());
    // Only now do changes and calls reach the client, so they follow the Spawn message in its
    // ordered stream.
    object._observers.push_back(client);
}

// The client is told of a despawn, while the object lives on here and can be shown again.
void ServerSession::Hide(NetworkBehaviour& object, ClientId id) {
    if (!IsVisibleTo(object, id)) return;
    NetworkSerializer wire = Begin(MessageKind::Despawn);
    wire.Packed(object._id);
    auto place = std::ranges::find(object._observers, id, &NetworkClient::id);
    (*place)->stream.Add(Message());
    object._observers.erase(place);
}

}  // namespace engine
