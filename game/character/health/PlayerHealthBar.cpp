/*
 * Copies the health to the bar and its number, rounded up so that 0.4 still shows as 1.
 */
#include "game/character/health/PlayerHealthBar.h"

#include "game/character/health/PlayerHealth.h"

void PlayerHealthBar::UpdateIndicators(const PlayerHealth& health) {
    _bar->SetMaxValue(health.MaxHealth());
    _bar->SetValue(health.Health());
    _textHealth->SetText(fmt::format("{:.0f}", std::ceil(health.Health())));
    _grayFiller->fillAmount = health.GrayHealth() / health.MaxHealth();
}
