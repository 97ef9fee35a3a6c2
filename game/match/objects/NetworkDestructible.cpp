/*
 * Carries the destruction of scene objects from one client to the others by index. An object
 * destroyed here reports its index to the room, the room's list announces it, and each manager
 * bound to that room destroys its own object with that index. Take empties an entry at its first
 * use, which ends the circle: an object destroyed because of the list finds its entry empty in
 * ObjectDestroyed and isn't reported again.
 */
#include "game/match/objects/NetworkDestructible.h"

#include "game/match/rooms/NetworkRoom.h"
#include "game/match/scenes/MonoRoom.h"

using namespace engine;

void NetworkDestructible::OnDestroy() {
    if (_manager) _manager->ObjectDestroyed(_index);
}

NetworkDestructible& NetworkDestructibleManager::Add(SceneObject& object) {
    auto& destructible = object.Add<NetworkDestructible>();
    destructible._manager = this;
    destructible._index = int32_t(_networkDestructibles.size());
    _networkDestructibles.push_back(destructible);
    return destructible;
}

Task<> NetworkDestructibleManager::Bind() {
    if (const Ref<MonoRoom> scene = Object().Get<MonoRoom>(); scene && !_room) {
        co_await WaitUntil([scene] { return bool(scene->networkRoom()); }, LifetimeToken());
        _room = scene->networkRoom();
    }
    if (!_room) _room = NetworkRoom::WeaponObjectRoom();
    if (!_room || !_room->IsSpawned()) co_return;

    _variant = _room->roomVariantIndex.Value();
    // Subscribed before the loop below goes through the indexes already listed. An index met twice
    // does no harm, as Take returns null the second time.
    _room->destructibleIndexes.Changed().Subscribe(*this, [this](const ListChange<int32_t>& change) {
        if (change.kind == ListChangeKind::Add && IsOfCurrentVariant()) DestroyObjectByIndex(change.value);
    });
    for (int32_t index : _room->destructibleIndexes) DestroyObjectByIndex(index);
}

bool NetworkDestructibleManager::IsOfCurrentVariant() const {
    return _room && _room->roomVariantIndex.Value() == _variant;
}

Ref<NetworkDestructible> NetworkDestructibleManager::Take(int32_t index) {
    if (index >= 0 && size_t(index) < _networkDestructibles.size()) {
        // The entry stays as null and isn't erased, so the indexes behind it keep their meaning.
        return std::exchange(_networkDestructibles[index], nullptr);
    }
    Log::Error("index >= _networkDestructibles.Count || index < 0 (index = {})", index);
    return nullptr;
}

void NetworkDestructibleManager::DestroyObjectByIndex(int32_t index) {
    if (const auto destructible = Take(index)) destructible->Object().Destroy();
}

void NetworkDestructibleManager::ObjectDestroyed(int32_t index) {
    // A scene that is being replaced isn't ready, so objects destroyed with it are not reported.
    if (Take(index) && IsOfCurrentVariant() && _room->IsSpawned() && _room->IsClientSceneReady()) {
        _room->AddIndexToDestructibleListServerRpc(index, _room->WeaponObjectEpoch());
    }
}
