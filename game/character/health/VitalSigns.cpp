/*
 * Keeps health and the alive flag together and tells listeners as they change. Damage or a set
 * value that brings health to 0 ends in Die(), which then does nothing until the body is alive
 * again.
 */
#include "game/character/health/VitalSigns.h"

#include "engine/text/Names.h"

#include <fmt/format.h>

#include <algorithm>

std::string VitalSigns::ToString() const {
    return fmt::format("MaxHealth: {}\nHealth: {}\nIsAlive: {}", MaxHealth(), _health, engine::FlagText(_isAlive));
}

void VitalSigns::SetHealth(float value) {
    _health = std::clamp(value, 0.f, _maxHealth);
    OnChange.Raise(*this);
    if (_health <= 0) {
        Die();
    } else {
        _isAlive = true;
    }
}

void VitalSigns::TakeDamage(const Damage& damage) {
    if (!_isAlive) return;
    _health -= damage.value;
    // Raised before the death is settled: with 20 health and 50 damage, listeners first see -30,
    // then Die() makes it 0 and raises OnChange again.
    OnTakeDamage.Raise(damage);
    OnChange.Raise(*this);
    if (_health <= 0) Die();
}

void VitalSigns::RestoreHealth(float value) {
    if (_health == MaxHealth()) return;
    _health = std::min(_health + value, MaxHealth());
    OnRestoreHealth.Raise();
    OnChange.Raise(*this);
}

void VitalSigns::Die() {
    if (!_isAlive) return;
    _health = 0;
    _isAlive = false;
    OnDie.Raise();
    OnChange.Raise(*this);
}

void VitalSigns::Reset() {
    _isAlive = true;
    _health = MaxHealth();
    OnChange.Raise(*this);
}
