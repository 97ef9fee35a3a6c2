// A gun's firing effects.
#pragma once

#include "content/weapons/modelling/WeaponLooks.h"
#include "engine/render/ParticleSystem.h"

namespace Modelling {

// None where the effects have no size for it.

engine::Ref<engine::ParticleSystem> AddFlash(engine::SceneObject& muzzle, const ShotEffects& effects);
/// They fly in the space of the model's root, so that they are seen to leave the gun at any running speed.
engine::Ref<engine::ParticleSystem> AddCasings(engine::SceneObject& port, engine::SceneObject& root,
                                               const ShotEffects& effects);
/// Burns for as long as its object is active.
void AddFlame(engine::SceneObject& parent, const engine::Vector3& centimetres);

}  // namespace Modelling
