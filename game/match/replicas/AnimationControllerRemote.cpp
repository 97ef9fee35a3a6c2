/*
 * Infers steps, falls and jumps of a remote body from how its position changes. Each frame
 * OnUpdate turns the movement into animation speeds and step sounds, while each physics step
 * probes for the ground. Both report to SetGround, which plays landings and starts JumpIfRising
 * when the body takes off. They share the ground flag and the highest point of the flight.
 */
#include "game/match/replicas/AnimationControllerRemote.h"

#include "engine/physics/Physics.h"

using namespace engine;

static constexpr float standingSpeed = -1;  ///< what the animation takes for standing on the ground
static constexpr float leastJump = 0.13f;   ///< a kerb lifts the body less, once it is off the ground
static constexpr int stepsToRise = 10;      ///< rising within this many steps is a jump, not a fall

void AnimationControllerRemote::OnCreate() { _animation = Object().Get<AnimationOutsideWeapons>(); }

// Otherwise the way covered while disabled would count as one huge step.
void AnimationControllerRemote::OnEnable() {
    _lastPosition = Object().Position();
    _maxYOnAir = _lastPosition.y;
}

void AnimationControllerRemote::ChangeCrouch(bool enabled) {
    _soundsController->SetIsCrouch(enabled);
    _animation->ChangeCrouch(enabled);
}

void AnimationControllerRemote::ChangeClimbing(bool enabled) {
    _isClimbing = enabled;
    _soundsController->SetIsClimbing(enabled);
    _animation->ChangeClimbing(enabled);
}

void AnimationControllerRemote::OnUpdate() {
    // The movement along the body's own axes: after 0.1 forward the last position lies at z =
    // -0.1, which the minus turns into 0.1.
    const Vector3 movement = -_rotateBody->PointToLocal(_lastPosition);
    if (_isGround) _soundsController->AddMoveHorizontalOffset(Length(Vector2(movement.x, movement.z)));
    if (_isClimbing) _soundsController->AddMoveVerticalOffset(std::abs(movement.y));
    const float seconds = Time::Delta();
    _animation->SetMovement(movement, seconds);
    float speed = seconds > 0 ? movement.y / seconds : 0;
    // Only the ground without climbing counts as standing; a climber who pauses keeps a speed near
    // zero.
    if (std::abs(speed) < 0.05f && _isGround && !_isClimbing) speed = standingSpeed;
    _animation->SetSpeedVertical(speed);

    // The smoothed way of a player who keeps jumping turns above the floor, without touching it.
    const float rise = Object().Position().y - _lastPosition.y;
    if (rise > 0 && _isFalling && !_isGround) {
        // Counts as a touch of the floor: the first call plays the landing from the old peak, the
        // second restarts the peak and the watch for a jump.
        SetGround(true);
        SetGround(false);
    }
    // A frame without vertical movement leaves the direction as it was.
    if (rise != 0) _isFalling = rise < 0 && !_isClimbing;
    _lastPosition = Object().Position();
}

void AnimationControllerRemote::OnPhysicsStep() {
    static const LayerMask ground =
        Layers::All & ~Layers::Mask({"Ignore Player", "Player", "Ignore Weapons And Player", "Hit Box"});
    const Vector3 position = Object().Position();
    // The sphere's lowest point starts 0.05 above the object's position and ends 0.1 below it, so
    // small gaps still count as ground.
    SetGround(Physics::SphereCast(position + Up * 0.3f, 0.25f, -Up, 0.15f, ground, TriggerQuery::Ignore).has_value());
    if (!_isGround) _maxYOnAir = std::max(_maxYOnAir, position.y);
    _animation->SetIsGround(_isGround);
}

void AnimationControllerRemote::SetGround(bool isGround) {
    if (std::exchange(_isGround, isGround) == isGround) return;
    if (isGround) return _soundsController->Landing(_maxYOnAir - Object().Position().y);
    // Has to come before JumpIfRising, which measures the rise from here.
    _maxYOnAir = Object().Position().y;
    JumpIfRising().Forget();
}

// Ends at the first jump, on landing, on climbing or after the last step. OnPhysicsStep raises the
// peak that it watches.
Task<> AnimationControllerRemote::JumpIfRising() {
    const float start = _maxYOnAir;
    for (int look = 0; look < stepsToRise && !_isGround && !_isClimbing; ++look) {
        if (_maxYOnAir > start + leastJump) {
            _soundsController->Jump();
            co_return _animation->Jump();
        }
        co_await NextPhysicsStep(LifetimeToken());
    }
}
