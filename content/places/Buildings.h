// Floors, walls with openings, whole houses, and the ways up.
#pragma once

#include "content/places/Blocks.h"

#include <vector>

namespace Content {

using engine::Vector2;

/// A slab between two opposite corners, given as x and z, whose upper side is at that height. It casts no shadow.
void AddFloor(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to, float top = 0,
              float thickness = 1);
/// The same in the air, with a shadow.
void AddDeck(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to, float top);
/// Markings have no collider, so what sticks to the ground is lifted by this many metres to lie on top of them.
inline constexpr float AboveMarkings = 0.022f;
/// Paint on the ground at that height.
void AddMarking(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to, float top = 0);

struct Opening {
    float at;  ///< its middle, in metres from the middle of the wall
    float width;
    float bottom = 0;
    float top = 2.6f;
};
using Openings = std::vector<Opening>;  ///< in the order of `at`

inline Opening WindowAt(float at, float width = 2) { return {at, width, 1.1f, 2.4f}; }

/// A block, long in its own x, with holes in it.
void AddWall(SceneObject& place, const MaterialRef& material, const Block& wall, const Openings& openings);

struct Building {
    Vector3 base;
    Vector3 size;  ///< one walks on the roof at this height
    MaterialRef walls, trim, roof;
    /// South is towards -z. Openings count along x, or along z.
    Openings south = {}, north = {}, west = {}, east = {};
};

/// Returns the group for placing things relative to the base.
SceneObject& AddBuilding(SceneObject& place, const Building& building);

/// Rises in its facing direction. Collides as a ramp, which is smoother.
void AddStairs(SceneObject& place, const MaterialRef& material, Block stairs);
/// Level. Stops bodies that don't jump, and no shots.
void AddRailing(SceneObject& place, const MaterialRef& material, const Vector3& from, const Vector3& to);
/// Rows of windows on the side of a block that faces its own -z. From afar, the lines between panes would flicker.
void AddWindows(SceneObject& place, const MaterialRef& material, const Block& front, const Vector2& size,
                int panes = 2);

}  // namespace Content
