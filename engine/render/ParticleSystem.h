// Sparks, smoke and splashes. Particles are simulated in game time even when nothing draws them, since game flows wait
// for them to end.
#pragma once

#include "engine/math/Random.h"
#include "engine/render/ParticleSettings.h"
#include "engine/render/Renderer.h"

#include <span>

namespace engine {

struct Particle {
    Vector3 position{0};  ///< in the effect's space
    Vector3 velocity{0};
    Vector3 startSize{1};
    float rotation = 0;  ///< degrees
    int tile = 0;        ///< of its picture
    Color startColor;
    float startLifetime = 1;
    float age = 0;
};

class ParticleRenderer;

class ParticleSystem : public Component {
public:
    // Set by the scene
    ParticleSettings settings;

    /// Resumes after a pause; otherwise restarts, keeping the live particles.
    void Play(bool withChildren = true);
    void Pause(bool withChildren = true);
    /// Stops emitting; live particles remain unless cleared.
    void Stop(bool clear = false, bool withChildren = true);
    void Clear(bool withChildren = true);
    /// This many at once, whether it plays or not.
    void Emit(int count);

    bool IsPlaying() const { return _state == State::Playing; }
    bool IsPaused() const { return _state == State::Paused; }
    /// Whether any particle lives or is still to come.
    bool IsAlive(bool withChildren = true) const;

    std::span<const Particle> Particles() const { return _particles; }
    void SetParticles(std::span<const Particle> particles);
    /// The object whose space the particles live in; null for the world.
    const SceneObject* Space() const;
    /// The factor that the object's scale applies to particle sizes.
    float SizeFactor() const;
    /// A particle's appearance at its current age.
    Vector2 SizeOf(const Particle& particle) const;
    Color ColorOf(const Particle& particle) const;

    /// Draws this effect; made with it.
    ParticleRenderer& Renderer();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    enum class State { Stopped, Playing, Paused };

    template <class Call>
    void ForEach(bool withChildren, Call call);
    void Simulate(float seconds);
    void EmitWithin(float from, float to);
    void Spawn();

    std::vector<Particle> _particles;
    Random _random{0};
    State _state = State::Stopped;
    float _time = 0;     ///< since it started or restarted
    float _unspent = 0;  ///< fractional particle carried over from the emission rate
};

class ParticleRenderer : public Renderer {
public:
    void Describe(SceneGeometry& scene) const override;
};

}  // namespace engine
