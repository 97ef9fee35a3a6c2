// The local player's health as a bar, a number, and a grey part for pending regeneration.
#pragma once

#include "engine/ui/Label.h"
#include "game/ui/widgets/Bar.h"

class PlayerHealth;

class PlayerHealthBar : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Bar> _bar;
    engine::Ref<engine::Picture> _grayFiller;
    engine::Ref<engine::Label> _textHealth;

    void UpdateIndicators(const PlayerHealth& health);
};
