// Shot spread, which the crosshair displays.
#pragma once

#include "engine/math/Vector.h"
#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/core/modules/WeaponModule.h"

class SpreadModule : public WeaponModule {
public:
    explicit SpreadModule(const WSettings::Spread& spread) : _wSpread(spread) {}

    /// The largest deviation about each axis, in degrees.
    float Spread() const { return _wSpread.value * _spreadMultiplierExternal * _spreadMultiplierInternal; }
    engine::Vector3 GetDirection(const engine::Vector3& startDirection) const;
    /// Forgets the movement, so that its factor reaches the crosshair anew.
    void OnWeaponShow() override { _spreadMultiplierExternal = 1; }

    /// The factor from the player's movement.
    void SetSpreadMultiplierExternal(float multiplier) { Set(_spreadMultiplierExternal, multiplier); }
    /// The factor from the aiming progress.
    void SetSpreadMultiplierInternal(float multiplier) { Set(_spreadMultiplierInternal, multiplier); }

private:
    void Set(float& multiplier, float value);

    WSettings::Spread _wSpread;
    float _spreadMultiplierExternal = 1;
    float _spreadMultiplierInternal = 1;
};
