// Effects that are played once. Each returns its longest-lived layer, which is the parent of all the others.
#pragma once

#include "content/effects/Particles.h"

namespace Effects {

/// Fire, sparks and black smoke, about `radius` metres in radius, and a shock ring that ends where the blast does.
ParticleSystem& AddExplosion(SceneObject& parent, float radius, float blastRadius);
/// Flashing stars with a shock ring, which ends at the radius.
ParticleSystem& AddEnergyBlast(SceneObject& parent, uint32_t color, float radius);
ParticleSystem& AddFlash(SceneObject& parent);
ParticleSystem& AddFrostBurst(SceneObject& parent);
/// Glass, and the fuel catching fire.
ParticleSystem& AddBottleBurst(SceneObject& parent);
/// White, to be tinted. Sprays against its forward direction.
ParticleSystem& AddPaintSplash(SceneObject& parent);

}  // namespace Effects
