/*
 * Lays out the player's card at the upper left and two balances at the upper right. All of them
 * are chips, a rounded plate with a picture and a text, made by AddChip. A component is then added
 * to the plate and given the chip's parts to fill: PlayerInfo for the card, ResourcePanel for a
 * balance.
 */
#include "content/ui/PlayerStrip.h"

#include "content/pictures/Currencies.h"
#include "content/ui/MenuParts.h"
#include "game/menus/lobby/PlayerInfo.h"
#include "game/ui/widgets/ResourcePanel.h"

using namespace engine;

namespace {

/// A picture, and a text to the right of it.
struct Chip {
    // References to widgets that the scene holds, so a chip can be copied or dropped freely.
    Picture& plate;
    Picture& sign;
    Label& text;
};

Chip AddChip(SceneObject& screen, const char* name, const Placement& place, Anchor alignment) {
    // Everything is derived from the height, so the place needs a fixed one. At 80 the ends have a
    // radius of 40, the sign is 64 wide with a margin of 8, and the text starts at 84, 12 after
    // the sign.
    const float height = place.sizeDelta.y;
    Picture& plate = Content::AddPlate(screen, name, place, Style::OverScene, height / 2);
    Picture& sign = ui.Panel(plate.Object(), "Sign", Placement::At(Anchor::Left, {8, 0}, Vector2(height - 16)));
    sign.color = Color::White;
    sign.catchesPointers = false;
    Label& text =
        ui.Text(plate.Object(), "Text", "", Placement::Fill({height + 4, 4, 28, 4}), TextLook::Normal, alignment);
    text.SetSizeRange(18, ui.theme.textSize);
    text.SetFitsSize(true);
    return {plate, sign, text};
}

}  // namespace

void Content::AddBalance(SceneObject& parent, ResourceType type, const Placement& place) {
    const Chip chip = AddChip(parent, "Balance", place, Anchor::Right);
    chip.sign.sprite = SpriteOf(type);
    chip.plate.Object().Add<ResourcePanel>([&](ResourcePanel& panel) {
        panel._type = type;
        panel._textAmmount = chip.text;
    });
}

void Content::AddPlayerStrip(SceneObject& screen) {
    // Starts at 144 to clear the menu button of AddSceneUi, which ends at 36 + 88 = 124.
    const Chip card = AddChip(screen, "Player", Placement::At(Anchor::TopLeft, {144, -36}, {340, 80}), Anchor::Left);
    card.plate.Object().Add<PlayerInfo>([&](PlayerInfo& info) {
        info._textNick = card.text;
        info._ratingImage = card.sign;
    });
    AddBalances(screen);
}

void Content::AddBalances(SceneObject& screen) {
    AddBalance(screen, ResourceType::Gem, Placement::At(Anchor::TopRight, {-36, -44}, {210, 64}));
    // 262 is the first balance's margin of 36, its width of 210 and a gap of 16.
    AddBalance(screen, ResourceType::Obolin, Placement::At(Anchor::TopRight, {-262, -44}, {210, 64}));
}
