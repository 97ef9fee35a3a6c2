// What a blast reaches, and how it pushes them.
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

namespace WeaponSpace {

namespace {

/// The fraction of the radius in which a push has its full force.
constexpr float fullForceShare = 0.3f;

// Returns null when the object is not listed. The pointer leads into the vector and holds only
// until the next push_back.
template <class T>
HitOverlap::Reached<T>* Find(std::vector<HitOverlap::Reached<T>>& reached, const Ref<T>& wanted) {
    const auto found = std::ranges::find(reached, wanted, &HitOverlap::Reached<T>::obj);
    return found == reached.end() ? nullptr : &*found;
}

// Full force up to the inner radius, then a straight fall to 0 at the rim. With force 10 and
// radius 5, the inner radius is 1.5: a distance of 1 gives 10, 3.25 gives 5, and 5 gives 0. A
// radius of 0 never reaches the division, as one of the two checks returns first.
float ForceAt(float distance, float force, float radius) {
    const float inner = fullForceShare * radius;
    if (distance <= inner) return force;
    return distance >= radius ? 0 : force * (1 - (distance - inner) / (radius - inner));
}

/// pushAt gives the velocity for a body at a position.
template <class PushAt>
void Push(const HitOverlap& hit, bool overridesPlayer, bool overridesOthers, PushAt pushAt) {
    if (const auto& player = hit.player.obj) {
        player->OwnerController().KnockBack(pushAt(player->Object().Position()), overridesPlayer);
    }
    for (const auto& [owner, distance] : hit.owners) {
        if (owner) owner->KnockBack(pushAt(owner->Object().Position()), overridesOthers);
    }
}

}  // namespace

bool Expandings::IsCovered(const SceneObject& body, const Vector3& from, const Vector3& to, LayerMask cover) {
    const auto hit = Physics::Linecast(from, to, cover);
    // Hitting a collider of the body itself means the line got through to it, so that is not
    // cover.
    return hit && !hit->collider->Object().IsBelow(body);
}

HitOverlap Expandings::OverlapHit(const Vector3& point, float radius, bool isInSight, bool isIgnoreBulletPassThrough) {
    return OverlapHit(point, radius, isInSight, point, isIgnoreBulletPassThrough);
}

HitOverlap Expandings::OverlapHit(const Vector3& point, float radius, bool isInSight, const Vector3& pointSight,
                                  bool isIgnoreBulletPassThrough) {
    // Layers in HitMask never count as cover, and those in BulletPassThroughMask do not when the
    // caller asks to ignore them.
    const LayerMask cover =
        PlayerIgnoreMask() & ~HitMask() & ~(isIgnoreBulletPassThrough ? BulletPassThroughMask() : 0);
    HitOverlap hit;
    for (const Ref<Collider>& collider : Physics::OverlapSphere(point, radius, PlayerIgnoreMask())) {
        const Vector3& position = collider->Object().Position();
        const float distance = Distance(position, point);
        if (const Ref<HitBox> box = HitBox::Of(collider)) {
            // Tested for each box, so one uncovered box is enough for its owner to be reached.
            if (isInSight && IsCovered(box->Owner()->Object(), pointSight, position, cover)) continue;
            if (auto* known = Find(hit.owners, box->Owner())) {
                // An owner with several boxes is listed once, at its nearest: boxes at 2 and 1.4
                // give 1.4.
                known->distance = std::min(known->distance, distance);
            } else {
                hit.owners.push_back({box->Owner(), distance});
            }
        } else if (const Ref<Rigidbody> body = collider->AttachedRigidbody(); body && !Find(hit.otherObjects, body)) {
            hit.otherObjects.push_back({body, distance});
        }
    }
    // The player is sought on its own layers and without the cover test. The first collider that
    // carries the controller settles it.
    for (const Ref<Collider>& collider : Physics::OverlapSphere(point, radius, PlayerMask())) {
        const Ref<OwnerShooterController> player = collider->Object().Get<OwnerShooterController>();
        if (!player) continue;
        hit.player = {player, Distance(point, collider->Object().Position())};
        break;
    }
    return hit;
}

void Expandings::KnockBackFromPoint(const HitOverlap& hit, const Vector3& point, float force, float radius,
                                    bool isOverrideForce, bool reduceForceByDistance) {
    // The player's own velocity is never overridden here, whatever isOverrideForce says; the flag
    // applies to the others.
    Push(hit, false, isOverrideForce, [&](const Vector3& position) {
        const float strength = reduceForceByDistance ? ForceAt(Distance(position, point), force, radius) : force;
        // Adding Up lifts the push: a body one unit to the side flies off at 45 degrees, and one
        // exactly at the point goes straight up.
        return Normalized(position - point + Up) * strength;
    });
}

void Expandings::KnockBackInDirection(const HitOverlap& hit, const Vector3& point, const Vector3& direction,
                                      float force, float radius, bool isOverrideForce, bool reduceForceByDistance) {
    // A zero vector has no direction to normalize, so nobody is pushed.
    if (Same(direction, Zero)) return;
    // Here the flag applies to the player too. The direction is the same for each body, and the
    // point matters only for the loss of force with distance.
    Push(hit, isOverrideForce, isOverrideForce, [&](const Vector3& position) {
        const float strength = reduceForceByDistance ? ForceAt(Distance(position, point), force, radius) : force;
        return Normalized(direction) * strength;
    });
}

}  // namespace WeaponSpace
