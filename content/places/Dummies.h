// What is shot at where players practise.
#pragma once

#include "content/places/Blocks.h"

class Mannequin;
class MannequinPatrol;
class Target;
class Unit;

namespace Content {

/// Stands still and faces the given direction. Fields such as `_isResetAfterDie` are the caller's to change.
Mannequin& AddDummy(SceneObject& place, const Vector3& foot, float yaw);
/// An armed one that walks between two new objects of the place, `_pointA` and `_pointB`. Its Mannequin is on the same
/// object.
MannequinPatrol& AddPatrollingDummy(SceneObject& place, const Vector3& from, const Vector3& to);
/// A disc on a pole, which faces the given direction.
Target& AddTarget(SceneObject& place, const Vector3& foot, float yaw, float height);
/// Floats above the unit while it is being hit, at the given height in metres.
void AddDamageMeter(Unit& unit, float height);

}  // namespace Content
