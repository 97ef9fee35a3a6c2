/*
 * Casts a sphere along the boom to find the free length, then moves the camera's container towards
 * it and tells subscribers when that length changes.
 */
#include "game/character/camera/CameraOutsideController.h"

#include "engine/Engine.h"
#include "engine/physics/Physics.h"

using namespace engine;

void CameraOutsideController::MoveOut() { Move(_changeRate * Time::Delta()); }

float CameraOutsideController::ReachAt(const Quaternion& rotation) const {
    const Vector3 boom = rotation * _offset;
    // The sphere's radius is the clearance, so the hit distance already leaves room before the
    // wall.
    const auto wall = Physics::SphereCast(Object().Position(), _collisionOffset, boom, Length(boom), _maskObstacles,
                                          TriggerQuery::Ignore);
    return wall ? wall->distance : Length(boom);
}

void CameraOutsideController::Move(float shareOut) {
    const float distance = ReachAt(Object().Rotation());
    const Vector3 target = Normalized(_offset) * distance;
    // It moves out smoothly, but in at once, or it would be in the wall meanwhile.
    const Vector3 current = _offsetContainer->LocalPosition();
    const bool isTooFar = SqrLength(current) > SqrLength(target);
    // With a share of 0 the camera can only come in; at rate 20, a 0.02 s frame covers 0.4 of the
    // way out.
    _offsetContainer->SetLocalPosition(isTooFar ? target : Lerp(current, target, shareOut));
    // Reports the length aimed for, which the camera may not have reached yet.
    if (std::exchange(_offsetDistance, distance) != distance) OnChangingDistanceEvent.Raise(distance);
}
