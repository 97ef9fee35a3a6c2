// Lends a new player weapons, and shows which.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddNewPlayerBonus();

}  // namespace Content
