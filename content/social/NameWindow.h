// The window in which the player chooses another name.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddNameWindow();

}  // namespace Content
