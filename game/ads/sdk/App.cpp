/*
 * Passes the request for the minigames popup on to MinigamesPopupHolder.
 */
#include "game/ads/sdk/App.h"

#include "game/shop/minigames/MinigamesPopupHolder.h"

void Tessaro::App::ShowMinigamesPopup() { MinigamesPopupHolder::OnShowPopup(); }
