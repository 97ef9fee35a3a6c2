// The sounds of weapons, made of noise and tones.
#pragma once

#include "game/weapons/core/WeaponData.h"
#include "game/weapons/core/WeaponKey.h"

namespace WeaponSounds {

std::vector<WeaponAudioSetting> Of(WeaponKey weapon);

}  // namespace WeaponSounds
