/*
 * Keeps the local player's bullets by attack index, the room entries of those that are room
 * objects, and the replicas of other players' bullets. Once a bullet has a room entry, its events,
 * snapshots and end go to that room as server calls; without one, its events are raised through a
 * static event. An entry counts only while its room is spawned and still in the same epoch.
 * Entries are erased before a quiet release, which is what keeps the server from being told.
 */
#include "game/weapons/views/pools/BulletProjectileKeeper.h"

#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

using namespace engine;
using WeaponSpace::Bullet;

namespace {

BulletProjectileKeeper* instance = nullptr;

bool IsConnected() {
    const Ref<NetworkRoom> room = NetworkRoom::WeaponObjectRoom();
    return room && room->Manager()->IsConnectedClient();
}

/// True if a late joiner would see no difference. Moving or burning objects always differ.
bool IsUnchanged(const RoomWeaponObjectState& last, const RoomWeaponObjectState& now) {
    // The lifetime matters only by its sign: going from 5 to 4 is no change, from 5 to -1 is one.
    // An object that has just stopped still differs, because the last state was moving, so its
    // resting pose is sent once. The rotation limit lets about 0.16 degrees pass.
    return !last.moving && !now.moving && last.extra.empty() && now.extra.empty() &&
           last.modelVisible == now.modelVisible && (last.remainingLifetime < 0) == (now.remainingLifetime < 0) &&
           last.eventTime == now.eventTime && Same(last.position, now.position) &&
           glm::dot(last.rotation, now.rotation) > 0.999999f;
}

}  // namespace

bool BulletProjectileKeeper::RoomBullet::IsCurrent() const {
    // Asked again at each use, since the room can despawn or begin another epoch while the bullet
    // is in flight.
    return room && room->IsSpawned() && room->WeaponObjectEpoch() == epoch;
}

BulletProjectileKeeper::BulletProjectileKeeper() {
    if (instance) Log::Info("BulletProjectileKeeper already exists");
    instance = this;
}

BulletProjectileKeeper::~BulletProjectileKeeper() {
    // Done while the tables and the instance still exist, as a released bullet may call back into
    // the keeper.
    ClearRoomObjects();
    // A newer keeper may have taken over, and its pointer must stay.
    if (instance == this) instance = nullptr;
}

BulletProjectileKeeper* BulletProjectileKeeper::Instance() { return instance; }

Event<uint32_t, const std::vector<Vector3>&>& BulletProjectileKeeper::OnSendToServer() {
    // Allocated once and never freed, so it outlives the keepers, and subscriptions can still end
    // while the program exits.
    static auto& event = *new Event<uint32_t, const std::vector<Vector3>&>;
    return event;
}

// The local player's bullets

void BulletProjectileKeeper::AddOwnerBullet(Bullet& bullet) {
    const uint32_t index = bullet.attackIndex;
    // Index 0 is never registered, and a repeated index keeps the first bullet.
    if (index == 0 || _bulletsOwner.contains(index)) return;
    _bulletsOwner[index] = {
        bullet, bullet.OnDestroyEvent.Subscribe([this, index](Bullet& ended) { RemoveOwnerBullet(index, ended); })};
}

void BulletProjectileKeeper::RemoveOwnerBullet(uint32_t index, const Bullet& bullet) {
    // The erase ends the very subscription whose callback is running. The index is passed by
    // value, so it remains usable afterwards.
    _bulletsOwner.erase(index);
    // The room entry is taken out in any case, even if the conditions below mean that the server
    // isn't told.
    const auto entry = _roomBullets.extract(index);
    if (!entry || !entry.mapped().IsCurrent() || !bullet.attack || !IsConnected()) return;
    NetworkRoom& room = *entry.mapped().room;
    room.RemoveWeaponObjectServerRpc(index, bullet.attack->weaponKey, room.roomVariantIndex.Value(),
                                     entry.mapped().epoch, 0);
}

Ref<Bullet> BulletProjectileKeeper::TryGetOwnerBullet(uint32_t index) const {
    const auto found = _bulletsOwner.find(index);
    return found == _bulletsOwner.end() ? nullptr : found->second.bullet;
}

void BulletProjectileKeeper::TrackRoomBullet(uint32_t index, NetworkRoom& room, uint32_t epoch) {
    // A pad's bullet has ended by the time that it is published, and nothing would take its entry out again.
    if (_bulletsOwner.contains(index)) _roomBullets[index] = {room, epoch};
}

void BulletProjectileKeeper::SendToServer(uint32_t attackIndex, const std::vector<Vector3>& vectorData,
                                          uint32_t eventVersion) {
    // Some bullets report their own release, which others must not hear of when the room has ordered it.
    if (!IsConnected() || !_bulletsOwner.contains(attackIndex)) return;
    const auto found = _roomBullets.find(attackIndex);
    if (found == _roomBullets.end()) return OnSendToServer().Raise(attackIndex, vectorData);
    const RoomBullet& entry = found->second;
    // An outdated entry drops the event. It doesn't fall back to the static event, which is for
    // bullets without a room entry.
    if (!entry.IsCurrent()) return;
    entry.room->UpdateWeaponEventServerRpc(attackIndex, vectorData, eventVersion, entry.room->roomVariantIndex.Value(),
                                           entry.epoch);
}

void BulletProjectileKeeper::SendRoomSnapshots(NetworkRoom& room) {
    int left = 50;  // hundreds can be in the air at once, and the server drops clients that say too much
    for (auto& [index, entry] : _roomBullets) {
        const Ref<Bullet> bullet = TryGetOwnerBullet(index);
        if (!bullet || !bullet->attack || bullet->attack->weaponKey == WeaponKey::PortalGun) continue;
        // Entries of another room or an old epoch are passed over but stay in the map.
        if (entry.room.Get() != &room || !entry.IsCurrent()) continue;
        RoomWeaponObjectState state = bullet->CaptureRoomState();
        // The first snapshot of an entry has nothing to compare with and is sent. Tracking the
        // bullet again replaces the entry, so that its state is sent anew.
        if (entry.lastSnapshot && IsUnchanged(*entry.lastSnapshot, state)) continue;
        room.UpdateWeaponObjectServerRpc(index, state, room.roomVariantIndex.Value(), entry.epoch);
        entry.lastSnapshot = std::move(state);
        // Only sent snapshots count towards the limit. If 120 resting objects are new and nothing
        // else changes, three calls send 50, 50 and 20.
        if (--left == 0) return;
    }
}

void BulletProjectileKeeper::ReleaseOwnerRoomBullet(uint32_t index, NetworkRoom& room, uint32_t epoch) {
    const auto found = _roomBullets.find(index);
    // An order for another room or epoch doesn't concern the present entry, even though the index
    // matches.
    if (found == _roomBullets.end() || found->second.room.Get() != &room || found->second.epoch != epoch) return;
    ReleaseQuietly(index);
}

void BulletProjectileKeeper::ReleaseQuietly(uint32_t index) {
    _roomBullets.erase(index);
    const Ref<Bullet> bullet = TryGetOwnerBullet(index);
    // This also ends the OnDestroyEvent subscription, so the release below doesn't arrive in
    // RemoveOwnerBullet. The bullet had to be looked up before.
    _bulletsOwner.erase(index);
    // Without the entries, nothing is sent of its end.
    if (bullet) bullet->Release();
}

// Other players' bullets

void BulletProjectileKeeper::AddRemoteBullet(BulletRemote& bullet) {
    if (bullet.BulletKey().attackIndex != 0) _bulletsRemote[bullet.BulletKey()] = bullet;
}

void BulletProjectileKeeper::RemoveRemoteBullet(BulletRemote& bullet) {
    // Another replica may have been added under the same key since, and the end of the older one
    // must not remove it.
    if (TryGetRemoteBullet(bullet.BulletKey()).Get() == &bullet) _bulletsRemote.erase(bullet.BulletKey());
}

Ref<BulletRemote> BulletProjectileKeeper::TryGetRemoteBullet(const Attacker& key) const {
    const auto found = _bulletsRemote.find(key);
    return found == _bulletsRemote.end() ? nullptr : found->second;
}

void BulletProjectileKeeper::ReleaseRemoteBullet(const Attacker& key) {
    if (const auto bullet = TryGetRemoteBullet(key)) bullet->Release();
}

void BulletProjectileKeeper::ReceiveFromServer(const Attacker& attackKey, const std::vector<Vector3>& vectorData) {
    // The server passes these on unchecked.
    using Rules = RoomWeaponObjectRules;
    // One vector that fails the check discards the whole event. An empty list passes, so a bullet
    // can receive one.
    if (vectorData.size() > Rules::MaxFlames + 1 || !std::ranges::all_of(vectorData, Rules::Spatial)) return;
    if (const auto bullet = TryGetRemoteBullet(attackKey)) bullet->ReceiveFromServer(vectorData);
}

void BulletProjectileKeeper::ClearRoomObjects() {
    // The table is emptied before the loop, so replicas that remove themselves on release don't
    // disturb the iteration. The local bullets are taken from the front until none is left, for
    // the same reason.
    for (const auto& [key, bullet] : std::exchange(_bulletsRemote, {})) {
        if (bullet) bullet->Release();
    }
    while (!_bulletsOwner.empty()) ReleaseQuietly(_bulletsOwner.begin()->first);
}
