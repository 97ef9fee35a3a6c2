/*
 * Ties the exit button to Hide and starts with the window hidden.
 */
#include "game/sdk/minigames/MiniGame.h"

void MiniGames::MiniGame::Init() {
    _exitButton->clicked.Subscribe(*this, [this] { Hide(); });
    Hide();
}
