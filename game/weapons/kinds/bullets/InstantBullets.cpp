/*
 * Launch hands the points of a finished ray to the view and then deals the damage at once. The
 * release waits for the view, so the bullet lives as long as its tracer. Distance weakens a
 * standard shot once and a laser again at each entry, while a piercing shot ignores it. The Exogun
 * adds a blast around the end of its ray.
 */
#include "game/weapons/kinds/bullets/InstantBullets.h"

#include "engine/math/Rounding.h"
#include "game/weapons/views/projectiles/RayViews.h"
#include "game/weapons/views/projectiles/TraceViews.h"

using namespace engine;

namespace WeaponSpace {

// Rounds down and writes the result back into the attack, so repeated calls compound. A share of
// 0.75 of 25 damage gives 18.75, stored as 18.
static void Weaken(Attack& attack, float share) { attack.dmg = ToWhole<int32_t>(std::floor(share * attack.dmg)); }

void BulletHitScanStandard::OnCreate() { ReleaseWhenComplete(*_view); }

void BulletHitScanStandard::Launch(const HitScanData& hit) {
    _view->Launch(hit.Info());
    ApplyDamage(hit);
}

void BulletHitScanStandard::ApplyDamage(const HitScanData& hit) {
    if (!hit.hitBox) return;
    const AttackPtr shot = attack;
    Weaken(*shot, _damageFalloffCurve.Evaluate(Distance(hit.startPoint, hit.endPoint)));
    shot->DealDamage(*hit.hitBox, hit.startPoint);
}

void BulletExogun::OnCreate() { ReleaseWhenComplete(*_view); }

void BulletExogun::SetExplosionRadius(float radius) {
    SetExplodeRadius(radius);
    _view->SetRadius(radius);
}

void BulletExogun::Launch(const HitScanData& hit) {
    _view->Launch(hit.Info());
    const AttackPtr shot = attack;
    // The centre is lifted off the surface along its normal, so that the blast does not start on
    // the wall itself.
    HitOverlap reached = Reach(hit.endPoint + hit.normal * surfaceGap);
    if (hit.hitBox) {
        // Whoever was struck directly leaves the blast's list first, and so takes the direct hit
        // but not the blast as well.
        reached.Remove(hit.hitBox->Owner());
        shot->DealDamage(*hit.hitBox->Owner(), hit.startPoint, HitType::Vulnerability, true);
    }
    DealBlast(shot, reached, hit.startPoint, _explosionDamageFalloff);
}

void BulletHitScanThrough::OnCreate() { ReleaseWhenComplete(*_view); }

void BulletHitScanThrough::Launch(const HitPiercingData& hit) {
    _view->Launch(hit.Info());
    const AttackPtr shot = attack;
    for (const auto& pierced : hit.hiteds) {
        if (pierced.hitBox) shot->DealDamage(*pierced.hitBox, hit.startPoint);
    }
}

void BulletLaserRay::OnCreate() { ReleaseWhenComplete(*_view); }

void BulletLaserRay::Launch(const HitLaserData& hit) {
    std::vector<Vector3> points{hit.startPoint};
    points.insert(points.end(), hit.hits.begin(), hit.hits.end());
    points.push_back(hit.endPoint);
    _view->Launch(std::move(points));
    ApplyDamage(hit);
}

void BulletLaserRay::ApplyDamage(const HitLaserData& hit) {
    const AttackPtr shot = attack;
    // Each body gets its share of what the ones before have left.
    for (const auto& [hitBox, distance] : hit.hitBoxes) {
        // With 100 damage and shares of 0.75 and 0.5, the first body is dealt 75 and the second
        // 37. An entry without a hit box still weakens the beam for those behind it.
        Weaken(*shot, _damageFalloffCurve.Evaluate(distance));
        if (hitBox) shot->DealDamage(*hitBox, hit.startPoint);
    }
}

}  // namespace WeaponSpace
