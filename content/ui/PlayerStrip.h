// Who the player is and what they have, at the upper edge of the lobby.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Placement.h"
#include "game/base/terms/Resource.h"

namespace Content {

void AddPlayerStrip(engine::SceneObject& screen);
/// Its right end alone.
void AddBalances(engine::SceneObject& screen);
/// One of its balances, for windows that cover the strip.
void AddBalance(engine::SceneObject& parent, ResourceType type, const engine::Placement& place);

}  // namespace Content
