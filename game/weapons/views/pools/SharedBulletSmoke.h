// Draws the particles of many similar effects at once. They simulate as usual but draw nothing themselves; each frame
// their particles are copied into one display.
#pragma once

#include "engine/render/ParticleSystem.h"

class SharedBulletSmoke {
public:
    /// The display looks like the model.
    SharedBulletSmoke(engine::ParticleSystem& model, engine::SceneObject& parent);

    void Add(engine::ParticleSystem& system);
    /// It draws for itself again.
    void Remove(engine::ParticleSystem& system);
    void Update();
    void Dispose();

private:
    struct Source {
        engine::Ref<engine::ParticleSystem> system;
        engine::Ref<engine::Renderer> renderer;
        bool enabled;

        void Restore() const;
    };

    void CopyParticles(const engine::ParticleSystem& system);

    engine::Ref<engine::ParticleSystem> _display;
    std::vector<Source> _sources;
    std::vector<engine::Particle> _particles;
};
