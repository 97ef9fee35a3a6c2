// The slots of the weapons that the player carries, with the ammunition and cooldowns of the one in hand. It decides
// which slot is selected; the WeaponsController follows.
#pragma once

#include "engine/scene/Template.h"
#include "game/weapons/core/WeaponsController.h"

class CooldownBar;
class WeaponInfoPanel;
class WeaponsPanelCell;
struct InputWeapons;

class SwitchWeaponsPanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _cellContainer;
    const engine::Template* _cellTemplate = nullptr;  ///< has a WeaponsPanelCell
    engine::Ref<CooldownBar> _cooldownBar;            ///< of the weapon's ability
    engine::Ref<CooldownBar> _specialBar;             ///< of the weapon itself
    engine::Ref<WeaponInfoPanel> _infoPanel;

    /// None in a scene without one.
    static engine::Ref<SwitchWeaponsPanel> Instance();
    /// With the index of the slot.
    static engine::Event<int>& OnSwitchWeapon();

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

    /// Rebuilds the slots and selects the first.
    void SetNewWeapons(const std::vector<WeaponsController::WeaponContainer>& weapons);
    /// Ignores the selected slot, and those that don't exist.
    void ChangeWeapon(int newIndex);
    /// The wheel and the number keys.
    void UpdateInput(const InputWeapons& newInput);
    /// The weapon whose ammunition and cooldowns are shown; may be null.
    void SetWeaponInfo(engine::Ref<WeaponOwner> weapon);

    void OnCreate() override;

private:
    void Select(int index);

    std::vector<engine::Ref<WeaponsPanelCell>> _cells;
    int _index = 0;
};
