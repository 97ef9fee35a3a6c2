#include "game/character/camera/CameraOutsideController.h"

#include "engine/Engine.h"
#include "engine/physics/Physics.h"

using namespace engine;

void CameraOutsideController::MoveOut() { Move(_changeRate * Time::Delta()); }

void CameraOutsideController::Move(float shareOut) {
    const Vector3 boom = Object().Rotation() * _offset;
    const Vector3 direction = Normalized(boom);
    float distance = Length(boom);
    Vector3 target = _offset;
    if (auto wall = Physics::SphereCast(Object().Position(), _collisionOffset, direction, distance, _maskObstacles,
                                        TriggerQuery::Ignore)) {
        distance = wall->distance;
        target = Object().PointToLocal(Object().Position() + direction * distance);
    }
    // It moves out smoothly, but in at once, or it would be in the wall meanwhile.
    const Vector3 current = _offsetContainer->LocalPosition();
    const bool isTooFar = SqrLength(current) > SqrLength(target);
    _offsetContainer->SetLocalPosition(isTooFar ? target : Lerp(current, target, shareOut));
    if (std::exchange(_offsetDistance, distance) != distance) OnChangingDistanceEvent.Raise(distance);
}
