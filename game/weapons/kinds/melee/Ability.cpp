/*
 * Guards a move with a cooldown: Activate spends the readiness and starts the timer, whose
 * timeout, subscribed in Init, restores it.
 */
#include "game/weapons/kinds/melee/Ability.h"

namespace WeaponSpace {

void Ability::Init(float cooldownTime) {
    _timer.SetDuration(cooldownTime);
    _timeout = _timer.OnTimeoutEvent.Subscribe([this] { SetReady(true); });
    _displayCooldown.emplace(_timer, ::DisplayCooldown::Options{.isHideFull = true, .isHideStop = true});
    SetReady(true);
}

void Ability::Activate() {
    if (!_isReady) return;
    // Comes before OnActivateEvent, so a handler that calls Activate again does nothing.
    SetReady(false);
    _timer.Start();
    OnActivateEvent.Raise();
}

void Ability::SetReady(bool isReady) {
    _isReady = isReady;
    OnChangeReadyEnevt.Raise(isReady);
}

}  // namespace WeaponSpace
