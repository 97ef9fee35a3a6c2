// The score of a duel, its clocks, the banners of its rounds, and the window between them.
#pragma once

#include "engine/draw/Color.h"
#include "engine/scene/SceneObject.h"

class MonoRoom1x1UI;

namespace Content {

MonoRoom1x1UI& AddDuelPanels(engine::SceneObject& hud);

/// A word across the upper half of the screen, hidden at first.
engine::SceneObject& AddBanner(engine::SceneObject& parent, const char* key, const engine::Color& color);

}  // namespace Content
