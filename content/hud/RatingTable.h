// The table of a Deathmatch's players.
#pragma once

#include "engine/scene/SceneObject.h"

class DeathmatchRatingTable;

namespace Content {

/// Its panel stands this far from the middle of the parent.
DeathmatchRatingTable& AddRatingTable(engine::SceneObject& parent, const engine::Vector2& position);

}  // namespace Content
