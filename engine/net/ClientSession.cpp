/*
 * Runs the client's end of a connection. Receive turns transport events into state: a new
 * connection sends the hello, the server's welcome brings the client id, and later messages
 * create, change, call and destroy local copies. Send passes on this client's changes and queued
 * messages. One deadline bounds the wait after the server's goodbye, another the wait after a
 * local Close.
 */
#include "engine/net/ClientSession.h"

#include "engine/text/EnumNames.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr double timeRequestSeconds = 2;

}  // namespace

// Connection

void ClientSession::Receive() {
    for (TransportEvent& event : _transport.TakeEvents()) {
        if (_isClosed) return;
        switch (event.kind) {
            case TransportEvent::Connected: SayHello(event.connection); break;
            case TransportEvent::Disconnected: OnConnectionLost(event.cause); break;
            case TransportEvent::Failed:
                _manager.TransportFailed().RaiseGuarded("TransportFailed");
                OnConnectionLost(DisconnectEvent::Disconnected);
                break;
            case TransportEvent::Received:
                // After a local Close, packets from the server are dropped, but a disconnect is
                // still handled.
                if (_closeDeadline) break;
                try {
                    ReadPacket(event.packet);
                } catch (const std::exception& error) {
                    Log::Error("The server sent what can't be read: {}", error.what());
                    _server->Close(Farewell::AtOnce);
                    OnConnectionLost(DisconnectEvent::ProtocolError);
                }
                break;
        }
    }
    // The server's last packet, which closes the connection, is lost if this process was halted for long.
    if (_goodbyeDeadline && Time::Real() >= *_goodbyeDeadline) OnConnectionLost(DisconnectEvent::ClosedByRemote);
    // The id arrives with the welcome, so no request goes out before it. _nextTimeRequest starts
    // at 0, which makes the first one due at once.
    if (IsConnected() && Time::Real() >= _nextTimeRequest) RequestTime();
}

void ClientSession::Send() {
    // Changes wait for a tick, while calls and time requests already queued are flushed on each
    // Send.
    if (IsTickDue()) SendChanges();
    if (_server) _server->Flush();
    _transport.Flush();
}

void ClientSession::Close(bool flush) {
    _transport.lastDisconnect = DisconnectEvent::TransportShutdown;
    if (!_server) {
        _isClosed = true;
        return;
    }
    SendChanges();
    // Without flush the deadline is the present moment, so IsClosed is true the next time it is
    // asked.
    _closeDeadline = Time::Real() + (flush ? flushSeconds : 0);
    _server->Close(flush ? Farewell::AfterQueue : Farewell::AtOnce);
    _transport.Flush();
}

bool ClientSession::IsClosed() const { return _isClosed || (_closeDeadline && Time::Real() >= *_closeDeadline); }

void ClientSession::OnConnectionLost(DisconnectEvent cause) {
    if (_isClosed) return;
    _isClosed = true;
    // After a local Close the recorded cause stays TransportShutdown and ClientDisconnected is not
    // raised.
    if (_closeDeadline) return;
    _transport.lastDisconnect = cause;
    _manager._disconnectReason = _goodbye.empty() ? "[Disconnect Event] " + EnumName(cause) : _goodbye;
    _manager.ClientDisconnected().RaiseGuarded("ClientDisconnected", _id);
}

void ClientSession::SayHello(ConnectionId connection) {
    _server.emplace(_transport, connection);
    // Kept here because the welcome carries only the id and the server's time, while a Time
    // message brings its own sentAt.
    _helloAt = Time::Real();
    Begin(MessageKind::Hello).Write(_manager.config.Hash(), _manager.connectionData);
    _server->Add(Message());
}

// Messages

void ClientSession::Handle(MessageKind kind, NetworkSerializer& message) {
    if (_closeDeadline || _isClosed) return;
    switch (kind) {
        case MessageKind::Welcome: {
            double serverTime;
            message.Fields(_id, serverTime);
            OnTime(_helloAt, serverTime);
            return _manager.ClientConnected().RaiseGuarded("ClientConnected", _id);
        }
        case MessageKind::Goodbye: {
            // The session goes on until the connection is closed; if no such event comes, Receive
            // ends it at this deadline.
            _goodbyeDeadline = Time::Real() + flushSeconds;
            return message.Fields(_goodbye);
        }
        case MessageKind::Time: {
            double sentAt, serverTime;
            message.Fields(sentAt, serverTime);
            return OnTime(sentAt, serverTime);
        }
        case MessageKind::Spawn: return OnSpawn(message);
        default: break;
    }

    uint32_t id;
    message.Packed(id);
    NetworkBehaviour* object = Resolve(id);
    if (!object) return;  // it could not be made, or was destroyed here
    switch (kind) {
        case MessageKind::Despawn:
            if (!object->_isEnding) RunDespawnHook(*object);
            Leave(*object);
            return object->Object().Destroy();
        case MessageKind::Owner: return message.Packed(object->_owner);
        case MessageKind::Changes: return ReadChanges(*object, message);
        case MessageKind::Call: {
            uint32_t call;
            message.Fields(call);
            return FindCall(*object, call, false).Receive(message, {ServerClientId});
        }
        default: throw NetworkOverflow("Only a client sends this kind of message");
    }
}

void ClientSession::Call(NetworkBehaviour& object, uint32_t call, CallTarget, ClientId, const Bytes& arguments) {
    // Target and client are ignored, as a client's calls go to the server. The object's id comes
    // first, then the call's, as in the messages Handle reads.
    NetworkSerializer wire = Begin(MessageKind::Call);
    wire.Packed(object._id);
    wire.Write(call);
    wire.Raw(const_cast<uint8_t*>(arguments.data()), arguments.size());
    _server->Add(Message());
}

void ClientSession::SendChanges(NetworkBehaviour& object) {
    if (GatherChanges(object, WrittenBy::Owner)) _server->Add(Message());
}

// Time

void ClientSession::RequestTime() {
    _nextTimeRequest = Time::Real() + timeRequestSeconds;
    Begin(MessageKind::TimeRequest).Write(Time::Real());
    _server->Add(Message());
}

// The server read its clock some time between the request and the response, which bounds the offset on both sides.
void ClientSession::OnTime(double sentAt, double serverTime) {
    // Sent at 10.0, answered with 50.1 and received at 10.2, the offset lies in 39.9..40.1. A
    // known offset of 40.05 stays, 40.3 becomes 40.1, and a first sample takes 39.9. The max keeps
    // the bounds in order, which clamp requires, even if sentAt is later than now.
    double now = Time::Real();
    double least = serverTime - now;
    double most = least + std::max(0.0, now - sentAt);
    _timeOffset = std::clamp(_timeOffset.value_or(least), least, most);
}

double ClientSession::ServerTime() const {
    // The maximum keeps the time from running backwards when the offset is lowered. Before the
    // first sample the result is 0.
    if (_timeOffset) _latestTime = std::max(_latestTime, Time::Real() + *_timeOffset);
    return _latestTime;
}

// Objects

void ClientSession::OnSpawn(NetworkSerializer& message) {
    uint32_t id, sourceId;
    ClientId owner;
    bool isPlayer;
    message.Packed(id);
    message.Fields(sourceId);
    message.Packed(owner);
    message.Fields(isPlayer);
    const Template* source = _manager.config.Find(sourceId);
    // The field values stay unread, and Handle skips later messages whose id resolves to no
    // object.
    if (!source) {
        Log::Error("The server spawned an object of the unknown template {:08x}", sourceId);
        return;
    }
    NetworkBehaviour* object = nullptr;
    source->Instantiate(nullptr, [&](SceneObject& root) {
        try {
            root.KeepAcrossScenes();  // only the server ends a copy's life
            object = &*root.Get<NetworkBehaviour>();
            // Reads in the order of _fields, which must match the server's. If a read throws, the
            // half-filled copy is destroyed before it is entered under its id.
            for (NetworkField* field : object->_fields) field->ReadAll(message);
        } catch (...) {
            root.Destroy();
            throw;
        }
    });
    Enter(*object, id, owner);
    // Set before the hook, so that OnSpawn can already find the player.
    if (isPlayer) _player = object;
    RunSpawnHook(*object);
}

void ClientSession::OnObjectDestroyed(NetworkBehaviour& object) {
    // A copy that is already ending must not run its despawn hook a second time.
    if (object._isEnding) return;
    RunDespawnHook(object);
    Leave(object);
}

}  // namespace engine
