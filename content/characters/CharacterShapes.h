// What the characters are made of: one solid for each part of the body, around the joint that it is attached to. Where
// a skin's colour covers a part, darker spots stay darker, and hair, glass and badges keep their colours.
#pragma once

#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "game/skins/CharacterSkinData.h"

namespace CharacterShapes {

struct Part {
    engine::MeshRef mesh;
    engine::MaterialRef material;  ///< without a skin
};

// Metres from one joint to the next
inline constexpr float Thigh = 0.4f, Shin = 0.34f, Sole = 0.1f;  ///< the last from the ankle to the ground
inline constexpr float Hips = Thigh + Shin + Sole;               ///< above the ground
inline constexpr float HipAside = 0.11f;
inline constexpr float Shoulders = 0.4f, Neck = 0.47f;      ///< above the hips
inline constexpr float UpperArm = 0.27f, LowerArm = 0.25f;  ///< the last from the elbow to the palm
inline constexpr float ShoulderAside = 0.31f;

const Part& Jacket();
const Part& Arm();
const Part& Forearm();
const Part& Leg();
const Part& LowerLeg();
const Part& Face();  ///< under every kind of head
const Part& Head(CharacterPartHeadType type);
const Part& Boots(CharacterPartBootsType type);
/// On the lower leg, since the foot turns at the ankle. Trainers have none.
const Part* BootShaft(CharacterPartBootsType type);

}  // namespace CharacterShapes
