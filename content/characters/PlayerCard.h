// The card above a player's head.
#pragma once

#include "game/match/replicas/NetworkPlayerInfo.h"

namespace Content {

/// Empty until it is given a player.
NetworkPlayerInfo& AddPlayerCard(engine::SceneObject& player);

}  // namespace Content
