// What all effects are built with: bursts, streams, trails and glows.
#pragma once

#include "content/effects/EffectPictures.h"
#include "engine/render/FlatRenderers.h"
#include "engine/render/ParticleSystem.h"

namespace Effects {

using engine::Color;
using engine::ParticleSystem;
using engine::SceneObject;

/// The look and motion of particles, in metres and seconds at a scale of 1.
struct Spray {
    EffectPictures::Picture picture = nullptr;  ///< a soft dot without one
    EffectPictures::Picture puffs = nullptr;    ///< instead of it: four in one, lit from above, so they only tilt
    bool glows = false;                         ///< additive blending
    engine::Gradient colors = {Color::White, Color::White.WithAlpha(0)};
    engine::Spread lifetime = 1;
    engine::Spread size = 0.2f;
    engine::Spread growth = {1, 1};  ///< of the size, at birth and at death
    float swell = 0;                 ///< see ParticleSettings
    engine::Spread speed = 0;
    float radius = 0;  ///< of where they start
    float cone = 0;    ///< degrees around the object's forward direction; 0 for all directions
    float gravity = 0;
    float drag = 0;
    float spin = 0;     ///< also randomises the initial rotation
    float stretch = 0;  ///< see ParticleSettings
};

/// From one colour to another, fully seen until `hold` and gone at the end. Colours are 0xRRGGBB.
engine::Gradient Fading(uint32_t from, uint32_t to, float alpha = 1, float hold = 0);

/// Emits a burst each time it is played. Later children are drawn over earlier ones.
ParticleSystem& AddBurst(SceneObject& parent, std::string name, int count, const Spray& spray);
/// Emits at a rate per second while its object is active, in world space.
ParticleSystem& AddStream(SceneObject& parent, std::string name, float rate, const Spray& spray);
/// An ambient stream: it points up, and is prewarmed.
ParticleSystem& AddPlume(SceneObject& place, const engine::Vector3& position, float rate, const Spray& spray);
/// The pieces of a thing of that size and colour, each time it is played.
ParticleSystem& AddDebris(SceneObject& place, const engine::Vector3& middle, const engine::Vector3& size,
                          const Color& color);
/// A spot of light that goes with its object.
ParticleSystem& AddGlow(SceneObject& parent, uint32_t color, float size);
engine::TrailRenderer& AddTrail(SceneObject& object, const Color& color, float width, float seconds);

/// Unlit, shared by all that look alike.
engine::MaterialRef FlatMaterial(const EffectPictures::Picture& picture, bool glows);

}  // namespace Effects
