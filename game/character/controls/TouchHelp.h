// Touch screen assists: auto-aim, auto-attack and auto-jump. Each sits on its own object, which it deactivates on PC.
#pragma once

#include "engine/math/Curve.h"
#include "engine/tasks/Task.h"
#include "game/character/controls/AutoCombatController.h"
#include "game/input/AutoAttackProfile.h"

class InputListeneerMobile;
class OwnerController;
class WeaponOwner;
class WeaponsController;

class TouchHelp : public engine::Component {
public:
    // Set by the scene
    engine::Ref<WeaponsController> _weaponsController;

    void OnStart() override;

protected:
    /// Also called at start. The weapon may be null.
    virtual void OnChangeWeapon() = 0;
    bool IsAiming() const;

    InputListeneerMobile* _inputListeneer = nullptr;  ///< null unless it has started with a touch screen
    engine::Ref<WeaponOwner> _currentWeapon;
};

/// Pulls the view towards an enemy near the crosshair, while the player aims.
class AutoAimController : public TouchHelp {
public:
    using CombatTargetInfo = AutoCombatController::CombatTargetInfo;

    // Set by the scene
    float _changeTargetTime = 0.2f;
    float _aimMagnetDistance = 2;  ///< metres around the ray of the view
    float _rotationSpeed = 20;     ///< degrees a second, at most
    float _aimResponse = 12;       ///< per second
    engine::Curve _rotationCurve;  ///< speed factor, from the magnet's rim (0) to the ray (1)

    /// Switches after a delay, unless there is no target yet.
    void ChangeTarget(const CombatTargetInfo& newTarget, bool immediately);

    void OnPhysicsStep() override;
    void OnLateUpdate() override;
    void OnDisable() override { Forget(); }

private:
    void OnChangeWeapon() override { Forget(); }
    void Forget();
    void ChooseTarget();
    void TurnToTarget(OwnerController& body);
    engine::Routine ChangeLater();

    std::optional<CombatTargetInfo> _target;
    std::optional<CombatTargetInfo> _nextTarget;
};

/// Presses the attack button once an enemy has been in the weapon's zone for long enough.
class AutoAttackingController : public TouchHelp {
public:
    void StartAttacking();
    void StopAttacking();
    /// Also forgets how long the enemy has been there.
    void ResetAttacking();

    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDisable() override;

private:
    void OnChangeWeapon() override;
    bool IsActive() const;
    bool CanAutoAttack() const;
    bool HasTargetInZone() const;
    AutoAttackProfile::AutoAttackSettings Settings() const;
    engine::Task<> Shooting(engine::CancellationSource source);

    std::optional<engine::CancellationSource> _ctsShooting;
    engine::Subscription _weaponReset;
    float _chargeProgress = 0;
};

/// Presses the jump button before a ledge that the body can get onto.
class AutoJumpController : public TouchHelp {
public:
    // Set by the scene
    engine::Ref<OwnerController> _ownerController;
    float _jumpdistance = 1;    ///< how far ahead it looks
    float _jumpHeight = 1.5f;   ///< of the highest ledge
    float _rayUpOffset = 0.2f;  ///< anything lower is not an obstacle

    void OnPhysicsStep() override;
    void OnDisable() override;

private:
    void OnChangeWeapon() override {}
    bool FacesLedge() const;
    void StartJumping();
    void StopJumping();
    engine::Task<> Jumping(engine::CancellationToken token);

    std::optional<engine::CancellationSource> _ctsJumping;
};
