/*
 * Builds the weapon page, with category tabs on top, weapon cards on the left, the 3D preview with
 * its skins and offers in the middle, and the stats on the right. The templates describe the cards
 * and rows that the selectors and the stats panel put into their containers. AddWeaponPage first
 * makes the loading and loaded spaces, then hangs the columns in the loaded one and hands the
 * parts to the controller. The preview stand lies outside the canvas and takes only its area from
 * there.
 */
#include "content/minigames/Cabinet.h"
#include "content/shop/ShopPages.h"
#include "content/shop/ShopParts.h"
#include "game/base/inhouse/Rotate.h"
#include "game/shop/ShopPreview.h"
#include "game/shop/offers/AdAvailability.h"
#include "game/shop/weapons/ShopWeaponController.h"
#include "game/shop/weapons/ShopWeaponSelector.h"
#include "game/shop/weapons/SkinSelector.h"
#include "game/shop/weapons/SpecificationsDisplayer.h"

using namespace engine;
using namespace Content;
using namespace Content::ShopParts;
using namespace Shop;

namespace {

// A canvas 1920 units wide leaves the page 1848 between its margins of 36. Two sides of 450 with
// gaps of 16 then leave 916 for the middle.
constexpr float sideWidth = 450;  // of the list on the left, and of the stats on the right
// The list in the stats panel is 450 - 26 - 10 = 414 wide, so a row of 396 leaves 18 to spare.
constexpr float rowWidth = sideWidth - 54;
constexpr float skinsHeight = 136;
constexpr float actionHeight = 104;

const Template weaponCard("Weapon", [](SceneObject& root) {
    root.Add<WeaponButton>([&](WeaponButton& card) {
        MakeCard(card, root);
        card._nameSelectOnSprite = card._nameSelectOffSprite;  // it is only on show; green means worn
    });
});

const Template weaponSkinCard("Skin", [](SceneObject& root) {
    static const auto& plate = *new SpriteRef(RoundedSprite(Color::Rgb(0x6A5C9C)));
    root.Add<WeaponSkinButton>([&](WeaponSkinButton& card) {
        // White, because the sprite assigned next brings its own colour and another tint would
        // change it.
        card._bg = MakeButton(root, {170, skinsHeight}, Color::White);
        card._bg->sprite = plate;
        card._imageIcon = AddSign(root, SpriteRef(), Placement::Fill({8, 44, 8, 14}));
        card._textName =
            AddValue(root, "Name", Placement::Side(Anchor::Bottom, 36, {8, 8}), TextLook::Small, Anchor::Center);
        card._frame = AddFrame(root);
        card._lockIcon = AddPadlock(root);
        // The mark and the padlock share the top left corner and would overlap if both were shown.
        Picture& mark = AddPlate(root, "Equipped", Placement::At(Anchor::TopLeft, {6, -6}, {30, 30}), Style::Good, 17);
        AddSign(mark.Object(), Icon::Check, Placement::Fill(6));
        card._selectIndicator = mark.Object();
        card._saturationMaterial = LockedMaterial();
    });
});

const Template specificationRow("Row", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(rowWidth, 48));
    // Hangs 7 units below the row itself, so the list needs at least that much space between rows.
    AddPlate(root, "Line", Placement::Side(Anchor::Bottom, 2, {0, -7}), Color::White.WithAlpha(0.08f), 0);
    root.Add<SpecificationsItem>([&](SpecificationsItem& row) {
        row._name = ui.Text(root, "Name", "", Placement::Fill({0, 0, 160, 0}), TextLook::Muted);
        row._name->SetSizeRange(19, 26);
        row._value = AddValue(root, "Value", Placement::Side(Anchor::Right, 152), TextLook::Heading, Anchor::Right);
        row._value->SetFontSize(24);
        row._value->SetSizeRange(16, 26);
    });
});

ToggleGroupShop& AddWeaponTabs(SceneObject& page) {
    SceneObject& row = AddEvenRow(page, "Categories", Placement::Side(Anchor::Top, TabsHeight, {0, BarHeight}));
    return row.Add<ToggleGroupShop>([&](ToggleGroupShop& group) {
        // Tabs follow the members of the enum in their order. A new category gets its tab without
        // more code, but needs a text under "Loadout_Slot_" and its name.
        for (const auto& category : MembersOf<WeaponCategory>()) {
            const std::string key = fmt::format("Loadout_Slot_{}", category.name);
            SceneObject& tab = SceneObject::Create(key, &row);
            group._toggles.push_back(tab.Add<ToggleShop>([&](ToggleShop& toggle) {
                toggle._bg = MakeButton(tab, {0, 0}, Style::Button);
                toggle._alphaOff = 0.3f;
                AddText(tab, key.c_str(), Placement::Fill({16, 8}), TextLook::Normal, Anchor::Center);
                const Placement line = Placement::Side(Anchor::Bottom, 6, {14, 0});
                toggle._activeIndicator = AddPlate(tab, "Underline", line, Style::Selected, 3).Object();
            }));
        }
    });
}

WeaponSelector& AddWeaponList(SceneObject& page) {
    const CardGrid list =
        AddCardGrid(page, Placement::Side(Anchor::Left, sideWidth, {0, 0, 0, BodyTop}), {210, 151}, 2);
    return list.scroll.Object().Add<WeaponSelector>([&](WeaponSelector& selector) {
        // The tabs belong to the page and not to the scroll view, so they stay in place while the
        // cards scroll.
        selector._toggleGroupShop = AddWeaponTabs(page);
        selector._buttonPrefab = &weaponCard;
        selector._buttonContainer = list.cells;
        selector._scrollRect = list.scroll;
    });
}

SpecificationsDisplayer& AddSpecifications(SceneObject& page) {
    SceneObject& panel =
        ui.Panel(page, "Specifications", Placement::Side(Anchor::Right, sideWidth, {0, 0, 0, BodyTop})).Object();
    AddText(panel, "Shop.Specifications", Placement::Side(Anchor::Top, 52, {26, 18}), TextLook::Heading)
        .SetSizeRange(20, 32);
    // The heading ends 18 + 52 = 70 units below the top, so a list that starts at 84 clears it by
    // 14.
    ScrollView& list = ui.List(panel, "Rows", Placement::Fill({26, 24, 10, 84}));
    return panel.Add<SpecificationsDisplayer>([&](SpecificationsDisplayer& displayer) {
        displayer._specificationsItemPrefab = &specificationRow;
        displayer._itemsContainer = list.content->Object();
    });
}

void AddAdPanel(SkinSelector& skins, SceneObject& action) {
    SceneObject& panel = AddArea(action, "Ad");
    skins._adPanel = panel;
    SceneObject& points = AddPlate(panel, "Points", Placement::Side(Anchor::Left, 170)).Object();
    skins._textCountAd = AddValue(points, "Count", Placement::Fill(12), TextLook::Heading, Anchor::Center);
    // The watch button and the used-up panel both take this place, 12 units to the right of the
    // points. They cover each other, so they are meant to take turns.
    const Placement beside = Placement::Fill({182, 0, 0, 0});
    skins._buttonRewardAd = AddButton(panel, "Shop.WatchAd", beside, ButtonLook::Accent);
    // The note is a child of the button but has to span the whole action area. The -182 on the
    // left stretches it over the points, and the -48 lifts its 40 units so that it ends 8 above
    // the button.
    GreyWithoutAd(*skins._buttonRewardAd)._noAdNote =
        AddReadout(skins._buttonRewardAd->Object(), "No Ad", Placement::Side(Anchor::Top, 40, {-182, 0, 0, -48}), 26,
                   Anchor::Center, "Shop.NoAd")
            .Object();
    SceneObject& lock = AddPlate(panel, "Used Up", beside).Object();
    skins._lockPanel = lock;
    AddText(lock, "Shop.MoreAdsIn", Placement::Side(Anchor::Top, 40, {12, 8}), TextLook::Muted, Anchor::Center);
    skins._textUnlockTimer =
        AddValue(lock, "Timer", Placement::Side(Anchor::Bottom, 50, {12, 6}), TextLook::Heading, Anchor::Center);
}

/// The weapon's name above the preview; below it the action panel and the skin list.
void AddSkins(SkinSelector& skins, SceneObject& middle) {
    skins._textWeaponCurrent =
        AddValue(middle, "Weapon Name", Placement::Side(Anchor::Top, 76), TextLook::Title, Anchor::Center);
    const Placement belowName = Placement::Side(Anchor::Top, 36, {0, 76});
    // The buying hint and the lent note share the line below the name, so only one of them can be
    // read at a time.
    skins._buyInsctiption = AddText(middle, "Shop.BuyHint", belowName, TextLook::Small, Anchor::Center).Object();
    skins._lentNote = AddValue(middle, "Lent", belowName, TextLook::Small, Anchor::Center);
    // Reaches just the labels made so far. Further down it would also change those of the buttons,
    // prices and ad panel.
    for (const auto& label : middle.GetAllInChildren<Label>(true)) label->catchesPointers = false;

    StackLayout& row = ui.Row(middle, "Skins", Placement::Side(Anchor::Bottom, skinsHeight));
    row.alignment = Anchor::Center;
    skins._skinButtonPrefab = &weaponSkinCard;
    skins._skinButtonContainer = row.Object();
    skins._loadIndicator =
        AddSpinner(AddArea(middle, "Loading", Placement::Side(Anchor::Bottom, skinsHeight))).Object();

    // The price, the equip button, the inscription and the ad panel overlap in this one area, as
    // alternatives for the chosen skin.
    SceneObject& action =
        AddArea(middle, "Action", Placement::At(Anchor::Bottom, {0, skinsHeight + 28}, {520, actionHeight}));
    const PriceButton buy = AddPriceButton(action, Placement::Fill({50, 0}));
    buy.price.SetSizeRange(24, 44);
    skins._buyPanel = buy.button.Object();
    skins._buttonBuyWeapon = buy.button;
    skins._textWeaponPrice = buy.price;
    skins._buttonSelect = AddButton(action, "Shop.Equip", Placement::Fill({50, 0}));
    skins._inscription = AddPlate(action, "Inscription", Placement::Fill()).Object();
    skins._textInscription =
        AddValue(*skins._inscription, "Text", Placement::Fill(14), TextLook::Normal, Anchor::Center);
    AddAdPanel(skins, action);
    skins._confetti = AddConfetti(middle);
}

}  // namespace

ShopWeaponController& Content::AddWeaponPage(SceneObject& screen, Camera& camera) {
    SceneObject& root = SceneObject::Create("Weapon Page", &screen);
    return root.Add<ShopWeaponController>([&](ShopWeaponController& controller) {
        SceneObject& page = AddSpaces(controller, AddCanvas(root, "Canvas"));
        SceneObject& middle = AddArea(page, "Middle", Placement::Fill({sideWidth + 16, 0, sideWidth + 16, BodyTop}));
        controller._weaponSelector = AddWeaponList(page);
        controller._specificationsDisplayer = AddSpecifications(page);
        controller._skinSelector = middle.Add<SkinSelector>([&](SkinSelector& skins) { AddSkins(skins, middle); });
        // The bottom inset is 136 + 104 + 36 = 276, while the action area ends at 136 + 28 + 104 =
        // 268, so 8 units stay free. The top inset of 116 clears the name and the hint, which end
        // at 112.
        SceneObject& view = AddArea(middle, "View", Placement::Fill({0, skinsHeight + actionHeight + 36, 0, 116}));
        controller._stand = AddStand(root, camera, view, 100);
        // Needs the stand from the line before. As a child of the swinging object, the model
        // follows both drags and swings.
        controller._weaponMocelContainer = SceneObject::Create("Model", controller._stand->_swinging.Get());
    });
}
