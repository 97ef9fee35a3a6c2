// A place's interactive objects, each with its look and its sound: pads, portals, zones, and things that break.
#pragma once

#include "content/places/Blocks.h"

class JumpPad;
class PlayerPortal;

namespace Content {

/// Makes the object a pad that tosses along its up direction, about 1.6 m wide and flat on the object's origin. The
/// plate is the child "Plate": a MeshRenderer with two materials, the frame and what glows. Nothing of it is solid.
JumpPad& MakeJumpPad(SceneObject& pad);
/// A pad that launches to a point in the same place.
JumpPad& AddJumpPad(SceneObject& place, const Vector3& foot, const Vector3& landing, float clearance = 2.2f);

/// A gate whose opening faces the given direction. It leads nowhere until it is joined to another.
PlayerPortal& AddPortal(SceneObject& place, const Vector3& foot, float yaw, const Color& color);
void JoinPortals(PlayerPortal& a, PlayerPortal& b);

/// Stops bodies and shots until it has taken that much damage. Children of the returned object are destroyed with it;
/// its origin is the block's base.
SceneObject& AddBreakable(SceneObject& place, const MaterialRef& material, const Block& block, float health);
/// Planks nailed across an opening.
void AddBarricade(SceneObject& place, const Vector3& foot, const engine::Vector2& size, float yaw);

// Each is a box with the middle of its lower side at the base.

/// Shallow water that slows players.
void AddWater(SceneObject& place, const Vector3& base, const Vector3& size);
/// A strip on the ground, long in the direction of z, that speeds players up.
void AddSpeedLane(SceneObject& place, const Vector3& base, const Vector3& size);
/// Hurts twice a second.
void AddHazard(SceneObject& place, const MaterialRef& material, const Vector3& base, const Vector3& size, float damage);
/// A kill plane.
void AddDeadlyDepth(SceneObject& place, float height);

}  // namespace Content
