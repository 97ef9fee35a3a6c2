/*
 * Builds the window with a row of weapon slots above a scrolling offer of weapons, and the
 * WeaponSelector that refers to it. Both kinds of cell start from the same item card and differ in
 * the component that is put on it. The containers get templates instead of finished cells, so the
 * number of cells is not fixed here. The selector is returned so that a scene can set its fields
 * or add a component beside it.
 */
#include "content/hud/LoadoutWindow.h"

#include "content/hud/HudParts.h"
#include "content/ui/WindowFrame.h"
#include "game/hud/loadout/WeaponSelectorWindow.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;
using namespace Content;
using namespace WeaponUi;

namespace {

/// The animation of its button is the InteractiveCell that reports clicks.
ItemCard BuildCard(SceneObject& root) {
    Rectangle::Of(root);
    return AddItemCard(root, "Card", Placement::Fill());
}

void BuildSlot(SceneObject& root) {
    const ItemCard card = BuildCard(root);
    // The category needs room above the picture. In a card 168 high the picture reaches up to 4 +
    // 84 + 35 = 123, and the category takes 126 to 160.
    card.picture.Rect().SetPlace(Placement::At(Anchor::Center, {0, 4}, {162, 70}));
    root.Add<WeaponCellSelect>([&](WeaponCellSelect& cell) {
        cell._itemImage = card.picture;
        cell._textName = card.name;
        cell._selectionFrame = card.selected;
        cell._categoryLabel =
            AddValue(card.button.Object(), "Category", Placement::Side(Anchor::Top, 34, {16, 8}), TextLook::Small);
    });
}

void BuildWeapon(SceneObject& root) {
    const ItemCard card = BuildCard(root);
    root.Add<WeaponCell>([&](WeaponCell& cell) {
        cell._itemImage = card.picture;
        cell._textName = card.name;
        cell._selectionFrame = card.selected;
        cell._showWeaponName = true;
    });
}

// The containers are given the addresses of these templates, which must outlive every window.
const Template slotTemplate("Slot", BuildSlot);
const Template weaponTemplate("Weapon", BuildWeapon);

WeaponCellSelectContainer& AddSlots(SceneObject& body) {
    SceneObject& row = AddEvenRow(body, "Slots", Placement::Side(Anchor::Top, 168));
    return row.Add<WeaponCellSelectContainer>([&](WeaponCellSelectContainer& slots) {
        slots._container = row;
        slots._weaponCellSelectTemplate = &slotTemplate;
    });
}

WeaponCellContainer& AddOffer(SceneObject& body) {
    // The offer fills what the other parts leave. From the top, the slots end at 168 and the
    // heading at 220, so it begins at 226. From the bottom, the confirm button ends at 92, so it
    // stops at 106. A change to any of these heights has to be made here too.
    const CardGrid grid = AddCardGrid(body, Placement::Fill({0, 106, -12, 226}), {198, 134}, 6);
    grid.scroll.Object().name = "Offer";
    SceneObject& cells = grid.cells;
    return cells.Add<WeaponCellContainer>([&](WeaponCellContainer& offer) {
        offer._container = cells;
        offer._weaponCellTemplate = &weaponTemplate;
    });
}

}  // namespace

WeaponSelector& Content::AddLoadoutWindow() {
    const Vector2 size{1360, 780};
    const WindowFrame frame = AddWindowFrame("Loadout", "Hud.Loadout.Title", size);
    // Whoever chooses while dead sees the killer above it, and how long the wait lasts.
    Rectangle::Of(frame.panel).SetPlace(Placement::At(Anchor::Bottom, {0, 20}, size));
    frame.title.Rect().SetPlace(Placement::Side(Anchor::Top, 84, {56, 0, 160, 24}));
    Rectangle::Of(frame.close.Object()).SetPlace(Placement::At(Anchor::TopRight, {-36, -20}, {76, 76}));
    Rectangle::Of(frame.body).SetPlace(Placement::Fill({56, 32, 56, 128}));
    // The lookup is by name and its result is used unchecked, so the window frame must keep a
    // child "Backdrop" with a picture and a button.
    frame.root.Find("Backdrop")->Get<Picture>()->color = Color::Black.WithAlpha(0.3f);
    frame.root.Find("Backdrop")->Get<PushButton>()->SetInteractable(false);  // some choices are mandatory
    // The category and the count share this strip, one aligned to the left and the other to the
    // right.
    const Placement heading = Placement::Side(Anchor::Top, 44, {0, 176});
    const Ref window = frame.Add<UI::WeaponSelectorWindow>([&](UI::WeaponSelectorWindow& made) {
        made._panel = Rectangle::Of(frame.panel);
        made._closeButton = frame.close.Object();
        made._weaponCellSelectContainer = AddSlots(frame.body);
        made._categoryTitle = AddValue(frame.body, "Category", heading, TextLook::Heading);
        made._weaponCount = AddValue(frame.body, "Count", heading, TextLook::Muted, Anchor::Right);
        made._weaponCellContainer = AddOffer(frame.body);
        made._startButton = AddButton(frame.body, "Hud.Loadout.Confirm",
                                      Placement::At(Anchor::Bottom, {0, 4}, {440, 88}), ButtonLook::Accent);
    });
    // The confirm button exists only once the callback above has run, so its key is added
    // afterwards.
    AddKeyPrompt(*window->_startButton, PreparedButton::Chat);
    AddKeyPrompt(frame.close, PreparedButton::Esc);
    // The selector has an object of its own, so hiding the window doesn't switch off what opens
    // it.
    return SceneObject::Create("Weapon Selector").Add<WeaponSelector>([&](WeaponSelector& selector) {
        selector._windowSelector = window;
    });
}
