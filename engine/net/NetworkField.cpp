/*
 * Decides who may write a replicated value and whether a write must travel, and queues its object
 * with the session once until the changes are gathered.
 */
#include "engine/net/NetworkField.h"

#include "engine/net/NetworkSession.h"

namespace engine {

bool NetworkField::IsSent() const {
    return _object && _object->IsSpawned() &&
           (_object->IsServer() || (_writer == WrittenBy::Owner && _object->IsOwner()));
}

bool NetworkField::MayWrite() const {
    // Without a spawned object anyone may write; IsSent is false then, so nothing is queued.
    if (!_object || !_object->IsSpawned()) return true;
    if (_writer == WrittenBy::Server ? _object->IsServer() : _object->IsOwner()) return true;
    Log::Error("{}.{} is written by the {} only", ShortTypeName(typeid(*_object)), _name,
               _writer == WrittenBy::Server ? "server" : "owner");
    return false;
}

void NetworkField::MarkChanged() {
    if (_hasChanges || !IsSent()) return;
    _hasChanges = true;
    _object->_session->MarkChanged(*_object);
}

}  // namespace engine
