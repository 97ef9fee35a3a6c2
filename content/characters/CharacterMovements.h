// How characters move: idle, walk, run, jump, fall, land, crouch and climb.
#pragma once

#include "engine/animation/AnimationController.h"

namespace CharacterMovements {

/// For bodies whose bones are named as below. Its parameters are those of AnimationOutsideWeapons.
const std::shared_ptr<const engine::AnimationController>& Controller();
/// The same, but for a relaxed stance. Not for those who can be shot: their hit boxes would follow it.
const std::shared_ptr<const engine::AnimationController>& AtEase();

// The bones, by their names and their parents. Spine, shoulders and neck are left to the aiming.
inline constexpr const char* Hips = "Hips";
inline constexpr const char* Spine = "Spine";          // on the hips, as are the legs
inline constexpr const char* Torso = "Torso";          // on the spine
inline constexpr const char* Neck = "Neck";            // on the torso
inline constexpr const char* Head = "Head";            // on the neck
inline constexpr const char* Shoulders = "Shoulders";  // on the torso, with the arms
inline constexpr const char* Arms[] = {"Left Arm", "Right Arm"};
inline constexpr const char* Forearm = "Forearm";
inline constexpr const char* Hand = "Hand";
inline constexpr const char* Legs[] = {"Left Leg", "Right Leg"};
inline constexpr const char* LowerLeg = "Lower Leg";
inline constexpr const char* Foot = "Foot";

/// The indices that clips use. Each right bone follows its left one.
struct Bone {
    enum { Hips, Torso, Head, LeftArm, LeftForearm = 5, LeftHand = 7, LeftLeg = 9, LeftShin = 11, LeftFoot = 13 };
};

/// The angle between two sides of a triangle, in degrees, by the law of cosines.
float Corner(float a, float b, float opposite);
/// A sine over a clip's phase.
float Swing(float phase, float shift = 0);

}  // namespace CharacterMovements
