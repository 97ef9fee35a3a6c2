/*
 * Changes go into the player's settings and are saved at once, while OnEnable shows the stored
 * value without triggering another save.
 */
#include "game/ui/settings/ControlSetters.h"

#include "engine/device/DeviceProfile.h"
#include "game/profile/DataBase.h"

static PlayerSettings& Settings() { return DataBase::PlayerData().settings; }

void ControlModeSwitcher::OnCreate() {
    // Returns before subscribing, so on phones the toggle has no listener here.
    if (engine::DeviceProfile::Current().IsPhone()) return Object().SetActive(false);
    _toggle->changed.Subscribe(*this, [this](bool on) {
        (Settings().controlSettings.*_setMode)(on);
        Settings().Save();
    });
}

// _mode and _setMode must both be set and belong to the same setting.
void ControlModeSwitcher::OnEnable() { _toggle->SetIsOnWithoutNotify(Settings().controlSettings.*_mode); }

void MouseSensitivitySetter::OnCreate() {
    _slider->OnUpdateValue.Subscribe(*this, [](float value) {
        Settings().controlSettings.SetMouseSensitivity(value);
        Settings().Save();
    });
}

void MouseSensitivitySetter::OnEnable() { _slider->SetValueWithoutNotify(Settings().controlSettings.mouseSensitivity); }
