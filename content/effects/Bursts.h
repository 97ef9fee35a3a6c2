// Effects that are played once. Each returns its longest-lived layer, below which stand all the others.
#pragma once

#include "content/effects/Particles.h"

namespace Effects {

/// Fire, sparks and black smoke, about this many metres in radius.
ParticleSystem& AddExplosion(SceneObject& parent, float radius);
/// A ball of energy with a shock ring.
ParticleSystem& AddEnergyBlast(SceneObject& parent, uint32_t color, float radius);
ParticleSystem& AddFlash(SceneObject& parent);
ParticleSystem& AddFrostBurst(SceneObject& parent);
/// Glass, and the fuel catching fire.
ParticleSystem& AddBottleBurst(SceneObject& parent);
/// White, to be tinted. Sprays against its forward direction.
ParticleSystem& AddPaintSplash(SceneObject& parent);

}  // namespace Effects
