/*
 * Decides what each kind of ballistic bullet does at a contact. Most stop their flight, let the
 * view play the effect and are released when it completes, while an arrow in a body and a
 * slingshot ball after its last bounce are released at once. The hits hold the attack in a local
 * pointer, because dealing damage can end the bullet that owns it. Rocket and grenade damage the
 * struck body directly and take it out of the blast, so that it isn't hurt twice.
 */
#include "game/weapons/kinds/bullets/FiredBullets.h"

#include "engine/math/Rounding.h"
#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/weapons/views/projectiles/FiredViews.h"
#include "game/world/training/Mannequin.h"

using namespace engine;

namespace WeaponSpace {

/// The fraction of its speed with which a dud bounces off.
constexpr float dudBounce = 0.1f;
/// A rocket's blast reaches over the edges of steps, from this far above its centre.
constexpr float overSteps = 0.4f;

void BulletRPG::OnCreate() {
    BulletBallistic::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletRPG::SetExplosionSettings(float radius, float knockBackPower, float activateDistance) {
    SetExplodeRadius(radius);
    _knockBackPower = knockBackPower;
    _activateDistance = activateDistance;
}

void BulletRPG::SetSkin(const WeaponSkinData& skin) { _view->SetSkin(skin); }

void BulletRPG::Launch(const Vector3& direction) {
    BulletBallistic::Launch(direction);
    _view->PlayFly();
}

void BulletRPG::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    const AttackPtr shot = attack;
    const Ref<HitBox> box = HitBox::Of(hit.collider);
    const Vector3 position = _view->Object().Position();
    // A rocket that has flown too short a way is a dud: with an activation distance of 5, a hit at
    // 3 only drops it. It still deals its direct hit below.
    if (hit.distance < _activateDistance) {
        // Deactivate has already zeroed the velocity, so the bounce comes from the old one:
        // arriving at 30, it leaves at 3.
        const Vector3 impulse = Reflect(_ballistic.OldVelocity(), hit.normal) * dudBounce;
        _view->SetActiveRagdoll(true, impulse);
        // Two vectors report a dud and one an explosion.
        SendToServer({position, impulse});
    } else {
        Explode(hit.point, box);
        SendToServer({position});
    }
    // Has to follow Explode, which may add the blast's damage to this same attack as a bonus for
    // the struck body.
    if (box) shot->DealDamage(*box, StartPosition());
}

void BulletRPG::Explode(const Vector3& point, const Ref<HitBox>& struck) {
    _view->Explode();
    HitOverlap reached = Reach(_view->Object().Position());
    // Must come before the knock back and the damage, so that those it adds get both.
    ReachOverSteps(reached);
    Expandings::KnockBackFromPoint(reached, point, _knockBackPower, _explosionRadius, false, true);
    // The struck body takes the whole explosion, together with the rocket's own hit.
    if (struck && reached.Remove(struck->Owner())) attack->AddOneTimeFixedBonusDamage(_explosionAttack->dmg);
    DealBlast(_explosionAttack, reached, point, _damageFalloffCurve);
}

/// Adds only those who stand a step higher, so that a corner or the edge of a roof still shields from the blast.
void BulletRPG::ReachOverSteps(HitOverlap& reached) const {
    const Vector3 centre = _view->Object().Position(), above = centre + Up * overSteps;
    // With a ceiling this close, a look from above would start on its far side, so nobody is
    // added.
    if (Physics::Linecast(centre, above, Expandings::EnvironmentMask())) return;
    HitOverlap seen = Expandings::OverlapHit(centre, _explosionRadius, true, above, true);
    // Whoever the blast already reaches is dropped here, or would be listed and hurt twice.
    for (const auto& known : reached.owners) seen.Remove(known.obj);
    std::ranges::copy_if(seen.owners, std::back_inserter(reached.owners), [&](const auto& one) {
        // With the centre at 1.0, feet at 1.2 count as a step higher, but feet at 0.9 or 1.5
        // don't.
        const float feet = one.obj->Object().Position().y;
        return feet > centre.y && feet < above.y;
    });
}

RoomWeaponObjectState BulletRPG::CaptureRoomState() const {
    RoomWeaponObjectState state = BulletBallistic::CaptureRoomState();
    state.extra = _view->CaptureRoomRagdoll();
    return state;
}

void BulletGrenadeLauncher::OnCreate() {
    BulletBallistic::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletGrenadeLauncher::SetExplosionSettings(float radius, float knockBackPower) {
    SetExplodeRadius(radius);
    _knockBackPower = knockBackPower;
}

void BulletGrenadeLauncher::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    _view->Explode(hit.point);
    const AttackPtr shot = attack;
    HitOverlap reached = Reach(hit.point + hit.normal * surfaceGap);
    Expandings::KnockBackFromPoint(reached, hit.point, _knockBackPower, _explosionRadius, false, true);
    if (const Ref<HitBox> box = HitBox::Of(hit.collider)) {
        // Only now, after the knock back, so the struck body is still thrown by the blast but
        // takes its damage from the direct hit alone.
        reached.Remove(box->Owner());
        shot->DealDamage(*box->Owner(), StartPosition(), HitType::Vulnerability);
    }
    DealBlast(shot, reached, hit.point, _damageFalloffCurve);
    SendToServer({hit.point});
}

void BulletPaintball::OnCreate() {
    BulletBallistic::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletPaintball::SetColor(const Color& color) {
    roomColor = color;
    _view->SetColor(color);
}

void BulletPaintball::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    _view->Hit(hit);
    const Ref<HitBox> box = HitBox::Of(hit.collider);
    if (!box) return;
    const AttackPtr shot = attack;
    const float share = _damageFalloffCurve.Evaluate(Distance(StartPosition(), Object().Position()));
    // Rounds up, so any share above 0 still deals at least 1: a share of 0.25 of 10 damage gives
    // 3. The distance is the straight line from the start.
    shot->dmg = ToWhole<int32_t>(std::ceil(share * shot->dmg));
    shot->DealDamage(*box, StartPosition());
}

void BulletFreezeRay::OnCreate() {
    BulletBallistic::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletFreezeRay::Launch(const Vector3& direction) {
    BulletBallistic::Launch(direction);
    _view->PlayFly();
}

void BulletFreezeRay::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    _view->Hit(hit);
    const Ref<HitBox> box = HitBox::Of(hit.collider);
    if (!box) return;
    const AttackPtr shot = attack;
    shot->DealDamage(*box, StartPosition());
    // Comes after the damage, as Freeze asks whether the body is still alive.
    Freeze(box->Owner()->Object());
}

void BulletFreezeRay::Freeze(SceneObject& body) const {
    if (const auto player = body.Get<RemoteShooterController>()) {
        if (player->IsAlive() && !player->IsImmortal()) player->SetFreeze(_freezTime);
    } else if (const auto dummy = body.Get<Mannequin>(); dummy && dummy->IsAlive()) {
        dummy->FreezeController().FreezeIntoIceBlock(_freezTime);
    }
}

void BulletBow::Hit(const RaycastHit& hit) {
    const Ref<HitBox> box = HitBox::Of(hit.collider);
    if (!box) {
        _view->Hit(hit.point);
        return _ballistic.Deactivate();
    }
    const AttackPtr shot = attack;
    shot->DealDamage(*box, StartPosition());
    // Must go out before Release, after which SendToServer does nothing.
    SendToServer({});
    Release();
}

void BulletSlingshot::Hit(const RaycastHit& hit) {
    _view->Hit();
    const AttackPtr shot = attack;
    // With 2 bounces allowed, the first and second contacts bounce and the third releases it.
    const bool isSpent = ++_bouncesCont > _bouncesNumber;
    if (const Ref<HitBox> box = HitBox::Of(hit.collider)) shot->DealDamage(*box, StartPosition());
    // Scaled after the hit, so the loss counts from the next contact on: 20 damage at a multiplier
    // of 0.5 deals 20, then 10, then 5.
    shot->dmg = RoundToInt(_bounceDamageMultiplier * shot->dmg);
    if (isSpent) return Release();
    // The flight has already reflected the velocity, so this is the path after the bounce.
    SendToServer({_ballistic.Position(), _ballistic.Velocity()});
}

void BulletSlingshot::Release() {
    // Reports the end with an empty event while the bullet still counts as in play. On a repeated
    // call SendToServer returns at once, so it is sent once per use.
    SendToServer({});
    BulletBallistic::Release();
}

void BulletSlingshot::Reset() {
    BulletBallistic::Reset();
    _bouncesCont = 0;
}

}  // namespace WeaponSpace
