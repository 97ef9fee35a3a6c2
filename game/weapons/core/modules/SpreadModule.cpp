/*
 * Turns a direction by a random angle within the spread and tells the crosshair when a factor
 * changes.
 */
#include "game/weapons/core/modules/SpreadModule.h"

#include "engine/math/Random.h"
#include "game/weapons/core/models/Crosshair.h"

using namespace engine;

Vector3 SpreadModule::GetDirection(const Vector3& startDirection) const {
    const Vector3 axes = Random::Shared().OnSphere();
    // A spread of 2 turns it by at most 2 degrees about each axis.
    return Euler(axes * Random::Shared().Range(0.0f, 1.0f) * Spread()) * startDirection;
}

void SpreadModule::Set(float& multiplier, float value) {
    if (std::exchange(multiplier, value) == value) return;
    if (auto crosshairs = CrosshairSwitcher::Instance()) crosshairs->SetSpread(Spread());
}
