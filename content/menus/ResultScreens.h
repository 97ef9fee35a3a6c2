// The ways out of a match: its final screen with the reward, and the question whether to leave before that.
#pragma once

#include "game/ui/Window.h"

namespace Content {

// What follows the match's end goes onto the room's object. They give the final screen.
engine::SceneObject& AddDeathmatchResults(engine::SceneObject& room);
engine::SceneObject& AddDuelResults(engine::SceneObject& room);

UI::Window& AddMatchExitQuestion();
UI::Window& AddRangeExitQuestion();

}  // namespace Content
