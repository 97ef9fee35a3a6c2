// How characters move: idle, walk, run, jump, fall, land, crouch and climb, and what the arms do with a weapon.
#pragma once

#include "engine/animation/AnimationController.h"

namespace CharacterMovements {

/// For bodies whose bones are named as below. Its parameters are those of AnimationOutsideWeapons.
const std::shared_ptr<const engine::AnimationController>& Controller();

// The bones, by their names and where they hang.
inline constexpr const char* Hips = "Hips";
inline constexpr const char* Torso = "Torso";  // on the hips, as are the legs
inline constexpr const char* Head = "Head";    // on the torso, as are the arms
inline constexpr const char* Arms[] = {"Left Arm", "Right Arm"};
inline constexpr const char* Forearm = "Forearm";
inline constexpr const char* Legs[] = {"Left Leg", "Right Leg"};
inline constexpr const char* LowerLeg = "Lower Leg";

}  // namespace CharacterMovements
