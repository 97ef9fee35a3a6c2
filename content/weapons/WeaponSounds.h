// The sounds of weapons, made of noise and tones.
#pragma once

#include "game/base/terms/WeaponKey.h"
#include "game/weapons/core/data/WeaponData.h"

namespace WeaponSounds {

std::vector<WeaponAudioSetting> Of(WeaponKey weapon);

}  // namespace WeaponSounds
