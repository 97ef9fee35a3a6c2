/*
 * Runs the forecast of regeneration beside the real health, which it doesn't change; damage, a
 * full recovery or a reset ends it.
 */
#include "game/character/health/PlayerHealth.h"

#include "engine/Engine.h"

void PlayerHealth::StartRegenHealth(float delay) {
    _regen = Regen{delay};
    OnStartRegen.Raise();
    ShowRegen();
}

void PlayerHealth::StopRegen() {
    _regen.reset();
    _grayHealth = 0;
}

void PlayerHealth::Update() {
    if (!_regen) return;
    _regen->progress += engine::Time::Delta() / _regen->delay;
    ShowRegen();
}

void PlayerHealth::ShowRegen() {
    if (!_regen) return;  // a listener ended it
    // Written so that a NaN, from a delay and a frame time of 0, also counts as over.
    const bool isOver = !(_regen->progress < 1);
    // At health 40 of 100, half way gives 70.
    _grayHealth = isOver ? MaxHealth() : engine::Lerp(Health(), MaxHealth(), _regen->progress);
    if (isOver) _regen.reset();
    OnChange.Raise(*this);
}

void PlayerHealth::TakeDamage(const Damage& damage) {
    StopRegen();
    VitalSigns::TakeDamage(damage);
}

void PlayerHealth::RestoreHealth(float value) {
    if (Health() + value >= MaxHealth()) StopRegen();
    VitalSigns::RestoreHealth(value);
}

void PlayerHealth::Reset() {
    VitalSigns::Reset();
    StopRegen();
}
