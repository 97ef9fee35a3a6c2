// The three pages of the shop. Each is an object below the shop's screen; its model is seen through the camera.
#pragma once

#include "engine/render/Camera.h"

namespace Shop {
class CharacterSkinsSelector;
class ShopWeaponController;
}  // namespace Shop

namespace Content {

Shop::ShopWeaponController& AddWeaponPage(engine::SceneObject& screen, engine::Camera& camera);
Shop::CharacterSkinsSelector& AddCharacterPage(engine::SceneObject& screen, engine::Camera& camera);
engine::SceneObject& AddCurrencyPage(engine::SceneObject& screen);

}  // namespace Content
