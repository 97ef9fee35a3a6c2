// Device-local settings: sound, the chosen weapons, control and graphics options. The setters do not save.
#pragma once

#include "engine/core/Event.h"
#include "game/base/terms/WeaponKey.h"

#include <boost/describe/class.hpp>

struct AudioData {
    bool soundEnabled = true;
    float soundVolume = 1;
    bool musicEnabled = true;
    float musicVolume = 1;
    bool environmentEnabled = true;
    float environmentVolume = 1;
    bool masterEnabled = true;
    float masterVolume = 1;
};
BOOST_DESCRIBE_STRUCT(AudioData, (),
                      (soundEnabled, soundVolume, musicEnabled, musicVolume, environmentEnabled, environmentVolume,
                       masterEnabled, masterVolume))

/// The chosen weapon of each slot.
struct LoadoutData {
    WeaponKey main = WeaponKey::None;
    WeaponKey secondary = WeaponKey::None;
    WeaponKey closeCombat = WeaponKey::None;
    WeaponKey utility = WeaponKey::None;

    WeaponKey GetWeapon(WeaponCategory slot) const;
    void SetWeapon(WeaponCategory slot, WeaponKey weapon);
};
BOOST_DESCRIBE_STRUCT(LoadoutData, (), (main, secondary, closeCombat, utility))

struct ControlSettingsData {
    float mouseSensitivity = 1;
    bool isToggleAutoShooting = true;
    bool isToggleAutoAim = true;
    bool isToggleCrouch = false;  ///< a press switches, in place of holding the key
    bool isToggleAim = false;
    bool isToggleRun = false;

    void SetMouseSensitivity(float value) { Set(mouseSensitivity, value); }
    void SetAutoShooting(bool enabled) { Set(isToggleAutoShooting, enabled); }
    void SetAutoAim(bool enabled) { Set(isToggleAutoAim, enabled); }
    void SetToggleCrouch(bool enabled) { Set(isToggleCrouch, enabled); }
    void SetToggleAim(bool enabled) { Set(isToggleAim, enabled); }
    void SetToggleRun(bool enabled) { Set(isToggleRun, enabled); }

    engine::Event<> OnUpdate;  ///< a setter changed something

private:
    template <class T>
    void Set(T& member, T value) {
        if (std::exchange(member, value) != value) OnUpdate.Raise();
    }
};
BOOST_DESCRIBE_STRUCT(ControlSettingsData, (),
                      (mouseSensitivity, isToggleAutoShooting, isToggleAutoAim, isToggleCrouch, isToggleAim,
                       isToggleRun))

struct GraphicsSettingsData {
    int32_t qualityLevel = 1;
    int32_t frameRate = 144;

    /// Applies these settings to the engine.
    void Apply() const;
    /// A level counts from the lowest one of this kind of device.
    static void ApplyQuality(int32_t level);
};
BOOST_DESCRIBE_STRUCT(GraphicsSettingsData, (), (qualityLevel, frameRate))

struct PlayerSettings {
    AudioData audio;
    LoadoutData loadout;
    ControlSettingsData controlSettings;
    GraphicsSettingsData graphicsSettings;

    void Save() const;
};
BOOST_DESCRIBE_STRUCT(PlayerSettings, (), (audio, loadout, controlSettings, graphicsSettings))
