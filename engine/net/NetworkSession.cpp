/*
 * Keeps the spawned objects by id and carries field changes in and out. A changed object waits
 * once in _changed until SendChanges hands it to the derived session, for which GatherChanges
 * builds the message. Incoming packets are split into messages for Handle, and ReadChanges passes
 * each change to its field. Enter ties an object to the session, and Leave undoes that along with
 * everything still queued.
 */
#include "engine/net/NetworkSession.h"

#include <algorithm>

namespace engine {

NetworkBehaviour* NetworkSession::Resolve(uint32_t id) const {
    auto place = _objects.find(id);
    return place == _objects.end() ? nullptr : place->second;
}

// Writing

void NetworkSession::MarkChanged(NetworkBehaviour& object) {
    if (object._hasChanges) return;
    object._hasChanges = true;
    _changed.push_back(&object);
}

NetworkSerializer NetworkSession::Begin(MessageKind kind) {
    // Has to precede the next line, because GatherChanges builds its messages in the same buffer.
    // For that reason a message must also be used before the next Begin.
    SendChanges();
    _message.assign(1, uint8_t(kind));
    return NetworkSerializer::Writing(_message);
}

void NetworkSession::SendChanges() {
    for (NetworkBehaviour* object : _changed) {
        object->_hasChanges = false;
        SendChanges(*object);
    }
    _changed.clear();
}

bool NetworkSession::GatherChanges(NetworkBehaviour& object, WrittenBy writer) {
    bool hasAny = false;
    auto wire = NetworkSerializer::Writing(_message);
    for (uint32_t index = 0; index < object._fields.size(); ++index) {
        NetworkField& field = *object._fields[index];
        // Changes of the other writer stay marked and are not lost.
        if (!field._hasChanges || field._writer != writer) continue;
        if (!hasAny) {
            // Started only at the first match, so without changes the buffer keeps its content.
            // The serializer points to the buffer object, which the assignment leaves in place.
            _message.assign(1, uint8_t(MessageKind::Changes));
            wire.Packed(object._id);
            hasAny = true;
        }
        // A field is known on the wire by its position, so both sides must register their fields
        // in the same order.
        wire.Packed(index);
        field.WriteChanges(wire);
        field._hasChanges = false;
    }
    return hasAny;
}

bool NetworkSession::IsTickDue() {
    // A rate of 0 counts as 1, which avoids dividing by zero.
    double period = 1.0 / std::max(1u, _manager.config.tickRate);
    double now = Time::UnscaledNow();
    // Frames running at the tick rate may come slightly early.
    if (now < _nextTick - period / 4) return false;
    // Counts from the planned time, so early or late frames don't shift the rate. At 20 ticks a
    // second, a tick planned for 1.00 and run at 1.02 puts the next at 1.05. After a stall until
    // 3.00 the next is due at 3.00, so one tick is made up, not all.
    _nextTick = std::max(_nextTick, now - period) + period;
    return true;
}

// Reading

void NetworkSession::ReadPacket(const Bytes& packet) {
    auto wire = NetworkSerializer::Reading(packet, this);
    while (wire.BytesLeft()) {
        size_t length;
        wire.Packed(length);
        // Confines the handler to this message's bytes; it can't read into the next one.
        NetworkSerializer message = wire.Take(length);
        MessageKind kind;
        message.Fields(kind);
        Handle(kind, message);
    }
}

void NetworkSession::ReadChanges(NetworkBehaviour& object, NetworkSerializer& message) {
    while (message.BytesLeft()) {
        uint32_t index;
        message.Packed(index);
        // A change doesn't state its length, so one for an unknown field can't be skipped.
        if (index >= object._fields.size()) throw NetworkOverflow("There is no such field");
        NetworkField& field = *object._fields[index];
        if (AsServer() && field._writer != WrittenBy::Owner) {
            throw NetworkOverflow(std::string(field.Name()) + " is written by the server only");
        }
        field.ReadChanges(message);
    }
}

NetworkCall& NetworkSession::FindCall(NetworkBehaviour& object, uint32_t id, bool isForServer) const {
    for (NetworkCall* call : object._calls) {
        // Both must match: the same id may exist once in each direction.
        if (call->_id == id && call->_isForServer == isForServer) return *call;
    }
    throw NetworkOverflow(fmt::format("{} has no call {}", ShortTypeName(typeid(object)), id));
}

// Objects

void NetworkSession::Enter(NetworkBehaviour& object, uint32_t id, ClientId owner) {
    _objects[id] = &object;
    object._session = this;
    object._id = id;
    object._owner = owner;
    object._isEnding = false;
    // Leave ends this registration, so it matters only while the object belongs to the session.
    object._endOfLife = object.LifetimeToken().Register([this, &object] { OnObjectDestroyed(object); });
}

void NetworkSession::Leave(NetworkBehaviour& object) {
    _objects.erase(object._id);
    // The queue holds plain pointers, and one left behind would outlive its object.
    if (object._hasChanges) std::erase(_changed, &object);
    object._hasChanges = false;
    for (NetworkField* field : object._fields) {
        // Otherwise leftovers would go out if the object were spawned again.
        field->ForgetChanges();
        field->_hasChanges = false;
    }
    object._observers.clear();
    object._endOfLife.End();
    object._session = nullptr;
}

void NetworkSession::RunSpawnHook(NetworkBehaviour& object) {
    try {
        object.OnSpawn();
    } catch (const std::exception& error) {
        Log::Exception(error, ShortTypeName(typeid(object)));
    }
}

void NetworkSession::RunDespawnHook(NetworkBehaviour& object) {
    // Set before the hook, so that DespawnAll doesn't run it a second time.
    object._isEnding = true;
    try {
        object.OnDespawn();
    } catch (const std::exception& error) {
        Log::Exception(error, ShortTypeName(typeid(object)));
    }
}

void NetworkSession::DespawnAll() {
    while (!_objects.empty()) {
        // Searched afresh each round, lowest id first, because a hook or a destruction may remove
        // other objects as well.
        auto oldest = std::ranges::min_element(_objects, {}, [](auto& entry) { return entry.first; });
        NetworkBehaviour& object = *oldest->second;
        if (!object._isEnding) RunDespawnHook(object);
        // Comes before Destroy, so that the object is already out of the map and its destruction
        // isn't reported as an unexpected one.
        Leave(object);
        object.Object().Destroy();
    }
}

}  // namespace engine
