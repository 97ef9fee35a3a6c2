// A bar that is visible only while its cooldown runs.
#pragma once

#include "game/ui/widgets/Bar.h"

class DisplayCooldown;

class CooldownBar : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Bar> _bar;

    /// Null hides it. A cooldown may end before the bar does.
    void SetDisplayCooldown(DisplayCooldown* cooldown);
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

private:
    engine::Subscription _shown;
    engine::Subscription _progressed;
    engine::Subscription _hidden;
};
