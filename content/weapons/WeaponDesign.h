// A weapon's whole definition in one record. Only tuning data lives elsewhere: its stats in Balance.json, its colours
// in WeaponSkins.json, its prices in shop/Prices.json.
#pragma once

#include "content/pictures/Icons.h"
#include "engine/scene/Template.h"
#include "game/base/terms/WeaponKey.h"
#include "game/weapons/core/data/WeaponData.h"

struct WeaponLooks;

struct WeaponDesign {
    /// Left empty for what the weapon does not have.
    using Build = engine::Template::Build;

    /// What the local player's attacks put into the world.
    struct Bullets {
        Build owner = {};
        Build flame = {};
        Build pad = {};
    };
    /// The weapon and its attacks in another player's hands, as they are replayed here.
    struct Remote {
        Build weapon = {};
        Build bullet = {};
        Build flame = {};
    };

    WeaponKey key;
    WeaponCategory category;
    WeaponLooks (*looks)() = nullptr;  ///< shape, sounds, and the models of both views
    std::shared_ptr<WeaponData> data;
    Build owner;  ///< the weapon in the local player's hands
    Bullets bullets;
    Remote remote;
};

/// An empty record, which Balance.json fills.
template <class Record>
std::shared_ptr<Record> MakeData(const WeaponMobileButtonsInfo& buttons) {
    auto data = std::make_shared<Record>();
    data->mobileButtons = buttons;
    return data;
}

/// What weapons need on touch screens. Dragging the attack button turns the view.
namespace WeaponButtons {

inline const WeaponMobileButtonInfo dragged{.useJoystick = true};
inline const WeaponMobileButtonsInfo aims{.attack = dragged};
inline const WeaponMobileButtonsInfo aimsWithoutReload{.attack = dragged, .haveRecharge = false};
inline const WeaponMobileButtonsInfo draws{
    .attack = dragged, .haveAim = false, .haveAltAction = true, .altAction = dragged};
inline const WeaponMobileButtonsInfo drawsWithoutReload{
    .attack = dragged, .haveAim = false, .haveAltAction = true, .altAction = dragged, .haveRecharge = false};
inline WeaponMobileButtonsInfo OneAttack(Icon icon) {
    return {.attack = {.useJoystick = true, .icon = SpriteOf(icon)}, .haveAim = false, .haveRecharge = false};
}
/// The second button attacks at once, too, so it doesn't show a crosshair.
inline WeaponMobileButtonsInfo TwoAttacks(Icon icon) {
    WeaponMobileButtonsInfo buttons = drawsWithoutReload;
    buttons.attack.icon = buttons.altAction.icon = SpriteOf(icon);
    return buttons;
}

}  // namespace WeaponButtons
