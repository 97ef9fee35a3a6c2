// A special move with a cooldown, which runs on while its weapon is put away.
#pragma once

#include "game/character/DisplayCooldown.h"
#include "game/weapons/core/WeaponTraits.h"

namespace WeaponSpace {

class Ability : public IHaveDisplayCooldown {
public:
    /// Until then it is never ready.
    void Init(float cooldownTime);
    /// Nothing unless ready.
    void Activate();
    void SetReady(bool isReady);
    /// A running cooldown then never finishes.
    void Dispose() { _timer.Dispose(); }

    bool IsReady() const { return _isReady; }
    float CooldownProgress() const { return _timer.Progress; }  ///< 0 to 1
    ::DisplayCooldown* DisplayCooldown() override { return _displayCooldown ? &*_displayCooldown : nullptr; }

    engine::Event<bool> OnChangeReadyEnevt;
    engine::Event<> OnActivateEvent;

private:
    bool _isReady = false;
    TimerOld _timer;
    std::optional<::DisplayCooldown> _displayCooldown;
    engine::Subscription _timeout;
};

struct IHaveAbility {
    virtual ~IHaveAbility() = default;
    virtual WeaponSpace::Ability& Ability() = 0;
};

}  // namespace WeaponSpace
