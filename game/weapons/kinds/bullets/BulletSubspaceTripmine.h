// A mine: it tumbles until it lies still, locks in place, arms for others and later for its thrower, and launches
// whoever comes near.
#pragma once

#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/bullets/Explosive.h"

class BulletSubspaceTripmineView;
class TriggerZoneShooter;

namespace WeaponSpace {

class BulletSubspaceTripmine : public BulletProjectile, public Explosive, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<BulletSubspaceTripmineView> _view;
    engine::Ref<TriggerZoneShooter> _triggerZone;

    void SetTossPower(float power) { _tossPower = power; }
    /// It locks in place after this long below both speeds.
    void SetArmingDuration(float seconds) { _armingDuration = seconds; }
    void SetArmingSpeeds(float linear, float angular);
    void SetOwnerActivationDelay(float seconds) { _ownerActivationDelay = std::max(seconds, 0.f); }

    void Launch(const engine::Vector3& direction) override;
    void Explode();

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    void Hit(const engine::Collision&) override;
    void Reset() override;
    void Disarm();

    engine::Task<> Fixing(engine::CancellationToken token);
    bool LiesStill() const;
    engine::Task<> ActivateForOwner(engine::CancellationToken token);
    engine::Task<> ActivateForOtherPlayers(engine::CancellationToken token);

    float _armingLinearSpeed = 0;
    float _armingAngularSpeed = 0;
    float _armingDuration = 0;
    float _ownerActivationDelay = 0;
    float _tossPower = 0;
    std::optional<engine::CancellationSource> _ctsFixing;  ///< from the first contact on
    bool _isOwnerArmed = false;
    engine::Subscription _support;  ///< to the breakable thing on which it lies
};

}  // namespace WeaponSpace
