// The three pages of the shop, each a child of the shop screen. `camera` draws the page's 3D preview.
#pragma once

#include "engine/render/cameras/Camera.h"

namespace Shop {
class CharacterSkinsSelector;
class ShopWeaponController;
}  // namespace Shop

namespace Content {

Shop::ShopWeaponController& AddWeaponPage(engine::SceneObject& screen, engine::Camera& camera);
Shop::CharacterSkinsSelector& AddCharacterPage(engine::SceneObject& screen, engine::Camera& camera);
engine::SceneObject& AddCurrencyPage(engine::SceneObject& screen);

}  // namespace Content
