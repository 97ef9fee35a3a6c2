// Optional weapon interfaces. The HUD, the models and the touch aids query these with a dynamic_cast.
#pragma once

#include "game/weapons/core/data/Ammo.h"

class DisplayCooldown;

struct IHaveAmmo {
    virtual ~IHaveAmmo() = default;
    virtual ::Ammo& Ammo() = 0;
};

struct IHaveDisplayCooldown {
    virtual ~IHaveDisplayCooldown() = default;
    /// Null where there is nothing to show.
    virtual ::DisplayCooldown* DisplayCooldown() = 0;
};

/// A weapon that can hold the automatic attack back.
struct IAutoAttackConditions {
    virtual ~IAutoAttackConditions() = default;
    virtual bool CanAutoAttack() const = 0;
};
