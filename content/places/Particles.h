// Particle effects that stand in places. Both send their particles up; the caller changes the settings that it wants
// to.
#pragma once

#include "content/places/Blocks.h"
#include "engine/render/ParticleSystem.h"

namespace Content {

/// Soft dots without end, so many a second: spray, steam, snow.
engine::ParticleSettings& AddStream(SceneObject& place, const Vector3& position, const Color& color, float rate);
/// Pieces that fly out of a box of that size and fall, each time it is played.
engine::ParticleSystem& AddDebris(SceneObject& place, const Vector3& middle, const Vector3& size, const Color& color);

}  // namespace Content
