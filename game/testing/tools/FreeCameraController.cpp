/*
 * Flies its object by easing towards targets that the input sets. OnStart takes the object's
 * present angles as the targets, so the view does not jump; Rotate then shifts the targets and
 * eases the real angles after them, while Move eases a velocity and adds it to the position.
 * Rotate comes before Move, so the flight follows this frame's heading.
 */
#include "game/testing/tools/FreeCameraController.h"

#include "engine/input/Input.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/InputListeneer.h"

using namespace engine;

namespace {

/// One frame of a critically damped spring, which never passes its goal.
template <class T>
T SmoothDamp(const T& current, const T& goal, T& speed, float smoothTime) {
    // The lower bound keeps the division finite when the smoothing time is zero.
    const float omega = 2 / std::max(smoothTime, 1e-4f), x = omega * Time::Delta();
    // Approximates exp(-x) and stays between 0 and 1 for any frame length: 0.2 s of smoothing and
    // a 0.02 s frame give x = 0.2 and a decay of about 0.819.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const T change = current - goal, step = (speed + omega * change) * Time::Delta();
    const T next = goal + (change + step) * decay;
    // Positive when next lies beyond the goal: from 0 to 10, a next of 11 gives 10 * 1.
    const bool hasPassed = glm::dot(goal - current, next - goal) > 0;
    speed = hasPassed ? T(0) : (speed - omega * step) * decay;
    return hasPassed ? goal : next;
}

float SmoothAngle(float current, float target, float& speed, float smoothTime) {
    // Takes the shorter way round: from 350 to 10 the remainder is 20, so the goal becomes 370 and
    // not a turn back by 340.
    return SmoothDamp(current, current + std::remainder(target - current, 360.f), speed, smoothTime);
}

}  // namespace

void FreeCameraController::OnStart() {
    const Vector3 angles = Object().EulerAngles();
    _angleX = std::remainder(angles.x, 360.f);  // looking up reads as nearly 360, far beyond the limits
    _angleY = angles.y;
    Input::LockCursor(true);
    InputListeneer::Switch(PlayerInputType::Movement, true);
    InputListeneer::Switch(PlayerInputType::Rotation, true);
    if (const auto player = PlayerComponents::Instance()) player->_ownerController->Object().SetActive(false);
}

void FreeCameraController::OnUpdate() {
    SpeedAdjust();
    if (Input::IsCursorLocked()) Rotate();
    Move();
    if (Input::WentDown(Button::Escape)) {
        Input::LockCursor(false);
    } else if (Input::WentDown(Button::MouseLeft)) {
        Input::LockCursor(true);
    }
}

void FreeCameraController::SpeedAdjust() {
    const float notches = Input::Scroll().y;
    // The floor keeps the speed above zero; a negative one would reverse the controls.
    if (std::abs(notches) > 0.01f) _maxSpeed = std::max(0.1f, _maxSpeed + notches * _scrollSpeedStep);
}

void FreeCameraController::Rotate() {
    const Vector2 turn = InputListeneer::InputRotation().rotate * (Time::Delta() * _mouseSensitivity * 100);
    // The target itself is clamped, so pushing against a limit stores no excess to undo later.
    _angleX = _pitchLimits.Clamp(_angleX + turn.x);
    _angleY += turn.y;
    const Vector3 angles = Object().EulerAngles();
    Object().SetRotation(Euler(SmoothAngle(angles.x, _angleX, _angleVelocityX, _rotationSmoothTime),
                               SmoothAngle(angles.y, _angleY, _angleVelocityY, _rotationSmoothTime), 0));
}

void FreeCameraController::Move() {
    const InputMotion& input = InputListeneer::InputMotion();
    const bool up = input.jump.pressed || Input::IsHeld(Button::E),
               down = input.crouch.pressed || Input::IsHeld(Button::Q);
    Vector3 direction(input.move.x, float(up) - float(down), input.move.y);
    // Forward plus up has length 1.41 and is cut to 1, while a half-tilted stick keeps its half
    // speed.
    if (Length(direction) > 1) direction = Normalized(direction);
    const Vector3 goal = Object().Rotation() * direction * _maxSpeed * (input.sprint.pressed ? _sprintMultiplier : 1);
    const bool speedsUp = Length(goal) > Length(_currentVelocity) + 0.01f;
    _currentVelocity =
        SmoothDamp(_currentVelocity, goal, _velocityRef, speedsUp ? _accelerationTime : _decelerationTime);
    Object().SetPosition(Object().Position() + _currentVelocity * Time::Delta());
}
