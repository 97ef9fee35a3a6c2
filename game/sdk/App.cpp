/*
 * Opens the mini-games popup through its holder, which keeps popup headers out of App.h.
 */
#include "game/sdk/App.h"

#include "game/sdk/minigames/MinigamesPopupHolder.h"

void Tessaro::App::ShowMinigamesPopup() { MinigamesPopupHolder::OnShowPopup(); }
