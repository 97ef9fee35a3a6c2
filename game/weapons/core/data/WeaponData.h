// Everything that a weapon's behaviour reads about itself. The catalogue owns the records, and only the balance file
// changes them. The described members are those that the balance file holds.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/draw/Sprite.h"
#include "game/input/AutoAttackProfile.h"
#include "game/weapons/core/data/CrosshairType.h"
#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/core/data/WeaponSpecifications.h"

namespace engine {
class Template;
}

struct ShakeOnceSettings {
    float magnitude = 0.5f;
    float roughness = 2;
    float fadeInTime = 0.1f;
    float fadeOutTime = 0.5f;
};
BOOST_DESCRIBE_STRUCT(ShakeOnceSettings, (), (magnitude, roughness, fadeInTime, fadeOutTime))

/// A sound that the weapon's behaviour asks for by its key.
struct WeaponAudioSetting {
    std::string key;
    engine::AudioClipPtr clip;
    float distance = 0;  ///< maximum audible distance
    float volume = 0;
    float pitchRange = 0;  ///< random pitch variation
};

/// Toggle switches on and off; Hold acts while pressed.
enum class ButtonMode : int32_t { Hold = 0, Toggle = 1 };

struct WeaponMobileButtonInfo {
    bool useJoystick = false;  ///< dragging the button turns the view
    ButtonMode mode = ButtonMode::Hold;
    engine::SpriteRef hole;  ///< null for the button's own pictures
    engine::SpriteRef icon;
};

/// The buttons that the weapon needs on touch screens.
struct WeaponMobileButtonsInfo {
    WeaponMobileButtonInfo attack;
    bool haveAim = true;  ///< the second button aims
    bool haveAltAction = false;
    WeaponMobileButtonInfo altAction;  ///< what the second button does when it doesn't aim
    bool haveRecharge = true;

    bool HaveAlt() const { return haveAltAction && !haveAim; }
};

struct BulletsSettings {
    const engine::Template* owner = nullptr;   ///< the local player's
    const engine::Template* remote = nullptr;  ///< another player's, as seen here
};

struct WeaponData {
    virtual ~WeaponData() = default;

    WeaponSettings settings;
    CrosshairType crosshairType = CrosshairType::None;
    ShakeOnceSettings cameraShakeSettings;
    AutoAttackProfile autoAttackProfile;

    std::vector<WeaponAudioSetting> audioSetting;
    WeaponMobileButtonsInfo mobileButtons;

    /// The rows of the settings, and what this kind of record adds.
    WeaponSpecificationsData Specifications() const;

protected:
    virtual void CollectSpecifications(WeaponSpecificationsData&) const {}
};
BOOST_DESCRIBE_STRUCT(WeaponData, (), (settings, crosshairType, cameraShakeSettings, autoAttackProfile))
