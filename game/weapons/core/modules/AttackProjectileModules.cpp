/*
 * Launches pooled projectiles that fly on their own. An attack raises the counter, settles the
 * start and the way, gives a projectile its pose, network index and attack record, tells the
 * listeners, and only then launches it. The grenade adds a prepared state and a fuse: it is thrown
 * only while prepared, whether the weapon asks for it or the fuse runs out.
 */
#include "game/weapons/core/modules/AttackProjectileModules.h"

#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/kinds/bullets/Grenades.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;
using namespace WeaponSpace;

static constexpr float farAway = 500;

void AttackBallisticModule::Attack(const Vector3& direction) {
    CountAttack();
    const Vector3 eye = CameraRayPoint().Position(), body = FinalRayPont().Position();
    const Vector3 muzzle = WeaponSpawnPoint().Position();
    RaycastHit hit;
    const bool isHit = Expandings::RaycastGun(eye, body, direction, farAway, hit);
    // A miss still needs a point to aim at, so the shot then heads for the line of sight 500 ahead
    // of the eyes.
    const Vector3 target = isHit ? hit.point : eye + direction * farAway;
    // The muzzle is beyond whoever stands close, may stick through a wall, and sees less than the eyes at a corner.
    // Near the target both see the same. The cast passes through what the muzzle touches, such as a window's frame.
    const float radius = Owner().Setting<WSettings::Ballistic>().radius;
    // The cheap test comes first and can spare the physics queries. With the muzzle 1 ahead and
    // the target 0.6 ahead the product is -0.4: the target is behind the muzzle.
    const bool isPast = glm::dot(target - muzzle, direction) <= 0 ||
                        Physics::Linecast(body, muzzle, Expandings::BulletRayCastMask(), TriggerQuery::Include) ||
                        Physics::CheckSphere(muzzle, radius, Expandings::CombatEnvironmentMask()) ||
                        Physics::SphereCast(muzzle, radius, target - muzzle, 0.8f * Distance(muzzle, target),
                                            Expandings::CombatEnvironmentMask(), TriggerQuery::Include);
    // Outside of the head that the others see there.
    constexpr float ahead = 0.45f;
    // The step never passes the halfway point: a target 0.6 away gives a start 0.3 ahead, one 10
    // away the full 0.45.
    const Vector3 start = isPast ? MoveTowards(body, Lerp(body, target, 0.5f), ahead) : muzzle;
    const Vector3 way = Normalized(target - start);

    AttackPtr attack = CreateAttack(start);
    auto& bullet = dynamic_cast<BulletBallistic&>(_bullets.Get(WeaponSpawnPoint()));
    bullet.Object().SetPose(start, LookRotation(way));
    bullet.EnableNetworkTracking(LastAttackIndex());
    Bind(bullet, std::move(attack));
    OnCreateBulletEvent.Raise(bullet);
    bullet.Launch(way);
}

void AttackProjectileModule::Throw(const Vector3& direction, float aimDistance) {
    CountAttack();
    const Vector3 hand = WeaponSpawnPoint().Position();
    // The hand may be off the camera's axis, so the way is corrected to meet that axis at
    // aimDistance.
    const Vector3 way = Normalized(CameraRayPoint().Position() + direction * aimDistance - hand);

    auto& projectile = dynamic_cast<BulletProjectile&>(_bullets.Get(WeaponSpawnPoint()));
    const Vector3 start =
        Expandings::GetProjectileSpawnPosition(FinalRayPont().Position(), hand, projectile.Object().Layer());
    const Vector3 velocity = way * _currentForce;
    projectile.Object().SetPose(start, Expandings::GetProjectileSpawnRotation(velocity));
    AttackPtr attack = CreateAttack(start);
    projectile.EnableNetworkTracking(LastAttackIndex());
    projectile.SetForce(_currentForce);
    Bind(projectile, std::move(attack));
    OnCreateBulletEvent.Raise(projectile);
    OnMakeAttackEvent.Raise(start, velocity);
    if (projectile.IsReleased()) return;  // the room was not ready for it
    BeforeLaunch(projectile);
    projectile.Launch(way);
}

// The grenade

AttackGrenadeModule::AttackGrenadeModule(BulletSupply bullets, float timeToActivate)
    : AttackProjectileModule(std::move(bullets)), _timer(timeToActivate) {
    // The timer belongs to the module, so this endless subscription does not outlive what it
    // captures.
    _timer.OnTimeoutEvent.SubscribeForever([this] { Attack(); });
}

void AttackGrenadeModule::SetOwner(WeaponOwner& weapon) {
    AttackProjectileModule::SetOwner(weapon);
    weapon.OnResetEvent.Subscribe(weapon, [this] { CancelPrepare(); });
    _ownerDestroyed = weapon.LifetimeToken().Register([this] { CancelPrepare(); });
}

void AttackGrenadeModule::Prepare(bool startTimer) {
    // A second call leaves a fuse that already burns as it is.
    if (std::exchange(_isPrepare, true)) return Log::Error("Attempt to prepare throw when it is already prepared");
    if (startTimer) _timer.Start();
}

void AttackGrenadeModule::CancelPrepare() {
    _isPrepare = false;
    _timer.Stop();
}

void AttackGrenadeModule::Attack(const Vector3& direction) {
    if (!_isPrepare) return;
    // Comes before CancelPrepare, since BeforeLaunch reads the timer that it stops.
    Throw(direction, farAway);
    CancelPrepare();
}

void AttackGrenadeModule::BeforeLaunch(BulletProjectile& grenade) {
    // A burning fuse carries on in flight: 3 seconds with 1.2 spent in the hand leave 1.8. A timer
    // that is not running gives the full duration.
    dynamic_cast<BulletGrenade&>(grenade).ActivateTimer(_timer.IsActive() ? _timer.RemainingTime : _timer.Duration);
}
