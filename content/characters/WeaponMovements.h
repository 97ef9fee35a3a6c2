// What the arms of a character do with a weapon, as others see it.
#pragma once

#include "game/character/animation/AnimationOutsideWeapons.h"

namespace WeaponMovements {

/// A bow is held in the left hand, all the others in the right.
enum class Grip { Rifle, Pistol, Shoulder, Heavy, Saw, Bow, Melee, Throw, Fists };

/// The clips of a weapon that is held in this way, and takes that many seconds to reload.
std::vector<AnimationOutsideWeapons::WeaponOutsideAnimation> Set(Grip grip, float reload);

/// The figure's second layer. Until a weapon brings its own clips, they are those of a rifle.
engine::AnimationLayer Layer();

}  // namespace WeaponMovements
