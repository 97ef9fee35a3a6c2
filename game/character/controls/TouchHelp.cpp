/*
 * Helps touch players by turning the view to a target, attacking and jumping for them. The common
 * base finds the mobile input and tracks the current weapon; the aiming and attacking helpers take
 * their candidate from AutoCombatController. Aiming turns the body directly, whereas attacking and
 * jumping act through override buttons that imitate a finger. Both of these run as asynchronous
 * processes started and stopped from physics steps, and an optional cancellation source marks
 * which process owns the button.
 */
#include "game/character/controls/TouchHelp.h"

#include "engine/device/DeviceProfile.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/NewPlayerBuff.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/touch/InputListeneerMobile.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponTraits.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/core/modules/AttackModule.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

static ControlSettingsData& ControlSettings() { return DataBase::PlayerData().settings.controlSettings; }

static std::optional<AutoCombatController::CombatTargetInfo> ClosestTarget() {
    const auto search = AutoCombatController::Instance();
    return search ? search->ClosestTarget() : std::nullopt;
}

void TouchHelp::OnStart() {
    if (!DeviceProfile::Current().IsPhone()) return Object().SetActive(false);
    _inputListeneer = InputListeneerMobile::Expect();
    // Without mobile input the pointer stays null, which the derived helpers test before they act.
    if (!_inputListeneer) return;
    const auto take = [this](Ref<WeaponOwner> weapon) {
        _currentWeapon = weapon;
        OnChangeWeapon();
    };
    _weaponsController->OnChangeCurrentWeaponEvent.Subscribe(*this, take);
    // The event only reports changes, so the weapon already in hand is taken here.
    take(_weaponsController->CurrentWeapon());
}

bool TouchHelp::IsAiming() const { return _currentWeapon && _currentWeapon->IsAiming(); }

// Aiming

void AutoAimController::Forget() {
    StopAllRoutines();
    _target = _nextTarget = std::nullopt;
}

void AutoAimController::OnPhysicsStep() {
    // The costly visibility test runs in physics steps; OnLateUpdate only checks that the target
    // is still active.
    if (_target && !(_target->IsActive() && AutoCombatController::IsVisible(*_target->Target()))) _target.reset();
}

void AutoAimController::OnLateUpdate() {
    if (!_inputListeneer || !_inputListeneer->Rotation.IsActive() || !ControlSettings().isToggleAutoAim) return;
    const auto player = PlayerShooterComponents::Instance();
    const auto shooter = player ? player->_ownerShooterController : nullptr;
    if (!Camera::Main() || !shooter || !shooter->IsActiveAndEnabled() || !shooter->IsAlive()) return;
    if (_target && !_target->IsActive()) _target.reset();
    if (!IsAiming()) return;
    ChooseTarget();
    if (_target) TurnToTarget(shooter->OwnerController());
}

void AutoAimController::ChooseTarget() {
    const auto candidate = ClosestTarget();
    if (!candidate || !candidate->IsActive()) return;
    // Turning towards another enemy selects that one.
    const InputRotation& look = InputListeneer::InputRotation();
    const bool immediately = look.isActiveRotationMobile && SqrLength(look.rotate) > 1e-6f &&
                             (!_target || AutoCombatController::Alignment(*candidate->Target()) >
                                              AutoCombatController::Alignment(*_target->Target()));
    // A candidate is passed on when there is no target, when it differs from the last one
    // requested, or when the player pulls towards it. A candidate that is already waiting is not
    // passed on again, so its delay runs on undisturbed.
    if (!_target || candidate != _nextTarget || (immediately && candidate != _target)) {
        ChangeTarget(*candidate, immediately);
    }
}

void AutoAimController::ChangeTarget(const CombatTargetInfo& newTarget, bool immediately) {
    if (!immediately && _target && _nextTarget == newTarget) return;
    _nextTarget = newTarget;
    // Stops the delay of an earlier request. If B is waiting while A is the target and A becomes
    // the candidate again, A replaces B here and the target stays A.
    StopAllRoutines();
    if (!_target || immediately) {
        _target = _nextTarget;
    } else {
        StartRoutine(ChangeLater());
    }
}

Routine AutoAimController::ChangeLater() {
    co_yield RoutineWait::Seconds(_changeTargetTime);
    _target = _nextTarget;
}

void AutoAimController::TurnToTarget(OwnerController& body) {
    // The stored distances date from an earlier camera pose and must be refreshed before the
    // comparison.
    _target->Update();
    const float bonus = NewPlayerBuff::GetAimMultiplier(), radius = bonus * _aimMagnetDistance;
    // A radius of 0 also returns here, so the division below has a positive divisor. Written as a
    // negation, the test rejects a NaN offset too.
    if (!(_target->OffsetDistance() < radius)) return;

    const SceneObject& eye = Camera::Main()->Object();
    const Vector3 view = eye.Forward(), way = Normalized(_target->Target()->Position() - eye.Position());
    const auto elevation = [](const Vector3& v) { return glm::degrees(std::asin(std::clamp(v.y, -1.f, 1.f))); };
    // Holds degrees: x is how far the view is above the target, y the signed turn around the
    // vertical axis. Looking 10 degrees up at a target 4 degrees up gives an x of 6.
    const Vector2 error{elevation(view) - elevation(way),
                        SignedAngle(ProjectOnPlane(view, Up), ProjectOnPlane(way, Up), Up)};
    if (Length(error) < 0.01f) return;

    // Runs from 0 at the edge of the radius to 1 at its centre, and picks the speed from the
    // curve.
    const float closeness = 1 - _target->OffsetDistance() / radius;
    const float speed = std::max(0.f, bonus * _rotationCurve.Evaluate(closeness) * _rotationSpeed);
    const float share = 1 - std::exp(-std::max(0.f, bonus * _aimResponse) * Time::Delta());
    // The smaller of two steps wins: constant speed far away, a share of the error close by. With
    // an error of 5 degrees, a speed of 30 per second, a response of 10 and a frame of 0.02
    // seconds, they are 0.6 and about 0.91, so it turns by 0.6. The share stays below 1, so the
    // view doesn't overshoot.
    body.ApplyAutoRotation(MoveTowards(Vector2(0), error, std::min(speed * Time::Delta(), Length(error) * share)));
}

// Attacking

void AutoAttackingController::OnStart() {
    TouchHelp::OnStart();
    if (!_inputListeneer) return;
    // The physics step returns early while inactive and would not stop a running attack, so these
    // events do it.
    const auto stopWhenOff = [this](auto...) {
        if (!IsActive()) ResetAttacking();
    };
    ControlSettings().OnUpdate.Subscribe(*this, stopWhenOff);
    InputListeneer::OnSwitchActiveInputEvent().Subscribe(*this, stopWhenOff);
}

void AutoAttackingController::OnDisable() {
    ResetAttacking();
    // StopAttacking clears the button only if a process was running; here it is cleared
    // regardless.
    if (_inputListeneer) _inputListeneer->Weapon.SetAtackOverrideInputButton({});
}

void AutoAttackingController::OnChangeWeapon() {
    ResetAttacking();
    // Ends the subscription to the previous weapon, even when there is no new one.
    _weaponReset = {};
    if (_currentWeapon) _weaponReset = _currentWeapon->OnResetEvent.Subscribe([this] { ResetAttacking(); });
}

bool AutoAttackingController::IsActive() const {
    return _inputListeneer && _inputListeneer->Weapon.IsActive() && ControlSettings().isToggleAutoShooting;
}

bool AutoAttackingController::CanAutoAttack() const {
    const auto* conditions = dynamic_cast<const IAutoAttackConditions*>(_currentWeapon.Get());
    // A weapon that doesn't implement the conditions has none to fail.
    return _currentWeapon && (!conditions || conditions->CanAutoAttack());
}

AutoAttackProfile::AutoAttackSettings AutoAttackingController::Settings() const {
    if (!_currentWeapon) return {};
    return _currentWeapon->Data().autoAttackProfile.CurrentSettings();
}

bool AutoAttackingController::HasTargetInZone() const {
    const auto target = ClosestTarget();
    // Expects a current weapon; the physics step checks that before calling.
    const auto* attack = _currentWeapon->GetModule<AttackModule>();
    if (!attack || !target || !target->Target()) return false;
    // The third person's camera stands behind the player, further away than a knife reaches. The smallest distance
    // still counts from it: there is no button for what a launcher doesn't fire by itself.
    const Vector3 start = attack->FinalRayPont().Position();
    const auto zone = Settings();
    // The minimum is measured from the camera, the maximum from the weapon's ray point. For a
    // range of 1 to 3, a target 5 from the camera and 2 from the ray point is inside.
    if (target->OffsetDistance() >= zone.magnetDistance || target->Distance() <= zone.distance.Min ||
        Distance(start, target->Target()->Position()) >= zone.distance.Max) {
        return false;
    }
    // That camera also sees over the cover which the shot would hit.
    return AutoCombatController::HasFreeWay(start, *target->Target());
}

void AutoAttackingController::OnPhysicsStep() {
    if (!IsActive()) return;
    const bool hasProfile = _currentWeapon && _currentWeapon->Data().autoAttackProfile.IsActive();
    const bool shouldAttack = hasProfile && CanAutoAttack() && HasTargetInZone();
    shouldAttack ? StartAttacking() : StopAttacking();
    if (!hasProfile) return;
    const float duration = Settings().duration / NewPlayerBuff::GetAimMultiplier();
    // The charge fills while a process exists and drains at the same rate after it stops. A
    // duration of 0.5 with a multiplier of 1 and steps of 0.02 adds 0.04 per step, full after
    // about 25; a duration of 0 fills it in one step.
    _chargeProgress =
        MoveTowards(_chargeProgress, _ctsShooting ? 1 : 0, duration > 0 ? Time::FixedDelta() / duration : 1);
}

void AutoAttackingController::StartAttacking() {
    if (!_ctsShooting) Shooting(_ctsShooting.emplace()).Forget();
}

void AutoAttackingController::StopAttacking() {
    // The field is emptied before cancelling, so the process finds either nothing or its successor
    // when it resumes.
    const auto shooting = std::exchange(_ctsShooting, std::nullopt);
    if (!shooting) return;
    _inputListeneer->Weapon.SetAtackOverrideInputButton({});
    shooting->Cancel();
}

void AutoAttackingController::ResetAttacking() {
    StopAttacking();
    // Unlike a plain stop, which lets the charge drain, this makes the next attack charge from the
    // start.
    _chargeProgress = 0;
}

Task<> AutoAttackingController::Shooting(CancellationSource source) {
    WeaponSection& input = _inputListeneer->Weapon;
    InputButton button;
    // Keeps a copy of what was last sent, from which the end of the process knows what it still
    // has to release.
    const auto send = [&](const InputButton& state) { input.SetAtackOverrideInputButton(button = state); };
    const CancellationToken token = source.Token();
    try {
        // The exact comparison works because MoveTowards ends on its target value.
        co_await WaitUntil([this] { return _chargeProgress == 1 && CanAutoAttack(); }, token);
        if (Settings().isHoldMode) {
            send({.pressDown = true, .pressed = true});
            // When the weapon can't attack any more, the hold ends normally and the button is
            // released below. A later physics step can then start a new process.
            co_await WaitUntil([this] { return !CanAutoAttack() || !Settings().isHoldMode; }, token);
        } else {
            // One click is a frame pressed, a frame released, then nothing until the interval is
            // over. Only an exception, such as cancellation, leaves this loop.
            while (true) {
                co_await WaitUntil([this] { return CanAutoAttack(); }, token);
                send({.pressDown = true, .pressed = true});
                co_await NextFrame(token);
                send({.pressUp = true});
                co_await NextFrame(token);
                send({});
                co_await Delay(Settings().clickInterwal, token);
            }
        }
    } catch (const OperationCanceled&) {
        // The release follows either way.
    }
    // A process that was stopped resumes a frame later, when the button may belong to its successor.
    const auto isCurrent = [&] { return !_ctsShooting || _ctsShooting == source; };
    if (button.pressed && isCurrent()) {
        send({.pressUp = true});
        // Waits without the token, since a cancelled one would cut short the frame in which the
        // release can be read.
        co_await NextFrame();
    }
    // Also covers a cancellation that came between the release and its clearing.
    if (button.pressUp && isCurrent()) send({});
    // A successor's source must stay, or that process could no longer be stopped.
    if (_ctsShooting == source) _ctsShooting.reset();
}

// Jumping

void AutoJumpController::OnPhysicsStep() {
    if (!_inputListeneer) return;
    if (!IsAiming() && FacesLedge()) {
        StartJumping();
    } else {
        StopJumping();
    }
}

void AutoJumpController::OnDisable() {
    StopJumping();
    if (_inputListeneer) _inputListeneer->Motion.SetJumpOverrideInputButton({});
}

bool AutoJumpController::FacesLedge() const {
    const MotionIndicators& motion = _ownerController->MotionIndicators();
    if (!motion.IsGrounded() || motion.SpeedHorizontal() <= 0) return false;
    const CharacterCapsule& capsule = motion.CharacterController();
    const auto probe = [&](const Vector3& fromFeet, const Vector3& direction, float length) {
        return Physics::Raycast(motion.PositionData().position + fromFeet, direction, length,
                                WeaponSpace::Expandings::GroundMask(), TriggerQuery::Ignore);
    };
    const auto isWalkable = [&](const RaycastHit& hit) { return Angle(hit.normal, Up) <= capsule.slopeLimit; };

    const Vector3 ahead = motion.MoveDirection();
    const auto face = probe(Up * _rayUpOffset, ahead, _jumpdistance);
    // A jump needs a steep face at the lower height and nothing at jump height. A walkable slope
    // needs no jump, and a hit by the upper ray means the obstacle is too high.
    if (!face || isWalkable(*face) || probe(Up * _jumpHeight, ahead, _jumpdistance)) return false;
    const auto top =
        probe(Up * _jumpHeight + ahead * _jumpdistance, -Up, _jumpHeight - capsule.stepOffset + _rayUpOffset);
    return top && isWalkable(*top);
}

void AutoJumpController::StartJumping() {
    // The source exists as long as the press is wanted, so further steps that face the ledge don't
    // press again.
    if (!_ctsJumping) Jumping(_ctsJumping.emplace().Token()).Forget();
}

void AutoJumpController::StopJumping() {
    if (const auto jumping = std::exchange(_ctsJumping, std::nullopt)) jumping->Cancel();
}

Task<> AutoJumpController::Jumping(CancellationToken token) {
    MotionSection& input = _inputListeneer->Motion;
    input.SetJumpOverrideInputButton({.pressDown = true, .pressed = true});
    // Started in a physics step, this resumes before the same frame's update, in which the body reads the button.
    co_await EndOfFrame();
    // Drops pressDown, so the press begins once and is then merely held.
    input.SetJumpOverrideInputButton({.pressed = true});
    // The token is polled here and not passed to the wait, so cancelling continues with the
    // release instead of throwing.
    co_await WaitUntil([&] { return token.IsCancelled(); });
    // A later physics step may already have started the next press, which must not be released.
    if (!_ctsJumping) input.SetJumpOverrideInputButton({.pressUp = true});
    // Leaves the release in place for a frame before the override is cleared.
    co_await NextFrame();
    if (!_ctsJumping) input.SetJumpOverrideInputButton({});
}
