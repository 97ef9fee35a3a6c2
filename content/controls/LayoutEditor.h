// The window in which a player arranges the touch controls.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddLayoutEditor();

}  // namespace Content
