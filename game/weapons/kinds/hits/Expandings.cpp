/*
 * Builds the layer masks that weapons query with, and runs their raycasts, overlap searches and
 * shot patterns. Layer names are resolved once into a shared table, whose entries the mask methods
 * combine; a set bit in a result is a layer that a query can touch, even where the method is named
 * after what it ignores. Gun rays pass through RaycastGun, which only picks mask and trigger
 * handling, to RaycastWeapon, which makes the two casts.
 */
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

namespace WeaponSpace {

namespace {

// Members are initialised in order of declaration, so passThrough and borderBlocked must stay
// above ground and projectiles, which read them.
struct Masks {
    LayerMask hit = Layers::Mask({"Hit Box"});
    LayerMask player = Layers::Mask({"Player"});
    LayerMask passThrough = Layers::Mask({"Bullet Pass Through"});
    LayerMask detector = Layers::Mask({"All Units Detector"});
    LayerMask borderBlocked = Layers::Mask({"Player Projectile BorderBlocked"});
    LayerMask projectiles = Layers::Mask({"Player Projectile"}) | borderBlocked;
    LayerMask ground = Layers::Mask({"Default", "Player Border"}) | passThrough;
    /// Weapons ignore these layers.
    LayerMask unseen = Layers::Mask({"Ignore Weapons And Player", "Player Border", "Player Screen Overlay"});
};

const Masks& Named() {
    static const Masks masks;
    return masks;
}

}  // namespace

LayerMask Expandings::HitMask() { return Named().hit; }
LayerMask Expandings::PlayerMask() { return Named().player; }
LayerMask Expandings::GroundMask() { return Named().ground; }
LayerMask Expandings::BulletPassThroughMask() { return Named().passThrough; }
// Hit boxes stay in and the player's layer drops out; RemoteIgnoreMask does the reverse.
LayerMask Expandings::PlayerIgnoreMask() { return ~(Named().unseen | Named().borderBlocked | PlayerMask()); }
LayerMask Expandings::RemoteIgnoreMask() { return ~(Named().unseen | Named().borderBlocked | HitMask()); }

LayerMask Expandings::EnvironmentMask() {
    return ~(Named().unseen | HitMask() | PlayerMask() | Named().detector | Named().projectiles);
}

LayerMask Expandings::CombatEnvironmentMask() {
    // The pass-through layer is cut last, since EnvironmentMask still contains it.
    return (EnvironmentMask() | Named().projectiles) & ~BulletPassThroughMask();
}

LayerMask Expandings::BulletRayCastMask() { return PlayerIgnoreMask() & ~(BulletPassThroughMask() | Named().detector); }

LayerMask Expandings::ConnectMasks(std::span<const LayerMask> masks) {
    LayerMask all = 0;
    for (LayerMask mask : masks) all |= mask;
    return all;
}

bool Expandings::RaycastGun(const Vector3& cameraRayPoint, const Vector3& gunRayPoint, const Vector3& direction,
                            float maxShotDistance, RaycastHit& hit) {
    return RaycastWeapon(cameraRayPoint, gunRayPoint, direction, maxShotDistance, hit, BulletRayCastMask(),
                         TriggerQuery::Include);
}

bool Expandings::RaycastWeapon(const Vector3& cameraRayPoint, const Vector3& weaponRayPoint, const Vector3& direction,
                               float maxDistance, RaycastHit& hit, LayerMask mask, TriggerQuery triggers) {
    const auto aimed = Physics::Raycast(cameraRayPoint, direction, maxDistance, mask, triggers);
    // A miss clears whatever the caller had in hit, then aims at the far end of the ray, which
    // lies at maxDistance only if direction has length 1.
    hit = aimed.value_or(RaycastHit{});
    if (!aimed) hit.point = cameraRayPoint + direction * maxDistance;

    // This ray starts at the weapon, so a crate in front of it replaces the wall that the camera
    // saw. If it finds nothing, the camera's hit stays and still counts.
    const auto shot = Physics::Raycast(weaponRayPoint, hit.point - weaponRayPoint, maxDistance, mask, triggers);
    if (shot) hit = *shot;
    return shot || aimed;
}

Vector3 Expandings::GetProjectileSpawnPosition(const Vector3& bodyPoint, const Vector3& spawnPoint,
                                               int projectileLayer) {
    if (bodyPoint == spawnPoint) return spawnPoint;
    // Tests only layers that the projectile's own layer collides with, so it starts at the surface
    // that would have stopped it, not beyond.
    const auto hit =
        Physics::Linecast(bodyPoint, spawnPoint, Layers::CollidingWith(projectileLayer), TriggerQuery::Ignore);
    return hit ? hit->point : spawnPoint;
}

Quaternion Expandings::GetProjectileSpawnRotation(const Vector3& velocity) {
    return LookRotation(ProjectOnPlane(velocity, Up)) * Euler(90, 0, 0);
}

std::vector<Ref<HitBoxesOwner>> Expandings::OverlapOwners(const Vector3& point, float radius, LayerMask mask) {
    std::vector<Ref<HitBoxesOwner>> owners;
    for (const Ref<Collider>& collider : Physics::OverlapSphere(point, radius, mask)) {
        const Ref<Rigidbody> body = collider->AttachedRigidbody();
        const Ref<HitBoxesOwner> owner = body ? body->Object().Get<HitBoxesOwner>() : nullptr;
        // One body can have several colliders in the sphere; the search keeps it to one entry.
        if (owner && std::ranges::find(owners, owner) == owners.end()) owners.push_back(owner);
    }
    return owners;
}

std::vector<Ref<HitBox>> Expandings::OverlapHitBoxes(const Vector3& point, float radius, LayerMask mask) {
    std::vector<Ref<HitBox>> boxes;
    for (const Ref<Collider>& collider : Physics::OverlapSphere(point, radius, mask)) {
        const Ref<HitBox> box = HitBox::Of(collider);
        if (box && std::ranges::find(boxes, box) == boxes.end()) boxes.push_back(box);
    }
    return boxes;
}

std::vector<Vector3> Expandings::GetShotPatternCircular(const Vector3& startDirection, int shootCount,
                                                        float shootAngle) {
    std::vector<Vector3> directions{startDirection};
    if (shootCount < 2) return directions;

    const Vector3 level = Normalized(ProjectOnPlane(startDirection, Up));
    // A horizontal axis at right angles to the shot; turning about it tilts the shot. A vertical
    // shot has no heading, so Forward stands in.
    const Vector3 side = AngleAxis(-90, Up) * (Same(level, Zero) ? Forward : level);
    const Vector3 first = AngleAxis(shootAngle, side) * startDirection;
    // The centre shot takes one of the count, and the division drops the fraction: 5 shots put 4
    // on the cone at 0, 90, 180 and 270 degrees, while 8 put 7 there, 51 degrees apart, with 54
    // between the last and the first.
    const int step = 360 / (shootCount - 1);
    for (int i = 0; i < shootCount - 1; ++i) directions.push_back(AngleAxis(float(step * i), startDirection) * first);
    return directions;
}

}  // namespace WeaponSpace
