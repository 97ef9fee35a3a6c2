// How far shots stray from the crosshair, which shows it.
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

    /// From how the player moves.
    void SetSpreadMultiplierExternal(float multiplier) { Set(_spreadMultiplierExternal, multiplier); }
    /// From how far the weapon is aimed.
    void SetSpreadMultiplierInternal(float multiplier) { Set(_spreadMultiplierInternal, multiplier); }

private:
    void Set(float& multiplier, float value);

    WSettings::Spread _wSpread;
    float _spreadMultiplierExternal = 1;
    float _spreadMultiplierInternal = 1;
};
