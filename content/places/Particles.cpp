/*
 * Builds two particle effects through AddEffect, which gives each a transparent, unlit material of
 * its own and turns the object so that particles fly upwards. AddStream runs without end, while
 * AddDebris waits until it is played.
 */
#include "content/places/Particles.h"

#include "engine/draw/Patterns.h"

using namespace engine;

static ParticleSystem& AddEffect(SceneObject& object, const ParticleSettings& settings,
                                 std::shared_ptr<const Image> picture) {
    object.SetLocalRotation(Euler(-90, 0, 0));
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->surface = Surface::Transparent;
    if (picture) material->SetMainTexture(picture);
    auto& system = object.Add<ParticleSystem>([&](ParticleSystem& system) { system.settings = settings; });
    system.Renderer().sharedMaterials = {material};
    return system;
}

ParticleSettings& Content::AddStream(SceneObject& place, const Vector3& position, const Color& color, float rate) {
    ParticleSettings stream;
    stream.isLooping = stream.prewarm = true;
    stream.startColor = color;
    stream.rate = rate;
    // These are the system's own settings and not the local ones, so the caller's later changes
    // reach it.
    return AddEffect(AddGroup(place, "Stream", position), stream, Patterns::SoftDot()).settings;
}

ParticleSystem& Content::AddDebris(SceneObject& place, const Vector3& middle, const Vector3& size, const Color& color) {
    ParticleSettings pieces;
    pieces.duration = 0.1f;
    pieces.playOnEnable = false;
    pieces.bursts = {{.count = 28}};
    pieces.shape = EmitterShape::Box;
    // AddEffect's turn swaps the object's y and z, so height and depth trade places here: a box 2
    // wide, 3 high and 0.5 deep becomes {2, 0.5, 3}.
    pieces.box = {size.x, size.z, size.y};
    pieces.startColor = color.WithAlpha(1);
    pieces.startLifetime = {0.5f, 0.9f};
    pieces.startSpeed = {0.5f, 3};
    pieces.startSize = {0.08f, 0.26f};
    pieces.startRotation = {0, 90};
    pieces.spin = 300;
    pieces.gravity = 1;
    return AddEffect(AddGroup(place, "Debris", middle), pieces, nullptr);
}
