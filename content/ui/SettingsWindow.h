// Where the player tunes controls and graphics.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddSettingsWindow();

}  // namespace Content
