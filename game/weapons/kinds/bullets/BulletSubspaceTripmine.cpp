/*
 * Takes a mine from its first contact through rest and arming to its explosion. Hit starts the
 * Fixing task, which waits until the body lies still, freezes it, and starts two delayed tasks
 * that arm it for others and for its owner. OnPhysicsStep then polls the trigger zone and calls
 * Explode. The tasks share one token, which Disarm cancels, so that a new launch, an explosion or
 * a reset ends whatever still waits.
 */
#include "game/weapons/kinds/bullets/BulletSubspaceTripmine.h"

#include "engine/Engine.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/projectiles/ThrownViews.h"
#include "game/world/interaction/Breakable.h"
#include "game/world/zones/TriggerZoneShooter.h"

using namespace engine;

namespace WeaponSpace {

constexpr float activationDelay = 1;
// The second vector of an event says which one it is.
constexpr Vector3 fixedEvent{1, 0, 0}, explodedEvent{0, 0, 0};

void BulletSubspaceTripmine::OnCreate() {
    BulletProjectile::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletSubspaceTripmine::SetArmingSpeeds(float linear, float angular) {
    _armingLinearSpeed = std::abs(linear);
    _armingAngularSpeed = std::abs(angular);
}

void BulletSubspaceTripmine::Launch(const Vector3& direction) {
    Disarm();
    BulletProjectile::Launch(direction);
}

void BulletSubspaceTripmine::Hit(const Collision&) {
    if (_ctsFixing) return;
    // Linked to the object's lifetime, so destruction ends the tasks even without a call to
    // Disarm. While it is set, further contacts start nothing.
    _ctsFixing = CancellationSource::Linked({LifetimeToken()});
    Fixing(_ctsFixing->Token()).Forget();
}

bool BulletSubspaceTripmine::LiesStill() const {
    return Length(_rigidbody->Velocity()) <= _armingLinearSpeed &&
           Length(_rigidbody->AngularVelocity()) <= _armingAngularSpeed;
}

Task<> BulletSubspaceTripmine::Fixing(CancellationToken token) {
    bool isRighted = false;  // once, since it may be wedged
    // Counts unbroken rest: at 0.02 s a step, a duration of 0.5 takes about 25 still steps in a
    // row, and one faster step starts again from 0. A duration of 0 locks it at the first contact.
    for (float still = 0; still < _armingDuration; still = LiesStill() ? still + Time::FixedDelta() : 0) {
        co_await NextPhysicsStep(token);
        // Above 0.5 means tilted by less than 60 degrees.
        const bool isUpright = (_rigidbody->Rotation() * Up).y > 0.5f;
        if (still > 0.1f && !isUpright && !std::exchange(isRighted, true)) _rigidbody->SetRotation(Identity);
    }
    const Vector3 position = _rigidbody->Position();
    const Quaternion rotation = _rigidbody->Rotation();
    SetFreez(true);
    StopAutoRelease();
    Object().SetPose(position, rotation);
    // If what lies under the mine can break, its breaking sets the mine off.
    const auto ground = Physics::Raycast(position, -Up, 0.5f, Expandings::EnvironmentMask());
    if (const auto breakable = ground ? ground->collider->Object().GetInParents<Breakable>() : nullptr) {
        _support = breakable->OnBreakEvent.Subscribe([this] { Explode(); });
    }
    SendToServer({position, fixedEvent, EulerAngles(rotation)});

    // Both delays run side by side from here. With an owner delay of 2, the trigger goes on after
    // 1 s, but the owner sets it off only after 3.
    ActivateForOtherPlayers(token).Forget();
    ActivateForOwner(token).Forget();
}

Task<> BulletSubspaceTripmine::ActivateForOtherPlayers(CancellationToken token) {
    co_await Delay(activationDelay, token);
    _triggerZone->SetActive(true);
}

Task<> BulletSubspaceTripmine::ActivateForOwner(CancellationToken token) {
    if (_ownerActivationDelay > 0) co_await Delay(_ownerActivationDelay, token);
    _view->PlayFixed();
    co_await Delay(activationDelay, token);
    _isOwnerArmed = true;
}

// Asked in each step, since who is immortal or frozen when they come isn't for long. The trigger is on only between the
// arming and the explosion.
void BulletSubspaceTripmine::OnPhysicsStep() {
    const TriggerZoneShooter& zone = *_triggerZone;
    if (!zone.IsTriggered()) return;
    const auto isBody = [](const Ref<HitBoxesOwner>& owner) {
        return owner && owner->IsActive() && !owner->Object().Get<Breakable>();
    };
    const auto isAlive = [](const Ref<OwnerShooterController>& player) { return player && player->IsAlive(); };
    if (std::ranges::any_of(zone.InsideHitBoxesOwners(), isBody) || !zone.InsideRigidbodies().empty() ||
        (_isOwnerArmed && std::ranges::any_of(zone.InsideOwners(), isAlive))) {
        Explode();
    }
}

void BulletSubspaceTripmine::Explode() {
    // Comes first, since it drops the subscription to the support: the blast may break that very
    // thing, which would call Explode again.
    Disarm();
    _view->Explode();
    const Vector3 position = Object().Position();
    const HitOverlap reached = Reach(position);
    DealBlast(attack, reached, position, _damageFalloffCurve);
    Expandings::KnockBackInDirection(reached, position, Up, _tossPower, _explosionRadius, true, true);
    SendToServer({position, explodedEvent});
}

void BulletSubspaceTripmine::Disarm() {
    // The member is emptied before the cancel, so the next contact can start a new fixing.
    if (const auto fixing = std::exchange(_ctsFixing, std::nullopt)) fixing->Cancel();
    _isOwnerArmed = false;
    _support = {};
    _triggerZone->SetActive(false);
}

void BulletSubspaceTripmine::Reset() {
    Disarm();
    BulletProjectile::Reset();
}

}  // namespace WeaponSpace
