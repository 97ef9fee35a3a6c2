/*
 * Answers questions about the motion by reading MotionController's private state at the time of
 * the call. Nothing is stored here apart from the events, which GroundController and
 * MotionController raise. Speeds are worked out from the displacement summed so far, so during an
 * update they cover only what has been added up to then.
 */
#include "game/character/motion/MotionIndicators.h"

#include "game/character/motion/MotionController.h"

using namespace engine;

static float HorizontalLength(const Vector3& v) { return Length(Vector2(v.x, v.z)); }

CharacterCapsule& MotionIndicators::CharacterController() const { return _body.Capsule(); }
const PlayerMotionData& MotionIndicators::PositionData() const { return _body._positionData; }
float MotionIndicators::ExternalDrag() const { return _body._dragExternal; }

MotionState MotionIndicators::State() const { return _body._state; }
bool MotionIndicators::IsGrounded() const { return _body._ground.IsGrounded(); }
bool MotionIndicators::IsRun() const { return _body.Move.IsRun(); }
float MotionIndicators::RunBlend() const { return _body.Move.RunBlend(); }
bool MotionIndicators::IsCrouch() const { return _body._positionData.isCrouch; }

float MotionIndicators::StepLeft() const {
    // Crouching scales body and eyes alike, so the capsule's share of its full height tells where
    // the eyes belong. With standing height 2 and eyes at 1.6, a capsule of 1 expects them at 0.8;
    // eyes at 0.6 have 0.2 left.
    const float height = _body._capsule->Height() / _body._standing.height;
    return _body._standing.eyes.y * height - _body.RotateVertical->LocalPosition().y;
}

float MotionIndicators::SpeedMove() const { return HorizontalLength(_body.VelocityOfFrame()); }

float MotionIndicators::SpeedHorizontal() const {
    if (Time::Delta() == 0) return 0;
    return HorizontalLength(_body.VelocityOfFrame() + _body._velocityExternal);
}

float MotionIndicators::SpeedVertical() const {
    if (IsGrounded()) return -1;
    return Time::Delta() == 0 ? 0 : _body._gravity.Velocity() + _body.VelocityOfFrame().y;
}

Vector3 MotionIndicators::BodyDirection() const { return _body.RotateHorizontal->Forward(); }
Vector3 MotionIndicators::LookDirection() const { return _body.RotateVertical->Forward(); }

Vector2 MotionIndicators::RelativeMoveDirection() const { return _body._inputMotion.move; }

Vector3 MotionIndicators::MoveLocalDirection() const {
    const Vector2 move = RelativeMoveDirection();
    // A diagonal of (1, 1) becomes about (0.71, 0.71), so it is no faster than straight ahead.
    return Normalized(Vector3(move.x, 0, move.y));
}

// Turned by the yaw object only, so looking up or down doesn't tilt the direction.
Vector3 MotionIndicators::MoveDirection() const { return _body.RotateHorizontal->VectorToWorld(MoveLocalDirection()); }
