// Builds the lobby's shop screen, tiles and market stalls.
#pragma once

#include "content/menus/LobbyMenus.h"

namespace Content {

/// Closed at first. Returns the object of its screen.
engine::SceneObject& AddShopScreen();

/// The shop and the window of reward skins, with their tiles.
void AddShop(const LobbyUi& lobby);

/// Gives one of the market's three stalls its sign, and makes it open a shop page or the reward skins.
void OpenStall(engine::SceneObject& stall, int number);

}  // namespace Content
