/*
 * Moves a dummy between two points in physics steps, pausing at each end. Each step of Walk moves
 * the body, turns it, tilts the head's aim target and feeds the same movement to sounds and
 * animation. A dead, frozen or pausing dummy gets zero movement instead.
 */
#include "game/world/training/MannequinPatrol.h"

#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "game/character/animation/AimRig.h"
#include "game/character/animation/AnimationOutside.h"
#include "game/world/audio/RemoteSoundsController.h"
#include "game/world/training/Mannequin.h"

using namespace engine;

static constexpr Vector3 headPivot{0, 0.6f, 0};

void MannequinPatrol::OnCreate() {
    _mannequin = Object().Get<Mannequin>();
    _rigidbody = Object().Get<Rigidbody>();
    _animation = Object().Get<AnimationOutside>();
    _soundsController = Object().Get<RemoteSoundsController>();
}

void MannequinPatrol::OnStart() {
    const auto rig = Object().GetInChildren<AimRig>(true);
    if (!rig) return;
    _rotateHead = SceneObject::Create("Patrol Rotate Head", &Object());
    _rotateHead->SetLocalPosition(headPivot);
    SceneObject& target = SceneObject::Create("Patrol Aim Target", &*_rotateHead);
    // A child of the pivot, so tilting the pivot swings this point up or down and the rig follows
    // it.
    target.SetLocalPosition({-0.21f, 0.18f, 7});
    rig->_target = target;
    if (!rig->_spine) Log::Error("[MannequinPatrol] Start: Failed to build aiming rig.");
}

void MannequinPatrol::OnDisable() {
    if (_animation) _animation->SetMovement(Zero, Time::FixedDelta());
}

void MannequinPatrol::OnPhysicsStep() {
    const float deltaTime = Time::FixedDelta();
    if (_mannequin->IsAlive() && !_mannequin->FreezeController().IsFrozen()) {
        if (_pauseRemaining <= 0) return Walk(deltaTime);
        // Runs down only while the dummy is alive and unfrozen; ice prolongs the pause.
        _pauseRemaining -= deltaTime;
    }
    _animation->SetMovement(Zero, deltaTime);
}

void MannequinPatrol::Walk(float deltaTime) {
    const bool hasWay = _pointA && _pointB;
    const Vector3 position = _rigidbody->Position();
    Vector3 target = hasWay ? (_movingToB ? _pointB : _pointA)->Position() : position;
    // Keeps the body's own height, so points placed higher or lower only steer it horizontally.
    target.y = position.y;
    const Vector3 next = MoveTowards(position, target, _speed * deltaTime), step = next - position;

    const bool watches = _lookMode == LookMode::FixedPoint && _lookPoint;
    const Vector3 facing = ProjectOnPlane(watches ? _lookPoint->Position() - next : step, Up);
    // A facing shorter than 0.01 gives no usable direction, so the body keeps its rotation, as
    // when it stands still without a look point.
    const Quaternion rotation = SqrLength(facing) > 0.0001f ? LookRotation(facing) : _rigidbody->Rotation();
    _rigidbody->MoveTo(next, rotation);
    _soundsController->AddMoveHorizontalOffset(Length(step));

    if (_rotateHead) {
        const Vector3 look = watches ? _lookPoint->Position() - (next + headPivot) : Zero;
        // Only the pitch is needed, as the body already turns sideways: a look of (0, 3, 4) rises
        // about 37 degrees.
        const float rise = SqrLength(look) > 0.0001f ? std::atan2(look.y, std::hypot(look.x, look.z)) : 0;
        _rotateHead->SetLocalRotation(Euler(-glm::degrees(rise), 0, 0));
    }

    // Turned into the body's own space, so walking past a look point can animate as a sidestep.
    _animation->SetMovement(glm::inverse(rotation) * step, deltaTime);
    _animation->SetSpeedVertical(-1);
    _animation->SetIsGround(true);

    if (!hasWay || Distance(next, target) > 0.01f) return;
    _movingToB = !_movingToB;
    const float shortest = std::max(0.f, _endPauseRange.x);
    // The lower bound also limits the upper one: a range of (2, 1) always gives 2, and negative
    // values give no pause.
    _pauseRemaining = Random::Shared().Range(shortest, std::max(shortest, _endPauseRange.y));
}
