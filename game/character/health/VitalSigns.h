// A body's health and alive state.
#pragma once

#include "engine/core/Event.h"
#include "game/base/terms/Damage.h"

#include <limits>

class VitalSigns {
public:
    VitalSigns() = default;
    VitalSigns(const VitalSigns&) = delete;
    virtual ~VitalSigns() = default;

    /// Infinite for an immortal body.
    float MaxHealth() const { return _isImmortal ? std::numeric_limits<float>::infinity() : _maxHealth; }
    /// May be negative while the killing hit's events are being raised.
    float Health() const { return _health; }
    bool IsAlive() const { return _isAlive; }
    bool IsImmortal() const { return _isImmortal; }

    std::string ToString() const;  ///< for the log

    // The health itself follows with the next Reset.
    void SetMaxHealth(float value) { _maxHealth = value; }
    void SetImmortal(bool isImmortal) { _isImmortal = isImmortal; }

    void SetHealth(float value);
    /// Does nothing to a dead body.
    virtual void TakeDamage(const Damage& damage);
    /// Heals up to the maximum. Never revives.
    virtual void RestoreHealth(float value);
    void Die();
    /// Revives at full health.
    virtual void Reset();

    engine::Event<const VitalSigns&> OnChange;
    engine::Event<const Damage&> OnTakeDamage;
    engine::Event<> OnRestoreHealth;
    engine::Event<> OnDie;

private:
    float _maxHealth = 150;
    float _health = _maxHealth;
    bool _isAlive = true;
    bool _isImmortal = false;
};
