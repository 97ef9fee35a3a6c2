// The ammunition of the weapon in hand. Hidden for weapons without ammunition.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Label.h"

class Ammo;
class Weapon;

class WeaponInfoPanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _main;
    engine::Ref<engine::Label> _reserve;
    engine::Ref<engine::SceneObject> _reservePanel;

    /// May be none.
    void SetTargetWeapon(engine::Ref<Weapon> weapon);
    void UpdateWarheads(const Ammo& ammo);

    void SetActive(bool enabled) { Object().SetActive(enabled); }
    void SetActiveReserve(bool enabled) { _reservePanel->SetActive(enabled); }

private:
    engine::Subscription _ammoChanged;
};
