/*
 * Merges the particles of several systems into one display system, to be drawn by a single
 * renderer. Adding a source hides its own renderer and remembers whether it was enabled; removing
 * it or disposing of the batch puts that state back. Each update rebuilds the particle list from
 * the live sources and hands it to the paused display.
 */
#include "game/weapons/views/pools/SharedBulletSmoke.h"

#include "engine/Engine.h"

using namespace engine;

SharedBulletSmoke::SharedBulletSmoke(ParticleSystem& model, SceneObject& parent) {
    SceneObject& holder = SceneObject::Create("Shared bullet smoke - " + model.Object().name, &parent);
    _display = holder.Add<ParticleSystem>([&](ParticleSystem& display) {
        ParticleSettings& settings = display.settings = model.settings;
        settings.prewarm = settings.emits = settings.playOnEnable = false;
        // CopyParticles delivers world positions, so the display must not apply a transform of its
        // own.
        settings.space = ParticleSpace::World;
        settings.scaling = ParticleScaling::Shape;
        // The display holds the sum of its sources, which the model's own limit could cut short.
        settings.maxParticles = std::numeric_limits<int>::max();
    });
    _display->Renderer().sharedMaterials = model.Renderer().sharedMaterials;
    _display->Renderer().SetEnabled(false);
    // While paused it draws the particles that it is given, and never simulates them.
    _display->Play();
    _display->Pause();
}

void SharedBulletSmoke::Source::Restore() const {
    if (renderer) renderer->SetEnabled(enabled);
}

void SharedBulletSmoke::Add(ParticleSystem& system) {
    // A second entry would record the renderer as disabled, since the first Add switched it off,
    // and restoring it would leave the system hidden.
    if (std::ranges::find(_sources, Ref(system), &Source::system) != _sources.end()) return;
    Renderer& renderer = system.Renderer();
    _sources.push_back({system, renderer, renderer.IsEnabled()});
    renderer.SetEnabled(false);
}

void SharedBulletSmoke::Remove(ParticleSystem& system) {
    const auto source = std::ranges::find(_sources, Ref(system), &Source::system);
    if (source == _sources.end()) return;
    source->Restore();
    _sources.erase(source);
}

void SharedBulletSmoke::Update() {
    // With no sources left, one more pass still runs while last frame's particles remain, so that
    // the display is emptied and hidden.
    if (!_display || (_sources.empty() && _particles.empty())) return;
    // Sources can be destroyed without being removed; they must go before the loop below
    // dereferences them.
    std::erase_if(_sources, [](const Source& source) { return !source.system; });
    _particles.clear();
    for (const Source& source : _sources) CopyParticles(*source.system);
    _display->SetParticles(_particles);
    _display->Renderer().SetEnabled(!_particles.empty());
}

void SharedBulletSmoke::CopyParticles(const ParticleSystem& system) {
    const SceneObject* space = system.Space();
    // Each particle is taken by value, so moving and scaling it leaves the source's simulation
    // alone.
    for (Particle particle : system.Particles()) {
        if (space) particle.position = space->PointToWorld(particle.position);
        particle.startSize *= system.SizeFactor();
        _particles.push_back(particle);
    }
}

void SharedBulletSmoke::Dispose() {
    for (const Source& source : _sources) source.Restore();
    _sources.clear();
    if (_display) _display->Object().Destroy();
}
