// Widgets that show and store one of the player's control settings.
#pragma once

#include "engine/ui/controls/Toggle.h"
#include "game/profile/PlayerSettings.h"
#include "game/ui/settings/SliderCustom.h"

/// Hold or toggle mode for a key. Hidden on phones, where the layout says it for each button.
class ControlModeSwitcher : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Toggle> _toggle;
    bool ControlSettingsData::* _mode = nullptr;
    void (ControlSettingsData::*_setMode)(bool) = nullptr;

    void OnCreate() override;
    void OnEnable() override;
};

class MouseSensitivitySetter : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SliderCustom> _slider;

    void OnCreate() override;
    void OnEnable() override;
};
