// Widgets that show one of the player's control settings, and keep what the player makes of it.
#pragma once

#include "engine/ui/controls/Toggle.h"
#include "game/profile/PlayerSettings.h"
#include "game/ui/settings/SliderCustom.h"

/// Whether a key is held or switches. Touch screens have their own way.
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
