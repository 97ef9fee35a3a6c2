// The physics queries that all weapons share: what shots and blasts can touch, the aiming ray, blasts and their push.
#pragma once

#include "engine/physics/Physics.h"
#include "game/weapons/kinds/hits/HitRecords.h"

namespace WeaponSpace {

class Expandings {
public:
    using LayerMask = engine::LayerMask;
    using Vector3 = engine::Vector3;

    // Computed on first use, so the layers must have their names by then.
    static LayerMask HitMask();
    static LayerMask PlayerMask();
    static LayerMask PlayerIgnoreMask();       ///< all that the local player's weapons reach
    static LayerMask RemoteIgnoreMask();       ///< all that replayed weapons reach
    static LayerMask EnvironmentMask();        ///< the static world
    static LayerMask CombatEnvironmentMask();  ///< what blocks the sight of auto-combat
    static LayerMask GroundMask();
    static LayerMask BulletPassThroughMask();
    static LayerMask BulletRayCastMask();  ///< what aiming rays stop at

    static bool ComparingLayerAndLayerMask(int layer, LayerMask mask) { return mask >> (layer & 31) & 1; }
    static bool IsIn(const engine::Collider& collider, LayerMask mask) {
        return ComparingLayerAndLayerMask(collider.Object().Layer(), mask);
    }
    static LayerMask ConnectMasks(std::span<const LayerMask> masks);

    /// Finds what the camera aims at, then shoots at that from the eyes, gunRayPoint: an obstacle on that way wins.
    /// After a miss only the hit's point is set, to the end of the camera's ray.
    static bool RaycastGun(const Vector3& cameraRayPoint, const Vector3& gunRayPoint, const Vector3& direction,
                           float maxShotDistance, engine::RaycastHit& hit);
    static bool RaycastWeapon(const Vector3& cameraRayPoint, const Vector3& weaponRayPoint, const Vector3& direction,
                              float maxDistance, engine::RaycastHit& hit, LayerMask mask,
                              engine::TriggerQuery triggers);

    /// The spawn point, or the obstacle between the body and it.
    static Vector3 GetProjectileSpawnPosition(const Vector3& bodyPoint, const Vector3& spawnPoint, int projectileLayer);
    /// Of what is thrown at that velocity. It decides how far it rolls, so all players have to start with the same.
    static engine::Quaternion GetProjectileSpawnRotation(const Vector3& velocity);

    /// Whether something between the points covers a body at the second one. Its own solids don't.
    static bool IsCovered(const engine::SceneObject& body, const Vector3& from, const Vector3& to, LayerMask cover);

    /// isInSight leaves out hit boxes behind walls, as seen from the centre or from pointSight.
    static HitOverlap OverlapHit(const Vector3& point, float radius, bool isInSight, bool isIgnoreBulletPassThrough);
    static HitOverlap OverlapHit(const Vector3& point, float radius, bool isInSight, const Vector3& pointSight,
                                 bool isIgnoreBulletPassThrough);
    static std::vector<engine::Ref<HitBoxesOwner>> OverlapOwners(const Vector3& point, float radius,
                                                                 LayerMask mask = engine::Layers::All);
    static std::vector<engine::Ref<HitBox>> OverlapHitBoxes(const Vector3& point, float radius, LayerMask mask);

    /// Away from the point and a little up. The local player keeps their own motion, regardless of isOverrideForce.
    static void KnockBackFromPoint(const HitOverlap& hit, const Vector3& point, float force, float radius,
                                   bool isOverrideForce, bool reduceForceByDistance);
    static void KnockBackInDirection(const HitOverlap& hit, const Vector3& point, const Vector3& direction, float force,
                                     float radius, bool isOverrideForce, bool reduceForceByDistance);

    /// The direction itself, then the others on a cone of that angle around it.
    static std::vector<Vector3> GetShotPatternCircular(const Vector3& startDirection, int shootCount, float shootAngle);
};

}  // namespace WeaponSpace
