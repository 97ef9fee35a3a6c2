/*
 * Resolves an attack with raycasts at the moment of firing and hands the result to a pooled
 * bullet. Each kind counts the attack, casts from the camera's position, fills its data with an
 * end point that also holds for a miss, and launches the bullet that Spawn has bound to a new
 * attack record. The kinds differ in what ends the ray: the first hit, the first wall, a body
 * after reflections, or the ground.
 */
#include "game/weapons/core/modules/AttackRayModules.h"

#include "game/weapons/kinds/bullets/InstantBullets.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/world/interaction/Breakable.h"

using namespace engine;
using namespace WeaponSpace;

Bullet& AttackRayModule::Spawn(const Vector3& startPoint) {
    AttackPtr attack = CreateAttack(startPoint);
    Bullet& bullet = _bullets.Get(WeaponSpawnPoint());
    Bind(bullet, std::move(attack));
    OnCreateBulletEvent.Raise(bullet);
    return bullet;
}

void AttackHitScanModule::Attack(const Vector3& direction) {
    CountAttack();
    const Vector3 eye = CameraRayPoint().Position(), way = Normalized(direction);
    HitScanData shot{eye, eye + way * _maxDistance};
    if (RaycastHit hit; Expandings::RaycastGun(eye, FinalRayPont().Position(), way, _maxDistance, hit)) {
        shot = {eye, hit.point, hit.normal, true, HitBox::Of(hit.collider)};
    }
    // The ray ran from the eyes, but the attack record starts at the muzzle.
    dynamic_cast<BulletHitScan&>(Spawn(WeaponSpawnPoint().Position())).Launch(shot);
}

void AttackHitScanPiercingModule::Attack(const Vector3& direction) {
    CountAttack();
    const Vector3 eye = CameraRayPoint().Position(), way = Normalized(direction);
    auto hits = Physics::RaycastAll(eye, way, _maxDistance, Expandings::BulletRayCastMask(), TriggerQuery::Include);
    // Nearest first, since the loop stops at the first wall and keeps the first box of each body.
    std::ranges::sort(hits, {}, &RaycastHit::distance);

    HitPiercingData shot{eye, eye + way * _maxDistance};
    for (const RaycastHit& hit : hits) {
        shot.endPoint = hit.point;
        const Ref<HitBox> box = HitBox::Of(hit.collider);
        auto isOfSameBody = [&](const auto& earlier) { return earlier.hitBox->Owner() == box->Owner(); };
        // Hits on A's head at 5, A's chest at 5.3, B at 8 and a wall at 12 record the head, B and
        // the wall. The box is tested first because the lambda reads through it; a null entry ends
        // the loop, so the earlier ones all have a box.
        if (box && std::ranges::any_of(shot.hiteds, isOfSameBody)) continue;
        shot.hiteds.push_back({hit.normal, box});
        if (!box) break;
    }
    dynamic_cast<BulletHitScanThrough&>(Spawn(eye)).Launch(shot);
}

void AttackLaserModule::Attack(const Vector3& direction) {
    CountAttack();
    const Vector3 eye = CameraRayPoint().Position();
    Vector3 way = Normalized(direction);
    HitLaserData beam{WeaponSpawnPoint().Position(), eye + way * _maxDistance};

    RaycastHit first;
    beam.isHited = Expandings::RaycastGun(eye, FinalRayPont().Position(), way, _maxDistance, first);
    float length = 0;
    // There is no step expression: the cast at the end replaces hit, and an empty result ends the
    // beam.
    for (auto hit = beam.isHited ? std::optional(first) : std::nullopt; hit;) {
        length += hit->distance;
        beam.endPoint = hit->point;
        if (Ref<HitBox> box = HitBox::Of(hit->collider)) {
            beam.hitBoxes.push_back({box, length});
            break;
        }
        beam.hits.push_back(hit->point);
        if (length >= _maxDistance || beam.hits.size() == MaxBounces) break;

        way = Normalized(Reflect(way, hit->normal));
        // A little off the wall, or the next cast could meet the same surface again.
        const Vector3 origin = hit->point + way * 0.001f;
        const float left = _maxDistance - length;
        // Stands if the next cast finds nothing. With a reach of 500 and 200 already run, 300 are
        // left.
        beam.endPoint = origin + way * left;
        hit = Physics::Raycast(origin, way, left, Expandings::BulletRayCastMask(), TriggerQuery::Include);
    }
    dynamic_cast<BulletLaser&>(Spawn(beam.startPoint)).Launch(beam);
    OnMakeAttackEvent.Raise(beam);
}

HitToGroundData AttackRayToGroundModule::Probe(const Vector3& direction) const {
    const Vector3 eye = CameraRayPoint().Position(), way = Normalized(direction);
    RaycastHit hit;
    const bool isHit = Expandings::RaycastWeapon(eye, FinalRayPont().Position(), way, _maxDistance, hit,
                                                 Expandings::EnvironmentMask(), TriggerQuery::Standard);
    // With nothing in reach only the eyes and the far end are filled in; a breakable surface below
    // gets the same short form.
    if (!isHit) return {eye, eye + way * _maxDistance};
    // What stands on something breakable would hang in the air afterwards.
    if (hit.collider->Object().GetInParents<Breakable>()) return {eye, hit.point};
    return HitToGroundData::From(eye, hit);
}

void AttackRayToGroundModule::Attack(const Vector3& direction) {
    CountAttack();
    const HitToGroundData hit = Probe(direction);
    auto& shot = dynamic_cast<BulletToGround&>(Spawn(WeaponSpawnPoint().Position()));
    OnMakeAttackEvent.Raise(hit);
    shot.Launch(hit);
}
