// The weapons that the local player carries in a match.
#pragma once

#include "game/base/terms/WeaponId.h"
#include "game/weapons/core/WeaponOwner.h"

class WeaponsController : public engine::Component {
public:
    struct WeaponContainer {
        WeaponId id;
        engine::Ref<WeaponOwner> weapon;  ///< none when it could not be made
    };

    /// The player carries other weapons, all of them new.
    engine::Event<const std::vector<WeaponContainer>&> OnChangeWeaponSetEvent;
};
