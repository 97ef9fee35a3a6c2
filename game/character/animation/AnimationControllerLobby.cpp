#include "game/character/animation/AnimationControllerLobby.h"

using namespace engine;

void AnimationControllerLobby::UpdateMotion() {
    const MotionIndicators& motion = _body->MotionIndicators();
    // Only the forward axis is used, since the model itself is turned.
    _animationOutside->SetMotion({0, motion.SpeedHorizontal()});
    // A body climbing down still faces the wall.
    const Vector3 direction = motion.IsClimbing() ? motion.BodyDirection() : motion.MoveDirection();
    // Standing still gives no direction to look in, so the last facing stays.
    if (Same(direction, Zero)) return;
    // At rate 0.2, a 0.02 s frame closes 0.4% of the remaining turn.
    _bodyModel->SetRotation(Slerp(_bodyModel->Rotation(), LookRotation(direction), _rotationRate * Time::Delta()));
}
