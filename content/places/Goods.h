// What the stalls of the lobby's market show on their counters.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

// The position is the middle of the counter's top. They face along z.

void AddGifts(engine::SceneObject& stall, const engine::Vector3& position);
void AddWeaponRack(engine::SceneObject& stall, const engine::Vector3& position);
void AddFigurines(engine::SceneObject& stall, const engine::Vector3& position);

}  // namespace Content
