// Props for places. Each is positioned by its foot.
#pragma once

#include "content/places/Blocks.h"

namespace Content {

void AddTree(SceneObject& place, const Vector3& foot, float size, const MaterialRef& crown, bool isSolid = true);
void AddPlanter(SceneObject& place, const Vector3& foot, const MaterialRef& crown);
/// Low flowers of all colours, without a collider.
void AddFlowers(SceneObject& place, const Vector3& middle, const Vector3& size);
void AddBench(SceneObject& place, const Vector3& foot, float yaw, const MaterialRef& color);
/// With a parasol, and stools around it.
void AddTable(SceneObject& place, const Vector3& foot, const MaterialRef& shade);
void AddLantern(SceneObject& place, const Vector3& foot);
/// A string of little lights that hangs between two points.
void AddGarland(SceneObject& place, const Vector3& from, const Vector3& to);
/// Floats with its middle there, and turns.
void AddCrystal(SceneObject& place, const Vector3& middle);

void AddCrate(SceneObject& place, const Vector3& foot, float size, float yaw = 0);
void AddBarrel(SceneObject& place, const Vector3& foot, const MaterialRef& color);
/// With snow on its branches.
void AddPine(SceneObject& place, const Vector3& foot, float size);

}  // namespace Content
