#include "game/match/objects/RoomObjectServer.h"

#include "engine/text/Unicode.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/rooms/NetworkRoom.h"

#include <ranges>

using namespace engine;
using Rules = RoomWeaponObjectRules;
using enum NetworkRoom::CallKind;

namespace {

// Interactable indices travel as floats, which hold every multiple of the step up to the last.
constexpr int32_t interactableStep = 128;
constexpr int32_t lastInteractableIndex = 1'999'999'800;
/// A projectile whose owner sends no snapshot for this long is taken to be gone.
constexpr double silenceTimeout = 30;
/// Of one throw, which needs up to four. An owner could hold it before somebody's eyes otherwise.
constexpr int32_t mostToldBounces = 8;

/// A bottle has the flames that the balance gives it.
bool HasTooManyFlames(WeaponKey weapon, size_t flames) {
    const WeaponLimits* limits = WeaponLimits::Of(weapon);
    return weapon == WeaponKey::Molotov && !(limits && flames <= size_t(limits->flames));
}

/// Whether the call is about the present state of the room, and in time.
bool Admits(NetworkRoom& room, Sender sender, NetworkRoom::CallKind kind, int32_t variant, uint32_t epoch) {
    return room.IsCurrent(variant, epoch) && room.AllowWeaponRpc(sender.client, kind);
}

}  // namespace

auto RoomObjectServer::ObjectsOf(ClientId owner) {
    const auto first = [this](ClientId client) { return _weaponObjects.lower_bound({client, 0, WeaponKey::None, 0}); };
    return std::ranges::subrange(first(owner), first(owner + 1)) | std::views::values;
}

double RoomObjectServer::Now() const { return _room.Manager()->ServerTime(); }

void RoomObjectServer::RegisterProfile(Sender sender, RoomWeaponProfile profile, int32_t variant) {
    profile.owner = sender.client;
    if (!Admits(_room, sender, Profile, variant, profile.epoch)) return;
    if (!Rules::Profile(profile) || !HasRoomFor(profile)) {
        return void(_room.Refuse(sender.client, ShooterRules::Call::Profile, profile.weapon));
    }
    // Such a pad tosses the others as high as its balance says, so that is not for its owner to say.
    if (const WeaponLimits* limits = WeaponLimits::Of(profile.weapon)) profile.config = limits->balance;
    if (_weaponProfiles.try_emplace(profile.GetKey(), profile).second) {
        _room.ReceiveWeaponProfileClientRpc(profile, variant);
    }
}

/// Equal texts count each time, since each is stored and replayed.
bool RoomObjectServer::HasRoomFor(const RoomWeaponProfile& profile) const {
    size_t count = 0, length = Utf16Length(profile.config);
    for (const auto& [key, stored] : _weaponProfiles) {
        if (stored.owner != profile.owner) continue;
        ++count;
        length += Utf16Length(stored.config);
    }
    return count < Rules::MaxProfiles && length <= Rules::MaxOwnerConfigLength;
}

void RoomObjectServer::RegisterObject(Sender sender, uint32_t profileId, uint32_t index, int32_t attackId,
                                      Vectors creation, Color color, int32_t variant, uint32_t epoch, uint32_t group) {
    if (group == 0 || !Admits(_room, sender, Object, variant, epoch)) return;
    const auto profile = _weaponProfiles.find({sender.client, profileId});
    if (profile == _weaponProfiles.end()) return;
    const WeaponKey weapon = profile->second.weapon;
    if (!Rules::Creation(weapon, index, creation, color)) {
        return void(_room.Refuse(sender.client, ShooterRules::Call::Object, weapon));
    }

    auto owned = ObjectsOf(sender.client);
    if (index != 0 && std::ranges::count(owned, index, &State::projectileIndex) > 0) return;
    if (size_t(std::ranges::distance(owned)) >= Rules::MaxObjectsPerOwner) return;
    if (_weaponObjects.size() >= Rules::MaxRoomObjects || !_room.MayAttack(sender.client, weapon)) return;

    MakeRoomFor(sender.client, weapon);
    const bool isPad = weapon == WeaponKey::JumpPadPlacer, isPortal = weapon == WeaponKey::PortalGun;
    State state{.owner = sender.client,
                .index = isPad ? 0 : index,
                .profileId = profileId,
                .epoch = epoch,
                .group = group,
                .projectileIndex = index,
                .opened = isPad,
                .color = color,
                .weapon = weapon,
                .slot = isPortal ? int32_t(creation[3].x) : 0,
                .attackId = attackId,
                .variant = variant,
                .creation = std::move(creation),
                .snapshotTime = Now()};
    if ((isPad || isPortal) && !NumberInteractable(state)) return;
    state.revision = ++_weaponRevision;
    _weaponObjects[state.GetKey()] = state;
    _room.ReceiveWeaponObjectClientRpc(state, false);
}

/// An owner says how long each lasts, and could fill the map with smoke for whoever comes later.
void RoomObjectServer::MakeRoomFor(ClientId owner, WeaponKey weapon) {
    // Off the maps, on the range and in the waiting room, there is no end of ammunition: whoever throws one smoke
    // grenade after the other has almost as many clouds at once.
    constexpr int32_t leastOffTheMaps = 16;
    int32_t most = WeaponLimits::Of(weapon)->pending;
    if (_room.roomVariantIndex.Value() == 0) most = std::max(most, leastOffTheMaps);
    const auto isSame = [&](const State& state) { return state.weapon == weapon; };
    auto owned = ObjectsOf(owner);
    if (std::ranges::count_if(owned, isSame) < most) return;
    Remove(std::ranges::find_if(owned, isSame).base());
}

/// Replaces the index that the owner chose by one that is unique in the room. False when none is left.
bool RoomObjectServer::NumberInteractable(State& state) {
    const Binding binding{state.owner, state.group, state.weapon};
    if (!_roomInteractableIndices.contains(binding)) {
        if (_nextRoomInteractableIndex > lastInteractableIndex) return false;
        _roomInteractableIndices[binding] = _nextRoomInteractableIndex;
        _room.ConfirmRoomInteractableIndexClientRpc.To(state.owner, state.group, state.weapon,
                                                       _nextRoomInteractableIndex, state.epoch);
        _nextRoomInteractableIndex += interactableStep;
    }
    Vector3& indices = state.creation[3];
    (state.weapon == WeaponKey::PortalGun ? indices.y : indices.x) = float(_roomInteractableIndices[binding]);
    return true;
}

void RoomObjectServer::UpdateObject(Sender sender, uint32_t index, State snapshot, int32_t variant, uint32_t epoch) {
    if (index == 0 || !Admits(_room, sender, Snapshot, variant, epoch)) return;
    if (!Rules::Snapshot(snapshot) || HasTooManyFlames(snapshot.weapon, snapshot.extra.size() / 4)) {
        return void(_room.Refuse(sender.client, ShooterRules::Call::Snapshot, snapshot.weapon));
    }
    const auto found = _weaponObjects.find({sender.client, index, snapshot.weapon, 0});
    if (found == _weaponObjects.end() || found->second.eventVersion != snapshot.eventVersion) return;

    State& state = found->second;
    // What flies turns only once it has touched something. For the others, that may be a body that stands elsewhere.
    const bool hasBounced = state.eventVersion == 0 && snapshot.moving && !Same(snapshot.angularVelocity, Zero) &&
                            Length(ProjectOnPlane(snapshot.velocity - state.velocity, Up)) > 1;
    // The object's identity and events stay as the server has them.
    state.revision = ++_weaponRevision;
    state.opened = snapshot.opened;
    state.position = snapshot.position;
    state.rotation = glm::normalize(snapshot.rotation);
    state.velocity = snapshot.velocity;
    state.angularVelocity = snapshot.angularVelocity;
    state.moving = snapshot.moving;
    state.hasSnapshot = true;
    state.remainingLifetime = snapshot.remainingLifetime;
    state.snapshotTime = Now();
    state.extra = std::move(snapshot.extra);
    state.hasView = snapshot.hasView;
    state.modelVisible = snapshot.modelVisible;
    state.viewPosition = snapshot.viewPosition;
    state.viewRotation = snapshot.hasView ? glm::normalize(snapshot.viewRotation) : snapshot.viewRotation;
    if (hasBounced && ++state.toldBounces <= mostToldBounces) _room.ReceiveWeaponObjectClientRpc(state, false);
}

void RoomObjectServer::UpdateEvent(Sender sender, uint32_t index, Vectors data, uint32_t version, int32_t variant,
                                   uint32_t epoch) {
    if (!Admits(_room, sender, NetworkRoom::CallKind::Event, variant, epoch)) return;
    auto owned = ObjectsOf(sender.client);
    const auto found = std::ranges::find(owned, index, &State::projectileIndex);
    if (found == owned.end()) return;
    State& state = *found;
    // A portal's shot reports its end, which nobody needs to hear of.
    if (version <= state.eventVersion || state.weapon == WeaponKey::PortalGun) return;
    const WeaponLimits* limits = WeaponLimits::Of(state.weapon);
    const bool mayHappen = limits && version <= uint32_t(limits->events) && Rules::Event(state.weapon, data);
    if (!mayHappen || HasTooManyFlames(state.weapon, data.size() - 1)) {
        return void(_room.Refuse(sender.client, ShooterRules::Call::Event, state.weapon));
    }

    state.eventVersion = version;
    state.revision = ++_weaponRevision;
    state.event = std::move(data);
    state.eventTime = state.snapshotTime = Now();
    state.hasSnapshot = false;
    _room.ReceiveWeaponEventClientRpc(state);
}

void RoomObjectServer::ActivatePortal(Sender sender, uint32_t index, int32_t variant, uint32_t epoch) {
    if (!Admits(_room, sender, NetworkRoom::CallKind::Event, variant, epoch)) return;
    auto owned = ObjectsOf(sender.client);
    const auto shot = std::ranges::find_if(owned, [&](const State& state) {
        return state.weapon == WeaponKey::PortalGun && state.projectileIndex == index && !state.opened;
    });
    if (shot == owned.end()) return;

    State portal = std::move(_weaponObjects.extract(shot.base()).mapped());
    portal.index = 0;  // so it takes the place of the slot's earlier portal
    portal.opened = true;
    portal.revision = ++_weaponRevision;
    portal.eventTime = Now();
    _weaponObjects[portal.GetKey()] = portal;
    _room.ReceiveWeaponEventClientRpc(portal);
}

void RoomObjectServer::RemoveObject(Sender sender, uint32_t index, WeaponKey weapon, int32_t variant, uint32_t epoch,
                                    uint32_t group) {
    if (!Admits(_room, sender, Removal, variant, epoch)) return;
    for (int32_t slot : {0, 1}) {
        const auto found = _weaponObjects.find({sender.client, index, weapon, slot});
        if (found != _weaponObjects.end() && (group == 0 || found->second.group == group)) Remove(found);
    }
}

RoomObjectServer::Objects::iterator RoomObjectServer::Remove(Objects::iterator object) {
    object->second.revision = ++_weaponRevision;
    _room.RemoveWeaponObjectClientRpc(object->second);
    return _weaponObjects.erase(object);
}

void RoomObjectServer::Replay(Sender sender, int32_t variant, uint32_t epoch) {
    if (!Admits(_room, sender, NetworkRoom::CallKind::Replay, variant, epoch)) return;
    auto others = _weaponObjects | std::views::values | std::views::filter([&](const State& state) {
                      return state.owner != sender.client && !_room.WeaponObjectExpired(state);
                  });
    // Also the profiles that have no object now: their owners won't register them again for the next throw.
    for (const auto& [key, profile] : _weaponProfiles) {
        if (profile.owner != sender.client) _room.ReceiveWeaponProfileClientRpc.To(sender.client, profile, variant);
    }
    for (const State& state : others) _room.ReceiveWeaponObjectClientRpc.To(sender.client, state, true);
}

void RoomObjectServer::RemovePlayerWeaponObjects(ClientId owner) {
    std::erase_if(_weaponObjects, [&](const auto& object) { return object.first.owner == owner; });
    std::erase_if(_weaponProfiles, [&](const auto& profile) { return profile.first.first == owner; });
    std::erase_if(_roomInteractableIndices, [&](const auto& entry) { return std::get<0>(entry.first) == owner; });
    _room.RemoveOwnerWeaponObjectsClientRpc(owner, _room.roomVariantIndex.Value(), _room.WeaponObjectEpoch());
}

void RoomObjectServer::Update() {
    const double now = Now();
    if (now < _nextWeaponPrune) return;
    _nextWeaponPrune = now + 1;

    for (auto object = _weaponObjects.begin(); object != _weaponObjects.end();) {
        const State& state = object->second;
        const bool isAbandoned = !state.hasSnapshot && state.index != 0 && now - state.snapshotTime >= silenceTimeout;
        object = isAbandoned || _room.WeaponObjectExpired(state) ? Remove(object) : std::next(object);
    }
    std::erase_if(_roomInteractableIndices, [&](const auto& entry) {
        return std::ranges::none_of(ObjectsOf(std::get<0>(entry.first)), [&](const State& state) {
            return entry.first == Binding{state.owner, state.group, state.weapon};
        });
    });
}

void RoomObjectServer::Clear() {
    _weaponObjects.clear();
    _weaponProfiles.clear();
    _roomInteractableIndices.clear();
}
