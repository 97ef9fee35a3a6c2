// The window with the best players.
#pragma once

#include "game/ui/Window.h"

namespace Content {

UI::Window& AddLeaderboardWindow();

}  // namespace Content
