/*
 * Hangs a world-space canvas over a player's root and hands its texts and badge to the
 * NetworkPlayerInfo that it returns. Layout inside the canvas is in units, which the card's scale
 * turns into metres. The canvas takes no pointers, so it never catches a click or touch.
 */
#include "content/characters/PlayerCard.h"

#include "content/style/Style.h"
#include "engine/ui/Canvas.h"
#include "game/world/effects/LookAtCamera.h"

using namespace engine;

NetworkPlayerInfo& Content::AddPlayerCard(SceneObject& player) {
    // At this scale the name's box of 600 units is 3 m wide and its font size of 40 comes to 0.2
    // m.
    constexpr float metresPerUnit = 0.005f;
    SceneObject& card = SceneObject::Create("Player Card", &player);
    card.SetLocalPosition({0, 2.08f, 0});
    card.SetLocalScale(Vector3(metresPerUnit));
    auto& canvas = card.Add<Canvas>([](Canvas& added) {
        added.mode = CanvasMode::World;
        added.receivesPointers = false;
        added.isBeforeSolids = true;
    });
    card.Add<LookAtCamera>([](LookAtCamera& turned) {
        turned._inverse = true;
        turned._fullSizeFrom = 5;  // beside the camera, it would be among the buttons
    });

    auto text = [&](const char* name, const Placement& place, Anchor alignment, float size,
                    const Color& color) -> Label& {
        Label& label = ui.Text(card, name, "", place, TextLook::Scene, alignment);
        label.SetFontSize(size);
        label.color = color;
        return label;
    };
    auto& info = card.Add<NetworkPlayerInfo>();
    info._canvas = canvas;
    const auto at = [](const Vector2& position, const Vector2& size) {
        return Placement::At(Anchor::Center, position, size);
    };
    info._name = text("Name", at({0, 0}, {600, 60}), Anchor::Center, 40, Color::White);
    // The rating spans 2 to 122 and the badge -52 to -4, which leaves 6 units between them.
    info._ratingText = text("Rating", at({62, 44}, {120, 60}), Anchor::Left, 28, Style::Selected);
    info._ratingImage = Rectangle::Create("Badge", &card, at({-28, 44}, {48, 48})).Object().Add<Picture>();
    info._ratingImage->SetEnabled(false);  // until the player is known
    return info;
}
