// How the game asks for an update: with a screen that cannot be closed, or with a window that can.
#pragma once

namespace UpdateScreen {

/// The screen, as the asset that the gate shows.
void Register();

/// Puts the window into the scene that is being built; it opens when it is due.
void AddNotice();

}  // namespace UpdateScreen
