// A health bar with a number, coloured by the health remaining.
#pragma once

#include "engine/draw/Gradient.h"
#include "engine/ui/Label.h"
#include "game/character/health/VitalSigns.h"
#include "game/ui/widgets/Bar.h"

class HealthBar : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Bar> _bar;
    engine::Ref<engine::Picture> _filler;
    engine::Ref<engine::Label> _textHealth;
    engine::Gradient _gradient;  ///< from none to all

    void SetValue(float health) {
        _bar->SetValue(health);
        _textHealth->SetText(fmt::format("{:.0f}", std::ceil(health)));
        _filler->color = _gradient.Evaluate(_bar->Percent());
    }
    void UpdateIndicators(const VitalSigns& signs) {
        _bar->SetMaxValue(signs.MaxHealth());
        SetValue(signs.Health());
    }
};
