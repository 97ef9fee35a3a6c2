// What the shop's pages and offers are put together from.
#pragma once

#include "content/hud/HudParts.h"
#include "content/ui/WindowFrame.h"
#include "engine/render/Camera.h"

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
inline constexpr engine::Color CardColor = engine::Color::Rgb(0x574B80);  ///< light enough for black weapons

enum class ShopIcon { Bag, Shirt, Coins, Gift };
const engine::SpriteRef& IconOf(ShopIcon icon);

/// At least 1920 by 1080 units on every screen.
SceneObject& AddCanvas(SceneObject& parent, const char* name, int layer = Style::Menus);
/// A scrolling list whose cells stand in columns.
struct CardGrid {
    engine::ScrollView& scroll;
    SceneObject& cells;
};
CardGrid AddCardGrid(SceneObject& parent, const Placement& place, const engine::Vector2& cellSize, int columns);

/// Makes the object itself a button, as the root of a template has to be.
engine::Picture& MakeButton(SceneObject& object, const engine::Vector2& size, const engine::Color& color);
/// Builds the card's parts on its object.
void MakeCard(Shop::CatalogueCard& card, SceneObject& root);
engine::Picture& AddFrame(SceneObject& card);
SceneObject& AddPadlock(SceneObject& card);
/// Pale, so that what is on offer can still be told by its colours.
const engine::MaterialRef& LockedMaterial();
/// Rounded, in any size.
engine::SpriteRef RoundedSprite(const engine::Color& color, float lineWidth = 0);

Rotate& AddSpinner(SceneObject& parent, const Placement& place = Placement::Sized(72, 72));
/// Gives the page its two spaces, and returns the one for its widgets.
SceneObject& AddSpaces(Shop::CataloguePage& page, SceneObject& canvas);

/// A stand for a model, seen behind the area. The player turns it by dragging; models go below its swinging object.
PreviewStand& AddStand(SceneObject& page, engine::Camera& camera, SceneObject& area, float yaw);

/// Greyed while there is no ad.
RewardAdButton& GreyWithoutAd(engine::PushButton& button);

}  // namespace Content::ShopParts
