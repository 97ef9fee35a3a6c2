// What the sounds of weapons are made of: noise and tones. Pitches are in hertz, and the lower, the larger the weapon.
#pragma once

#include "engine/audio/Waves.h"
#include "game/weapons/core/data/WeaponData.h"

namespace WeaponSounds {

using List = std::vector<WeaponAudioSetting>;

inline constexpr float far = 120, near = 35;  ///< maximum audible distances, in metres

engine::Wave Zap(float from, float to, float halfLife = 0.07f);
engine::Wave Swish(float hertz);
engine::Wave Motor(float hertz);
/// Metal on metal.
engine::Wave Click(float hertz);
/// Two clicks with a rasp between them, as of a bolt that is pulled and let go.
engine::Wave Rack(float hertz, float seconds = 0.12f);

/// Fades out at its end.
WeaponAudioSetting Sound(std::string key, float seconds, engine::Wave wave, float distance = near);
/// Is repeated, or followed by another without a gap.
WeaponAudioSetting Sustained(std::string key, float seconds, engine::Wave wave);

/// The weapon's own sounds, and for the keys that these lack those of a mechanism of this pitch: "Draw", "Scope",
/// "MagazineOut", "MagazineIn", "Bolt", and "Reload", which is all of a reload as others hear it, so many seconds long.
List WithHandling(float hertz, List own, float reload = 1.8f);

}  // namespace WeaponSounds
