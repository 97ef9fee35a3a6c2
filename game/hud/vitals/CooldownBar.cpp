/*
 * Shows or hides the bar by its cooldown's events, starting from whether the cooldown is shown at
 * the moment it is set.
 */
#include "game/hud/vitals/CooldownBar.h"

#include "game/character/DisplayCooldown.h"

void CooldownBar::SetDisplayCooldown(DisplayCooldown* cooldown) {
    Object().SetActive(cooldown && cooldown->IsShown());
    if (!cooldown) {
        // Lets go of the previous cooldown, whose events would otherwise bring the hidden bar
        // back.
        _shown = {};
        _progressed = {};
        _hidden = {};
        return;
    }
    _shown = cooldown->OnShowEvent.Subscribe([this] { Show(); });
    _progressed = cooldown->OnChangeProgressEvent.Subscribe([this](float progress) { _bar->SetValue(progress); });
    _hidden = cooldown->OnHideEvent.Subscribe([this] { Hide(); });
}
