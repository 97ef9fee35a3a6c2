/*
 * Adds up the hits on a unit and shows their total and rate until the timer runs out, which clears
 * the sum and hides the panel.
 */
#include "game/world/training/DPSCounter.h"

#include "game/hud/vitals/CooldownBar.h"
#include "game/localisation/LocalizedTextBinding.h"

using namespace engine;

void DPSCounter::OnCreate() {
    _unit->VitalSigns().OnTakeDamage.Subscribe(*this, [this](const Damage& damage) { OnTakeDamageHandler(damage); });
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { Stop(); });
    _timer.SetDuration(_timeToReset);
    _cooldownBar->SetDisplayCooldown(&_cooldown);
    Stop();
}

void DPSCounter::Stop() {
    _totalDamage = {};
    _panel->SetActive(false);
}

void DPSCounter::OnTakeDamageHandler(const Damage& damage) {
    // Asked before ReStart sets the timer going, so only the first hit of a series sets its start.
    if (!_timer.IsActive()) _timeStart = Time::Now();
    _totalDamage = _totalDamage + damage;
    _timer.ReStart();
    UpdateInfo();
}

void DPSCounter::UpdateInfo() {
    const float total = _totalDamage.value;
    // Counting at least one second keeps the first hit from dividing by almost zero: 50 damage at
    // once shows 50, and 300 over 4 seconds shows 75.
    _textMaxDamage->SetText(fmt::format("{}", std::ceil(total / std::max(1.0, Time::Now() - _timeStart))));
    LocalizedTextBinding::SetText(
        _textTotalDamage, [total] { return fmt::format("{} {:.6g}", LocalizationManager::GetText("Total:"), total); });
    _panel->SetActive(true);
}
