// The window behind the Play button, with a card for each mode.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddModeLauncher();

}  // namespace Content
