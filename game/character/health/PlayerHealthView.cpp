/*
 * Connects the health events of the local player to the tint, the sounds and the bar, which then
 * run without further calls.
 */
#include "game/character/health/PlayerHealthView.h"

#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"

void PlayerHealthView::OnStart() {
    using Type = HealthScreenIndicator::IndicatorType;
    OwnerController& player = *PlayerComponents::Instance()->_ownerController;
    PlayerHealth& health = player.PlayerHealth();
    health.OnTakeDamage.Subscribe(*this, [this](const Damage& damage) {
        _healthScreenIndicator->PlayOne(_owerFromDamageScreenIndicatorCurve.Evaluate(damage.value), Type::Damage,
                                        false);
    });
    health.OnStartRegen.Subscribe(*this, [this] {
        // Stays until healing, damage or death changes it. Healing adds to it: 0.2 and 0.5 make a
        // tint of 0.7 that fades.
        _healthScreenIndicator->Play(_regenPower, Type::Regen);
        _audioplayer->PlayClip(_regenClip, true);
    });
    health.OnRestoreHealth.Subscribe(*this, [this] {
        _healthScreenIndicator->PlayOne(_healPower, Type::Heal, false);
        _audioplayer->PlayClip(_healClip, true);
    });
    health.OnChange.Subscribe(*this, [this, &health](auto&) { _playerHealthBar->UpdateIndicators(health); });
    player.OnDieEvent.Subscribe(*this, [this] { _healthScreenIndicator->Reset(); });
    // The event reports only changes, so the first values are shown here.
    _playerHealthBar->UpdateIndicators(health);
}
