#include "content/characters/PlayerCard.h"

#include "content/style/Style.h"
#include "engine/ui/Canvas.h"
#include "game/world/effects/LookAtCamera.h"

using namespace engine;

NetworkPlayerInfo& Content::AddPlayerCard(SceneObject& player) {
    constexpr float metresPerUnit = 0.005f;
    SceneObject& card = SceneObject::Create("Player Card", &player);
    card.SetLocalPosition({0, 2.2f, 0});
    card.SetLocalScale(Vector3(metresPerUnit));
    card.Add<Canvas>([](Canvas& canvas) {
        canvas.mode = CanvasMode::World;
        canvas.receivesPointers = false;
    });
    card.Add<LookAtCamera>()._inverse = true;

    auto text = [&](const char* name, float y, float size, const Color& color) -> Label& {
        Label& label = Style::Widgets().Text(card, name, "", Placement::At(Anchor::Center, {0, y}, {600, 60}),
                                             TextLook::Scene, Anchor::Center);
        label.SetFontSize(size);
        label.color = color;
        return label;
    };
    auto& info = card.Add<NetworkPlayerInfo>();
    info._name = text("Name", 0, 40, Color::White);
    info._ratingText = text("Rating", -38, 28, Style::Selected);
    info._ratingImage =
        Rectangle::Create("Badge", &card, Placement::At(Anchor::Center, {0, 44}, {48, 48})).Object().Add<Picture>();
    info._ratingImage->SetEnabled(false);  // until the player is known
    return info;
}
