// The health of the local player. When the server announces regeneration, a grey part of the bar grows ahead of it up
// to the maximum.
#pragma once

#include "game/character/health/VitalSigns.h"

#include <optional>

class PlayerHealth : public VitalSigns {
public:
    /// Where the grey part ends; 0 when there is none. Its changes raise OnChange too.
    float GrayHealth() const { return _grayHealth; }

    /// The real health follows after `delay` seconds, when the server sends it.
    void StartRegenHealth(float delay);
    /// Tells nobody.
    void StopRegen();
    engine::Event<> OnStartRegen;

    /// Once per frame.
    void Update();

    void TakeDamage(const Damage& damage) override;
    void RestoreHealth(float value) override;
    void Reset() override;

private:
    struct Regen {
        float delay;
        float progress = 0;
    };

    void ShowRegen();

    std::optional<Regen> _regen;
    float _grayHealth = 0;
};
