// The registry that ties bullets to the network on a client: the local player's by their attack index, and the
// replicas of other players' by their Attacker key. The local player's networked shooter owns it.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/core/Attacker.h"

#include <map>
#include <optional>
#include <unordered_map>

class BulletRemote;
class NetworkRoom;
namespace WeaponSpace {
class Bullet;
}

class BulletProjectileKeeper {
public:
    /// Becomes the instance.
    BulletProjectileKeeper();
    BulletProjectileKeeper(const BulletProjectileKeeper&) = delete;
    /// Releases every bullet that it knows.
    ~BulletProjectileKeeper();

    /// Null outside a match.
    static BulletProjectileKeeper* Instance();
    /// An event of a local bullet that is no room object, with its attack index.
    static engine::Event<uint32_t, const std::vector<engine::Vector3>&>& OnSendToServer();

    // The local player's bullets

    void AddOwnerBullet(WeaponSpace::Bullet& bullet);
    engine::Ref<WeaponSpace::Bullet> TryGetOwnerBullet(uint32_t index) const;
    /// From now on the bullet's events, snapshots and end go to this room, as long as the epoch lasts.
    void TrackRoomBullet(uint32_t index, NetworkRoom& room, uint32_t epoch);
    void SendToServer(uint32_t attackIndex, const std::vector<engine::Vector3>& vectorData, uint32_t eventVersion);
    /// Only those that have changed.
    void SendRoomSnapshots(NetworkRoom& room);
    /// The server has removed the object, so it isn't notified.
    void ReleaseOwnerRoomBullet(uint32_t index, NetworkRoom& room, uint32_t epoch);

    // Other players' bullets

    void AddRemoteBullet(BulletRemote& bullet);
    void RemoveRemoteBullet(BulletRemote& bullet);
    engine::Ref<BulletRemote> TryGetRemoteBullet(const Attacker& key) const;
    void ReleaseRemoteBullet(const Attacker& key);
    void ReceiveFromServer(const Attacker& attackKey, const std::vector<engine::Vector3>& vectorData);

    /// Releases all bullets of both sorts, without telling the server.
    void ClearRoomObjects();

private:
    struct OwnerBullet {
        engine::Ref<WeaponSpace::Bullet> bullet;
        engine::Subscription onDestroy;
    };
    struct RoomBullet {
        engine::Ref<NetworkRoom> room;
        uint32_t epoch;
        std::optional<RoomWeaponObjectState> lastSnapshot = {};

        bool IsCurrent() const;
    };

    void RemoveOwnerBullet(uint32_t index, const WeaponSpace::Bullet& bullet);
    void ReleaseQuietly(uint32_t index);

    std::unordered_map<Attacker, engine::Ref<BulletRemote>> _bulletsRemote;
    std::map<uint32_t, OwnerBullet> _bulletsOwner;
    std::map<uint32_t, RoomBullet> _roomBullets;
};
