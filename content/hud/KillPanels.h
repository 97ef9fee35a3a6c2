// Who killed whom, and what the player sees while dead.
#pragma once

#include "content/style/Style.h"
#include "engine/scene/SceneObject.h"

class DieScreenDefmatch;

namespace Content {

/// The layer of what is shown above the loadout, which opens a second after a death.
inline constexpr int OverLoadout = Style::Popups - 1;
/// A screen in that layer, for what is only read.
engine::SceneObject& AddOverLoadout(engine::SceneObject& parent);

/// The feed, and the messages of the player's own kills and deaths. The tops count from the screen's, and a phone's
/// feed is always at 0.
engine::SceneObject& AddKillPanels(float feedTop = 28, float deathMessageTop = 8, int deathMessageLayer = OverLoadout);
DieScreenDefmatch& AddDeathScreen();

}  // namespace Content
