// The lobby's shop, and the ways into it.
#pragma once

#include "content/menus/LobbyMenus.h"

namespace Content {

/// Closed at first. Returns the object of its screen.
engine::SceneObject& AddShopScreen();

/// The shop and the window of reward skins, with their tiles.
void AddShop(const LobbyUi& lobby);

/// Gives one of the market's three stalls its sign, and lets it lead into the shop.
void OpenStall(engine::SceneObject& stall, int number);

}  // namespace Content
