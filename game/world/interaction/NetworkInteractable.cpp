/*
 * Relays the use of an object between clients by its index. Each started and enabled object with
 * an index of zero or more enters the manager's map; a trigger sends that index through the room
 * as an RPC, and the room's events come back to InvokeVoid or InvokeInt, which look the index up
 * and raise the event of the object found. The manager must first bind to its room, and it then
 * works only for the room variant it saw at that moment.
 */
#include "game/world/interaction/NetworkInteractable.h"

#include "engine/Engine.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/scenes/MonoRoom.h"

using namespace engine;

static constexpr auto& Registered = InstanceSlot<NetworkInteractableManager>;

Ref<NetworkInteractableManager> NetworkInteractableManager::Instance() { return Registered(); }

void NetworkInteractableManager::OnCreate() {
    // A second live manager leaves the first in place, while one that is already being destroyed
    // gives way to its successor.
    if (Registered() && !Registered()->IsBeingDestroyed()) {
        Log::Error("NetworkInteractableManager singleton duplicate on {}", Object().name);
    } else {
        Registered() = *this;
    }
}

Task<> NetworkInteractableManager::Bind() {
    if (!_room) {
        const Ref<MonoRoom> scene = Object().Get<MonoRoom>();
        co_await WaitUntil([scene] { return bool(scene->networkRoom()); }, LifetimeToken());
        _room = scene->networkRoom();
    }
    // Remembered for IsCurrent: bound at variant 1, the manager neither sends nor delivers once
    // the room's value is 2.
    _variant = _room->roomVariantIndex.Value();
    _room->OnTriggerInteractableVoid.Subscribe(*this, [this](int32_t index) { InvokeVoid(index); });
    _room->OnTriggerInteractableInt.Subscribe(*this, [this](int32_t index, int32_t value) { InvokeInt(index, value); });
}

bool NetworkInteractableManager::RegisterInteractable(NetworkInteractableObject& object, int32_t index) {
    // try_emplace keeps an existing entry and returns it, so one comparison covers a free index,
    // the same object registering again (both true) and an index held by another object (false).
    const auto& registered = _networkInteractableObjects.try_emplace(index, object).first->second;
    if (registered.Get() == &object) return true;
    Log::Error("NetworkInteractableManager duplicate index {} for {}", index, object.Object().name);
    return false;
}

void NetworkInteractableManager::UnregisterInteractable(NetworkInteractableObject& object, int32_t index) {
    const auto found = _networkInteractableObjects.find(index);
    // Only the holder may free an index. Otherwise disabling a refused duplicate would throw out
    // the object that registered first.
    if (found == _networkInteractableObjects.end() || found->second.Get() != &object) return;
    _networkInteractableObjects.erase(found);
}

bool NetworkInteractableManager::IsCurrent() const { return _room && _room->roomVariantIndex.Value() == _variant; }

bool NetworkInteractableManager::CanSend() const {
    return IsCurrent() && _room->IsSpawned() && _room->IsClientSceneReady();
}

void NetworkInteractableManager::TriggerVoid(int32_t index) {
    if (CanSend()) _room->TriggerInteractableVoidRpc(index);
}

void NetworkInteractableManager::TriggerInt(int32_t index, int32_t value) {
    if (CanSend()) _room->TriggerInteractableIntRpc(index, value);
}

Ref<NetworkInteractableObject> NetworkInteractableManager::Receiver(int32_t index) const {
    const auto found = _networkInteractableObjects.find(index);
    if (!IsCurrent() || found == _networkInteractableObjects.end()) return nullptr;
    return found->second && found->second->IsActiveAndEnabled() ? found->second : nullptr;
}

void NetworkInteractableManager::InvokeVoid(int32_t index) {
    if (auto object = Receiver(index)) object->InvokeVoidAction();
}

void NetworkInteractableManager::InvokeInt(int32_t index, int32_t value) {
    if (auto object = Receiver(index)) object->InvokeIntAction(value);
}

void NetworkInteractableObject::OnStart() {
    _hasStarted = true;
    Register();
}

void NetworkInteractableObject::Register() {
    // OnEnable calls this too, but before OnStart it has no effect, so the first registration
    // comes from OnStart.
    if (!_hasStarted) return;
    if (!_manager) _manager = NetworkInteractableManager::Instance();
    if (_manager && _index >= 0 && IsActiveAndEnabled()) _manager->RegisterInteractable(*this, _index);
}

void NetworkInteractableObject::Unregister() {
    if (_manager) _manager->UnregisterInteractable(*this, _index);
}

void NetworkInteractableObject::SetIndex(int32_t index) {
    // Without a manager even an unchanged index goes on, to look for the manager again.
    if (index == _index && _manager) return;
    // Has to come before _index changes, because the entry is erased under the old number: going
    // from 3 to 7 frees 3, then takes 7.
    Unregister();
    _manager = NetworkInteractableManager::Instance();
    _index = index;
    Register();
}

void NetworkInteractableObject::TriggerVoidAction() {
    if (_invokeActionsIfOwner) InvokeVoidAction();
    if (_manager) _manager->TriggerVoid(_index);
}

void NetworkInteractableObject::TriggerIntAction(int32_t value) {
    if (_invokeActionsIfOwner) InvokeIntAction(value);
    if (_manager) _manager->TriggerInt(_index, value);
}
