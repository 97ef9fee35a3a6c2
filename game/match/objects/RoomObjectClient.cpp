/*
 * Sends the local player's weapon objects to the server and shows those of other players. Incoming
 * states are mostly put in _pendingWeaponObjects; Update, once its checks pass, hands each to the
 * factory of its profile or starts loading that factory. What comes from the server is checked
 * against the room's epoch, so that messages from before a change are dropped. Clear empties the
 * maps and raises the generation.
 */
#include "game/match/objects/RoomObjectClient.h"

#include "game/match/objects/RoomWeaponObjectFactory.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

using namespace engine;
using WeaponSpace::Bullet;
using WeaponSpace::BulletBallistic;

namespace {

// In real seconds
constexpr double snapshotInterval = 0.1;
constexpr double idleFactoryLifetime = 30;
constexpr double retryDelay = 2;

constexpr int mostFailures = 3;

}  // namespace

RoomObjectClient::RoomObjectClient(NetworkRoom& room) : _room(room) {}
RoomObjectClient::~RoomObjectClient() = default;

bool RoomObjectClient::IsClientsRoom() const {
    return _room.IsClient() && NetworkRoom::WeaponObjectRoom().Get() == &_room;
}

bool RoomObjectClient::IsLocal(uint64_t owner) const { return owner == _room.Manager()->LocalClientId(); }

// The local player's objects

uint32_t RoomObjectClient::Publish(WeaponOwner& weapon, uint32_t index, int32_t attackId,
                                   std::vector<Vector3> creation) {
    // A result of 0 means that nothing was published; profile ids start at 1.
    if (!IsClientsRoom() || !_room.IsClientSceneReady()) return 0;
    if (weapon.Key() == WeaponKey::PortalGun && Same(creation.at(2), Zero)) return 0;

    const uint32_t epoch = _room.WeaponObjectEpoch();
    if (weapon.RoomObjectRoom().Get() != &_room || weapon.RoomObjectEpoch() != epoch) {
        weapon.BindRoomObjects(_room, epoch, ++_nextWeaponGroup);
    }
    // This may send the profile, so it comes before the call that sends an object referring to it.
    const uint32_t profileId = ProfileIdOf(weapon);

    BulletProjectileKeeper* keeper = BulletProjectileKeeper::Instance();
    const Ref<Bullet> bullet = keeper ? keeper->TryGetOwnerBullet(index) : nullptr;
    // For a ballistic bullet the caller's position and velocity give way to the bullet's present
    // ones. creation needs two entries here and three for a PortalGun, or at throws.
    if (const auto ballistic = bullet.As<BulletBallistic>()) {
        creation.at(0) = ballistic->Object().Position();
        creation.at(1) = ballistic->Velocity();
    }
    _room.RegisterWeaponObjectServerRpc(profileId, index, attackId, creation, bullet ? bullet->roomColor : Color::White,
                                        _room.roomVariantIndex.Value(), epoch, weapon.RoomObjectGroup());
    if (keeper) keeper->TrackRoomBullet(index, _room, epoch);
    return profileId;
}

/// Registers the profile at its first use.
uint32_t RoomObjectClient::ProfileIdOf(const WeaponOwner& weapon) {
    // A new key yields 0, which marks a profile not yet sent. The first record and skin get 1,
    // another skin of that record gets 2, and the first pair then returns 1 again without a call.
    // Records compare by pointer, so equal contents in two records make two profiles.
    uint32_t& id = _ownerWeaponProfiles[{weapon.SharedData(), weapon.RoomSkinKey()}];
    if (id != 0) return id;
    id = ++_nextWeaponProfile;
    _room.RegisterWeaponProfileServerRpc({.id = id,
                                          .epoch = _room.WeaponObjectEpoch(),
                                          .weapon = weapon.Key(),
                                          .skin = weapon.RoomSkinKey(),
                                          .config = WeaponBalanceConfig::Export(weapon.Key(), weapon.Data())},
                                         _room.roomVariantIndex.Value());
    return id;
}

void RoomObjectClient::ConfirmInteractableIndex(uint32_t group, WeaponKey weapon, int32_t index, uint32_t epoch) {
    if (epoch != _room.WeaponObjectEpoch()) return;
    NetworkRoom::OwnerRoomInteractableIndexChanged().Raise(group, weapon, index, epoch);
}

// Other players' objects, from the server

/// Another player's object in this variant, and newer than what is known of it.
bool RoomObjectClient::IsNews(const State& state) const {
    if (IsLocal(state.owner) || !_room.IsCurrent(state.variant, state.epoch)) return false;
    // An object can be in both maps, with an update pending while its older state is visible. With
    // 4 visible and 6 pending, revision 5 is refused because of the pending one, and 7 passes.
    const auto isKnownIn = [&](const auto& objects) {
        const auto known = objects.find(state.GetKey());
        return known != objects.end() && known->second.revision >= state.revision;
    };
    return !isKnownIn(_pendingWeaponObjects) && !isKnownIn(_visibleWeaponObjects);
}

void RoomObjectClient::ReceiveProfile(RoomWeaponProfile profile, int32_t variant) {
    if (!_room.IsCurrent(variant, profile.epoch) || IsLocal(profile.owner)) return;
    _weaponProfiles[profile.GetKey()] = profile;
}

void RoomObjectClient::ReceiveObject(State state, bool replay) {
    state.isReplay = replay;
    if (IsNews(state)) _pendingWeaponObjects[state.GetKey()] = state;
}

void RoomObjectClient::ReceiveEvent(State state) {
    if (!IsNews(state)) return;
    const BulletProjectileKeeper* keeper = BulletProjectileKeeper::Instance();
    if (state.weapon == WeaponKey::PortalGun) {
        Forget({state.owner, state.projectileIndex, state.weapon, state.slot});  // the shot that opened this portal
    } else if (const auto bullet = keeper ? keeper->TryGetRemoteBullet({state.owner, state.index}) : nullptr) {
        // The bullet already exists here, so it takes the event directly and no factory is needed.
        // Erasing the pending state keeps ShowPending from spawning it as well, and the visible
        // entry makes IsNews refuse a repeat.
        bullet->MarkRoomEvent(state.revision, state.eventVersion);
        bullet->ReceiveFromServer(state.event);
        _pendingWeaponObjects.erase(state.GetKey());
        _visibleWeaponObjects[state.GetKey()] = state;
        return;
    }
    _pendingWeaponObjects[state.GetKey()] = state;
}

void RoomObjectClient::RemoveObject(State state) {
    if (!_room.IsCurrent(state.variant, state.epoch)) return;
    if (!IsLocal(state.owner)) {
        // This includes a state still waiting for its factory, which would otherwise appear after
        // its removal.
        Forget(state.GetKey());
        if (auto* factory = FactoryOf(state)) factory->Remove(state);
    } else if (auto* keeper = BulletProjectileKeeper::Instance()) {
        keeper->ReleaseOwnerRoomBullet(state.index, _room, state.epoch);
    }
}

void RoomObjectClient::RemoveOwner(uint64_t owner, int32_t variant, uint32_t epoch) {
    if (!_room.IsCurrent(variant, epoch)) return;
    const auto isOwnersObject = [&](const auto& entry) { return entry.first.owner == owner; };
    const auto isOwnersProfile = [&](const auto& entry) { return entry.first.first == owner; };
    std::erase_if(_pendingWeaponObjects, isOwnersObject);
    std::erase_if(_visibleWeaponObjects, isOwnersObject);
    // A load in flight isn't stopped. When it ends it finds its profile gone and drops the
    // factory.
    std::erase_if(_weaponProfiles, isOwnersProfile);
    std::erase_if(_failedWeaponProfiles, isOwnersProfile);
    std::erase_if(_weaponFactories, isOwnersProfile);
}

void RoomObjectClient::Forget(const State::Key& key) {
    _pendingWeaponObjects.erase(key);
    _visibleWeaponObjects.erase(key);
}

void RoomObjectClient::Clear() {
    // The loading set is emptied below, so a profile can start loading again while its old load
    // still runs. Only a load started with the current number may store its result.
    ++_weaponObjectGeneration;
    if (IsClientsRoom()) {
        if (auto* keeper = BulletProjectileKeeper::Instance()) keeper->ClearRoomObjects();
        NetworkRoom::RoomWeaponObjectsCleared().RaiseGuarded("RoomWeaponObjectsCleared");
    }
    _weaponFactories.clear();
    _weaponProfiles.clear();
    // The id counters run on, so profiles registered after this get new ids.
    _ownerWeaponProfiles.clear();
    _loadingWeaponProfiles.clear();
    _failedWeaponProfiles.clear();
    _pendingWeaponObjects.clear();
    _visibleWeaponObjects.clear();
    _weaponObjectsRequested = false;
}

// Showing them

void RoomObjectClient::Update() {
    BulletProjectileKeeper* keeper = BulletProjectileKeeper::Instance();
    if (!keeper || !IsClientsRoom() || !_room.IsClientSceneReady() || !_room.Manager()->IsConnectedClient()) return;

    if (!std::exchange(_weaponObjectsRequested, true)) {
        _room.RequestWeaponObjectsServerRpc(_room.roomVariantIndex.Value(), _room.WeaponObjectEpoch());
    }
    const double now = Time::Real();
    // The next time is counted from now, so a slow frame causes no burst: due at 5.0 and reached
    // at 5.35, one snapshot goes out and the next is due at 5.45.
    if (now >= _nextWeaponSnapshot) {
        _nextWeaponSnapshot = now + snapshotInterval;
        keeper->SendRoomSnapshots(_room);
    }
    if (now >= _nextClientFactoryPrune) {
        _nextClientFactoryPrune = now + 1;
        // The profile itself stays in _weaponProfiles, so a later object can have its factory
        // loaded again.
        std::erase_if(_weaponFactories, [&](const auto& entry) {
            return !entry.second->HasLiveObjects() && now - entry.second->LastUsedTime() > idleFactoryLifetime;
        });
    }
    ShowPending();
}

void RoomObjectClient::ShowPending() {
    // Each branch advances the iterator itself, because erase and extract invalidate the one they
    // are given.
    for (auto entry = _pendingWeaponObjects.begin(); entry != _pendingWeaponObjects.end();) {
        if (_room.WeaponObjectExpired(entry->second)) {
            entry = _pendingWeaponObjects.erase(entry);
        } else if (auto* factory = FactoryOf(entry->second)) {
            // Taken out first: an object that fails is not tried again in every frame.
            Show(*factory, std::move(_pendingWeaponObjects.extract(entry++).mapped()));
        } else {
            // The state stays pending and is looked at again in the next frame.
            StartLoading(entry++->second.ProfileKey());
        }
    }
}

void RoomObjectClient::Show(RoomWeaponObjectFactory& factory, State state) {
    const auto shown = _visibleWeaponObjects.find(state.GetKey());
    // The object now belongs to another factory; unless the old one removes it, both would show
    // it.
    if (shown != _visibleWeaponObjects.end() && shown->second.profileId != state.profileId) {
        if (auto* previous = FactoryOf(shown->second)) previous->Remove(shown->second);
    }
    factory.Spawn(state);
    _visibleWeaponObjects[state.GetKey()] = state;
}

RoomWeaponObjectFactory* RoomObjectClient::FactoryOf(const State& state) const {
    const auto found = _weaponFactories.find(state.ProfileKey());
    return found == _weaponFactories.end() ? nullptr : found->second.get();
}

void RoomObjectClient::StartLoading(const ProfileKey& key) {
    const auto profile = _weaponProfiles.find(key);
    // A state can arrive before its profile; it then waits until the profile is here.
    if (profile == _weaponProfiles.end() || _loadingWeaponProfiles.contains(key)) return;
    if (const auto failed = _failedWeaponProfiles.find(key); failed != _failedWeaponProfiles.end()) {
        // After a failure at 10 s, the next try comes at 12 s or later. The third failure is final
        // until RemoveOwner or Clear erases the entry.
        if (failed->second.count >= mostFailures || Time::Real() < failed->second.retryTime) return;
    }
    LoadWeaponFactory(_room, profile->second, _weaponObjectGeneration).Forget();
}

// The coroutine outlives the call, so it takes copies. After the wait this object may be gone, and
// only locals may be used until room has been tested, which is why that test comes before the
// generation.
Task<> RoomObjectClient::LoadWeaponFactory(Ref<NetworkRoom> room, RoomWeaponProfile profile, int generation) {
    const ProfileKey key = profile.GetKey();
    _loadingWeaponProfiles.insert(key);
    std::unique_ptr<RoomWeaponObjectFactory> factory;
    std::optional<std::string> error;
    try {
        factory = RoomWeaponObjectFactory::Create(profile, room->Object());
        co_await factory->LoadSkin(profile.skin);
    } catch (const std::exception& failure) {
        // Only noted here, since the room may have gone during the wait and the failure map with
        // it.
        error = failure.what();
    }
    // This object was destroyed with its room.
    if (!room || generation != _weaponObjectGeneration) co_return;
    // Done on failure too, or StartLoading would never try again.
    _loadingWeaponProfiles.erase(key);
    if (!_weaponProfiles.contains(key)) co_return;
    if (error) {
        Failure& failure = _failedWeaponProfiles[key];
        failure = {failure.count + 1, Time::Real() + retryDelay};
        Log::Error("[NetworkRoom] LoadWeaponFactory: Failed to restore {}: {}", profile.weapon, *error);
    } else {
        _weaponFactories[key] = std::move(factory);
        _failedWeaponProfiles.erase(key);
    }
}
