// Who killed whom, and what the player sees while dead.
#pragma once

#include "engine/scene/SceneObject.h"

class DieScreenDefmatch;

namespace Content {

/// The feed, and the messages of the player's own kills and deaths. The latter stops this far below the screen's top.
engine::SceneObject& AddKillPanels(float deathMessageTop = 8);
DieScreenDefmatch& AddDeathScreen();

}  // namespace Content
