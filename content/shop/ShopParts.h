// Building blocks of the shop's pages and offers.
#pragma once

#include "content/hud/HudParts.h"
#include "content/ui/WindowFrame.h"
#include "engine/render/cameras/Camera.h"

class PreviewStand;
class RewardAdButton;
class Rotate;
namespace Shop {
class CatalogueCard;
class CataloguePage;
}  // namespace Shop

namespace Content::ShopParts {

using engine::Placement;
using engine::SceneObject;

inline constexpr float Margin = 36;
inline constexpr float BarHeight = 140;  ///< of the shop's own bar, above every page
inline constexpr float TabsHeight = 72;
inline constexpr float BodyTop = BarHeight + TabsHeight + 24;

enum class ShopIcon { Bag, Shirt, Coins, Gift };
const engine::SpriteRef& IconOf(ShopIcon icon);

/// A canvas that measures at least 1920 by 1080 units on every screen.
SceneObject& AddCanvas(SceneObject& parent, const char* name, int layer = Style::Menus);

/// Adds the button to the object itself instead of a child, as a template's root needs.
engine::Picture& MakeButton(SceneObject& object, const engine::Vector2& size, const engine::Color& color);
/// Builds the card's parts on its object.
void MakeCard(Shop::CatalogueCard& card, SceneObject& root);
engine::Picture& AddFrame(SceneObject& card);
SceneObject& AddPadlock(SceneObject& card);
/// Only slightly desaturated, so that locked items keep recognisable colours.
const engine::MaterialRef& LockedMaterial();
/// A nine-slice rounded rectangle; only its outline if `lineWidth` is given.
engine::SpriteRef RoundedSprite(const engine::Color& color, float lineWidth = 0);

Rotate& AddSpinner(SceneObject& parent, const Placement& place = Placement::Sized(72, 72));
/// Creates the page's loading and loaded containers, and returns the loaded one.
SceneObject& AddSpaces(Shop::CataloguePage& page, SceneObject& canvas);

/// A preview stand that fills the area and turns by dragging. Parent the model to its _swinging object.
PreviewStand& AddStand(SceneObject& page, engine::Camera& camera, SceneObject& area, float yaw);

/// Greyed while there is no ad.
RewardAdButton& GreyWithoutAd(engine::PushButton& button);

}  // namespace Content::ShopParts
