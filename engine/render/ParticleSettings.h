// How an effect looks and behaves: what a scene or template sets, and what a copy of an effect takes over.
#pragma once

#include "engine/draw/Gradient.h"
#include "engine/scene/SceneObject.h"

#include <limits>
#include <vector>

namespace engine {

/// The range that each particle picks a random value from; equal ends make a constant.
struct Spread {
    float min = 0;
    float max = 0;

    Spread() = default;
    Spread(float constant) : min(constant), max(constant) {}
    Spread(float min, float max) : min(min), max(max) {}
};

enum class EmitterShape { Point, Cone, Sphere, Box };
enum class ParticleSpace { Local, World, Custom };
/// Which scale applies to particle sizes: the whole hierarchy's, the object's own, or none.
enum class ParticleScaling { Hierarchy, Local, Shape };

struct ParticleBurst {
    float time = 0;
    int count = 10;
};

struct ParticleSettings {
    float duration = 5;
    bool isLooping = false;
    bool prewarm = false;  ///< a looping effect starts as if it had run for its duration
    bool playOnEnable = true;
    int maxParticles = 1000;

    Spread startLifetime = 1;
    Spread startSpeed = 2;
    Spread startSize = 0.2f;
    Spread startRotation = 0;  ///< degrees
    Color startColor = Color::White;

    bool emits = true;
    float rate = 0;  ///< particles per second
    std::vector<ParticleBurst> bursts;
    EmitterShape shape = EmitterShape::Cone;
    float radius = 0.1f;
    float angle = 25;  ///< of a cone about the object's forward direction, in degrees
    Vector3 box{1};

    float gravity = 0;  ///< multiple of earth's gravity
    float drag = 0;     ///< fraction of the speed lost per second
    float spin = 0;     ///< degrees per second
    /// Above 0, a particle is stretched over the distance it travels in this many seconds.
    float stretch = 0;
    /// Drawn so many metres nearer at the same apparent size, so that a wall beside them does not cut them off.
    float depthBias = 0;
    /// The ground's height in the world. Particles stay above it, so that it does not cut them off.
    float floor = -std::numeric_limits<float>::max();
    Gradient colorOverLife{Color::White, Color::White.WithAlpha(0)};
    Spread sizeOverLife{1, 1};  ///< factor at birth and at death
    float swell = 0;            ///< share of its life in which a particle first grows to that size
    int tiles = 1;              ///< per side of the picture; each particle shows one of them

    ParticleSpace space = ParticleSpace::Local;
    Ref<SceneObject> customSpace;
    ParticleScaling scaling = ParticleScaling::Local;
};

}  // namespace engine
