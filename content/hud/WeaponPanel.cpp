/*
 * Lays out the weapon row, the ammunition count and two cooldown bars, and passes them to a
 * SwitchWeaponsPanel. Nothing here fills the row: the panel gets it as a container together with a
 * template, for which BuildCell describes one cell. The helpers for bars and ammunition add a
 * controller to the object they have just built and return it, so that the caller can store it
 * straight into a field.
 */
#include "content/hud/WeaponPanel.h"

#include "content/hud/HudParts.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponInfoPanel.h"
#include "game/hud/loadout/WeaponsPanelCell.h"
#include "game/hud/vitals/CooldownBar.h"

using namespace engine;
using namespace Content;

namespace {

constexpr Color abilityColor = Color::Rgb(0x5FDCFA);

CooldownBar& AddCooldownBar(SceneObject& parent, const char* name, const Placement& place, const Color& color) {
    Bar& bar = AddBar(parent, name, place, color);
    return bar.Object().Add<CooldownBar>([&](CooldownBar& cooldown) { cooldown._bar = bar; });
}

void BuildCell(SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(128, 88));
    const Ref<Canvas> canvas = root.Add<Canvas>();
    Picture& background = AddPlate(root, "Background", Placement::Fill(), Color::Rgb(0x6C6688, 0.88f));
    background.catchesPointers = true;
    background.plate.frameWidth = 2;
    background.plate.frameColor = Color::White.WithAlpha(0.25f);
    root.Add<WeaponsPanelCell>([&](WeaponsPanelCell& cell) {
        cell._cellCanvas = canvas;
        cell._bgImage = background;
        cell._itemImage = AddSign(root, SpriteRef(), Placement::At(Anchor::Center, {0, -2}, {116, 58}));
        cell._numberText = AddReadout(root, "Number", Placement::At(Anchor::TopLeft, {6, -2}, {24, 30}), 22);
        cell._cooldownBar = AddCooldownBar(root, "Ability", Placement::Side(Anchor::Bottom, 6, {12, 6}), abilityColor);
        cell._selectionColor = Style::Selected;
        // Rises from 0 to 1 at 0.4 and falls back to 0 at 1, so whatever it moves ends where it
        // began.
        cell._itemMovementCurve = Curve::Smooth({{0, 0}, {0.4f, 1}, {1, 0}});
    });
}

const Template cellTemplate("Weapon", BuildCell);

WeaponInfoPanel& AddAmmunition(SceneObject& panel) {
    // The offset of 75 is half the width, so the plate starts at the centre line. At 128 it stands
    // 12 above the slots, which end at 116.
    const Placement place = Placement::At(Anchor::Bottom, {75, 128}, {150, 64});
    SceneObject& plate = AddPlate(panel, "Ammunition", place, Style::OverScene).Object();
    StackLayout& row = ui.Row(plate, "Counts", Placement::Fill({6, 0}));
    row.alignment = Anchor::Center;
    row.spacing = 6;
    return plate.Add<WeaponInfoPanel>([&](WeaponInfoPanel& info) {
        info._main = AddReadout(row.Object(), "Magazine", Placement::Sized(70, 64), 48);
        // The divider and the count sit inside the reserve's area, so hiding that area hides both.
        info._reservePanel = AddArea(row.Object(), "Reserve", Placement::Sized(58, 64));
        AddPlate(*info._reservePanel, "Divider", Placement::Side(Anchor::Left, 2, {0, 16}),
                 Color::White.WithAlpha(0.4f));
        info._reserve = AddReadout(*info._reservePanel, "Count", Placement::Fill({6, 0, 0, 0}), 26);
    });
}

}  // namespace

SwitchWeaponsPanel& Content::AddWeaponPanel(SceneObject& hud) {
    SceneObject& root = AddArea(hud, "Weapon Panel");
    StackLayout& slots = ui.Row(root, "Slots", Placement::At(Anchor::Bottom, {0, 16}, {560, 100}));
    slots.alignment = Anchor::Bottom;
    slots.spacing = 8;
    // Cells keep the 128 by 88 that BuildCell gives them instead of being stretched. Four need 4 *
    // 128 + 3 * 8 = 536 of the 560; a fifth would not fit.
    slots.width = slots.height = Sizing::Keep;
    return root.Add<SwitchWeaponsPanel>([&](SwitchWeaponsPanel& panel) {
        panel._cellContainer = slots.Object();
        panel._cellTemplate = &cellTemplate;
        panel._infoPanel = AddAmmunition(root);
        panel._specialBar =
            AddCooldownBar(root, "Cooldown", Placement::At(Anchor::Center, {0, -96}, {140, 8}), Color::White);
        panel._cooldownBar =
            AddCooldownBar(root, "Ability", Placement::At(Anchor::Center, {0, -112}, {140, 8}), abilityColor);
    });
}
