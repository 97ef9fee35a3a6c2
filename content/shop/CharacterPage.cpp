/*
 * Builds the shop page for character skins around one CharacterSkinsSelector. Category tabs run
 * along the top, a scrolling grid of cards takes the left, and the right holds the skin's name,
 * the action buttons and a model on a stand. The helpers create these parts and write them into
 * the selector's fields; the selector also gets the template for the grid's cards.
 */
#include "content/characters/CharacterFigure.h"
#include "content/characters/CharacterMovements.h"
#include "content/minigames/Cabinet.h"
#include "content/shop/ShopPages.h"
#include "content/shop/ShopParts.h"
#include "game/shop/ShopPreview.h"
#include "game/shop/characters/CharacterSkinsSelector.h"

using namespace engine;
using namespace Content;
using namespace Content::ShopParts;
using namespace Shop;

namespace {

// Both the width of the grid and the left edge of the area beside it, so the two move together.
// Four columns of 224 take 896 of it, which leaves 54 for gaps.
constexpr float listWidth = 950;

const Template characterSkinCard("Skin", [](SceneObject& root) {
    root.Add<CharacterSkinButton>([&](CharacterSkinButton& card) { MakeCard(card, root); });
});

const Template categoryTab("Category", [](SceneObject& root) {
    root.Add<ToggleCSkins>([&](ToggleCSkins& tab) {
        tab._selectColor = Style::Button;
        // The same colour at 30 percent alpha; the button starts with it, so a new tab looks
        // unselected.
        tab._unselectColor = tab._selectColor.WithAlpha(0.3f);
        tab._bg = MakeButton(root, {0, 0}, tab._unselectColor);
        tab._icon = AddSign(root, SpriteRef(), Placement::Side(Anchor::Left, 44, {18, 6}));
        tab._textName = AddValue(root, "Name", Placement::Fill({68, 8}), TextLook::Normal, Anchor::Center);
    });
});

ToggleGroopCSkins& AddSkinTabs(SceneObject& page) {
    SceneObject& row = AddEvenRow(page, "Categories", Placement::Side(Anchor::Top, TabsHeight, {0, BarHeight}));
    return row.Add<ToggleGroopCSkins>([&](ToggleGroopCSkins& group) {
        group._togglePrefab = &categoryTab;
        group._toggleContainer = row;
    });
}

void AddActions(CharacterSkinsSelector& selector, SceneObject& action) {
    // Buy button, wear button and inscription each fill the whole action area, so they would lie
    // on top of each other if shown together.
    const PriceButton buy = AddPriceButton(action, Placement::Fill());
    buy.price.SetSizeRange(24, 44);
    selector._buyPanel = buy.button.Object();
    selector._buttonBuyWeapon = buy.button;
    selector._textWeaponPrice = buy.price;
    selector._buttonSelect = AddButton(action, "Shop.Wear", Placement::Fill());
    selector._inscription = AddPlate(action, "Inscription", Placement::Fill()).Object();
    selector._textInscription =
        AddValue(*selector._inscription, "Text", Placement::Fill(14), TextLook::Normal, Anchor::Center);
}

void AddModel(CharacterSkinsSelector& selector, PreviewStand& stand) {
    constexpr float height = 2;
    stand._size = {1, height};
    // Goes down by half the stand's height and back up by 0.06: 0.06 - 2 / 2 = -0.94. The same
    // constant sets the stand's size, so a taller stand lowers the model too.
    const CharacterFigure figure = AddCharacterFigure(AddPart(*stand._swinging, "Model", Up * (0.06f - height / 2)));
    figure.animator.controller = CharacterMovements::AtEase();
    selector._skinModel = figure.object;
    selector._skinSetter = figure.skin;
}

}  // namespace

CharacterSkinsSelector& Content::AddCharacterPage(SceneObject& screen, Camera& camera) {
    SceneObject& root = SceneObject::Create("Character Page", &screen);
    return root.Add<CharacterSkinsSelector>([&](CharacterSkinsSelector& selector) {
        SceneObject& page = AddSpaces(selector, AddCanvas(root, "Canvas"));
        selector._toggleGroup = AddSkinTabs(page);
        const CardGrid list =
            AddCardGrid(page, Placement::Side(Anchor::Left, listWidth, {0, 0, 0, BodyTop}), {224, 260}, 4);
        selector._buttonPrefab = &characterSkinCard;
        selector._buttonContainer = list.cells;
        selector._buttonsScrollRect = list.scroll;

        SceneObject& beside = AddArea(page, "Beside", Placement::Fill({listWidth, 0, 0, BodyTop}));
        selector._textSkinNmae =
            AddValue(beside, "Skin Name", Placement::Side(Anchor::Top, 76), TextLook::Title, Anchor::Center);
        AddActions(selector, AddArea(beside, "Action", Placement::At(Anchor::Bottom, {0, 6}, {420, 104})));
        selector._confetti = AddConfetti(beside);
        // Leaves 120 free below for the action area, which ends at 6 + 104 = 110, and 80 above for
        // the name, 76 high.
        AddModel(selector, AddStand(root, camera, AddArea(beside, "View", Placement::Fill({0, 120, 0, 80})), 190));
    });
}
