// Makes and keeps the models of the local player's loadout for one view. The weapons controller drives that of the
// current view.
#pragma once

#include "game/weapons/core/models/WeaponModel.h"

class WeaponModelController : public engine::Component {
public:
    /// None, with an error in the log, when the catalogue has no model for the id.
    virtual engine::Ref<WeaponModel> CreateWeapon(const WeaponId& id) = 0;
    /// With the weapon that was just made for the model.
    virtual void Init(Weapon& weapon) = 0;
    virtual void Clear() = 0;
    virtual void Die() = 0;
    virtual void Revive() = 0;
    /// The skin of the player's character, which the hands wear too.
    virtual void SetPlayerSkin(const std::string& /*skinKey*/) {}
};
