// Who killed whom, and what the player sees while dead.
#pragma once

#include "engine/scene/SceneObject.h"

class DieScreenDefmatch;

namespace Content {

/// The feed, and the messages of the player's own kills and deaths.
engine::SceneObject& AddKillPanels();
DieScreenDefmatch& AddDeathScreen();

}  // namespace Content
