// The ways out of a match: its final screen with the reward, and the confirmation for leaving early.
#pragma once

#include "game/ui/Window.h"

namespace Content {

// The match-end components go on the room's object. These return the final screen.
engine::SceneObject& AddDeathmatchResults(engine::SceneObject& room);
engine::SceneObject& AddDuelResults(engine::SceneObject& room);

UI::Window& AddMatchExitQuestion();
UI::Window& AddRangeExitQuestion();

}  // namespace Content
