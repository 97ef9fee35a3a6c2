// Who the player is and what they have, at the upper edge of the lobby.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

void AddPlayerStrip(engine::SceneObject& screen);
/// Its right end alone.
void AddBalances(engine::SceneObject& screen);

}  // namespace Content
