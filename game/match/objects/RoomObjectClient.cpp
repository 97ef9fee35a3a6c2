#include "game/match/objects/RoomObjectClient.h"

#include "game/match/objects/RoomWeaponObjectFactory.h"
#include "game/match/rooms/NetworkRoom.h"

using namespace engine;

RoomObjectClient::RoomObjectClient(NetworkRoom& room) : _room(room) {}
RoomObjectClient::~RoomObjectClient() = default;

bool RoomObjectClient::IsLocal(uint64_t owner) const { return owner == _room.Manager()->LocalClientId(); }

/// Another player's object in this variant, and newer than what is known of it.
bool RoomObjectClient::IsNews(const State& state) const {
    if (IsLocal(state.owner) || !_room.IsCurrentVariant(state.variant, state.epoch)) return false;
    const auto isKnownIn = [&](const auto& objects) {
        const auto known = objects.find(state.GetKey());
        return known != objects.end() && known->second.revision >= state.revision;
    };
    return !isKnownIn(_pendingWeaponObjects) && !isKnownIn(_visibleWeaponObjects);
}

void RoomObjectClient::ReceiveProfile(RoomWeaponProfile profile, int32_t variant) {
    if (!_room.IsCurrentVariant(variant, profile.epoch) || IsLocal(profile.owner)) return;
    _weaponProfiles[profile.GetKey()] = profile;
}

void RoomObjectClient::ConfirmInteractableIndex(uint32_t group, WeaponKey weapon, int32_t index, uint32_t epoch) {
    if (epoch != _room.WeaponObjectEpoch()) return;
    NetworkRoom::OwnerRoomInteractableIndexChanged().Raise(group, weapon, index, epoch);
}

void RoomObjectClient::ReceiveObject(State state, bool replay) {
    state.isReplay = replay;
    if (IsNews(state)) _pendingWeaponObjects[state.GetKey()] = state;
}

void RoomObjectClient::ReceiveEvent(State state) {
    if (IsNews(state)) _pendingWeaponObjects[state.GetKey()] = state;
}

void RoomObjectClient::RemoveObject(State state) { _pendingWeaponObjects.erase(state.GetKey()); }

void RoomObjectClient::RemoveOwner(uint64_t owner, int32_t, uint32_t) {
    std::erase_if(_pendingWeaponObjects, [&](const auto& entry) { return entry.first.owner == owner; });
}

void RoomObjectClient::Update() {}

void RoomObjectClient::Clear() {
    _pendingWeaponObjects.clear();
    _weaponProfiles.clear();
}
