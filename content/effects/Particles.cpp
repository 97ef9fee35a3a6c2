/*
 * Turns a Spray, a plain description of particles, into objects with a renderer and a particle
 * system. AddSystem copies the description into the settings; AddBurst and AddStream add when to
 * emit; AddPlume, AddDebris and AddGlow build on those two and then override some of what they
 * set, so their order of assignments matters. FlatMaterial supplies the materials, for trails too,
 * from one cache.
 */
#include "content/effects/Particles.h"

#include "engine/Engine.h"

using namespace engine;

namespace {

ParticleSystem& AddSystem(SceneObject& parent, std::string name, const Effects::Spray& spray) {
    SceneObject& object = SceneObject::Create(std::move(name), &parent);
    object.Add<ParticleRenderer>().SetSharedMaterial(
        Effects::FlatMaterial(spray.puffs ? spray.puffs : spray.picture, spray.glows));
    return object.Add<ParticleSystem>([&](ParticleSystem& system) {
        ParticleSettings& settings = system.settings;
        settings.colorOverLife = spray.colors;
        settings.startLifetime = spray.lifetime;
        settings.startSize = spray.size;
        settings.sizeOverLife = spray.growth;
        settings.swell = spray.swell;
        settings.startSpeed = spray.speed;
        // Puffs are lit from above, so they tilt by 25 degrees at most. Other pictures get any
        // angle if they spin, and stay upright if spin is 0.
        settings.startRotation = spray.puffs ? Spread{-25, 25} : Spread{0, spray.spin != 0 ? 360.f : 0};
        settings.tiles = spray.puffs ? 2 : 1;
        settings.shape = spray.cone > 0 ? EmitterShape::Cone : EmitterShape::Sphere;
        settings.radius = spray.radius;
        settings.angle = spray.cone;
        settings.gravity = spray.gravity;
        settings.drag = spray.drag;
        settings.spin = spray.spin;
        settings.stretch = spray.stretch;
        // Grows with the largest particle, up to a limit: a size of 0.2 gives 0.12, and sizes from
        // 1 upward give 0.6.
        settings.depthBias = std::min(spray.size.max * 0.6f, 0.6f);
        settings.scaling = ParticleScaling::Hierarchy;
    });
}

Vector3 Rgb(uint32_t hex) {
    const Color color = Color::Rgb(hex);
    return {color.r, color.g, color.b};
}

}  // namespace

MaterialRef Effects::FlatMaterial(const EffectPictures::Picture& picture, bool glows) {
    // The key is the picture's address, not its content, so equal images in separate objects get
    // separate materials. No picture is a valid key too, and yields a material without a texture.
    // The result is shared: a change made through one user shows in all.
    static auto& made = *new std::map<std::pair<const Image*, bool>, MaterialRef>;
    MaterialRef& material = made[{picture.get(), glows}];
    if (material) return material;
    material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->surface = glows ? Surface::Additive : Surface::Transparent;
    material->SetBaseColor(Color::White);
    if (picture) material->SetMainTexture(picture);
    return material;
}

Gradient Effects::Fading(uint32_t from, uint32_t to, float alpha, float hold) {
    // Colour blends over the whole life, while opacity waits for hold, which must stay below 1.
    // With alpha 1 and hold 0.5, a particle is half faded at 0.75 of its life.
    return Gradient({{0, Rgb(from)}, {1, Rgb(to)}}, {{hold, alpha}, {1, 0}});
}

ParticleSystem& Effects::AddBurst(SceneObject& parent, std::string name, int count, const Spray& spray) {
    ParticleSystem& burst = AddSystem(parent, std::move(name), spray);
    burst.settings.playOnEnable = false;
    burst.settings.duration = 0.01f;
    burst.settings.bursts = {{0, count}};
    // The layers of an effect lie at one distance, where sorting by distance would make them flicker.
    if (const auto below = parent.Get<ParticleRenderer>()) {
        // Applies only if the parent draws particles itself. With a parent order of 0, the child
        // at index 2 gets 3. The index is read once, here, so moving children later does not
        // update the order.
        burst.Renderer().sortingOrder = below->sortingOrder + burst.Object().SiblingIndex() + 1;
    }
    return burst;
}

ParticleSystem& Effects::AddStream(SceneObject& parent, std::string name, float rate, const Spray& spray) {
    ParticleSystem& stream = AddSystem(parent, std::move(name), spray);
    stream.settings.isLooping = true;
    stream.settings.rate = rate;
    // Particles already emitted stay where they are when the object moves on, which leaves a wake
    // behind things in flight.
    stream.settings.space = ParticleSpace::World;
    return stream;
}

ParticleSystem& Effects::AddPlume(SceneObject& place, const Vector3& position, float rate, const Spray& spray) {
    ParticleSystem& plume = AddStream(place, "Plume", rate, spray);
    // The turn of -90 degrees about x points the emitter's forward direction up.
    plume.Object().SetLocalPose(position, Euler(-90, 0, 0));
    // Replaces the world space that AddStream chose, so the plume moves with its place.
    plume.settings.space = ParticleSpace::Local;
    plume.settings.prewarm = true;
    return plume;
}

ParticleSystem& Effects::AddDebris(SceneObject& place, const Vector3& middle, const Vector3& size, const Color& color) {
    ParticleSystem& debris = AddBurst(place, "Debris", 28,
                                      {.picture = EffectPictures::Chip(),
                                       .colors = {color.WithAlpha(1), color.WithAlpha(0.5f)},
                                       .lifetime = {0.5f, 0.9f},
                                       .size = {0.14f, 0.4f},
                                       .speed = {0.5f, 3},
                                       .gravity = 1,
                                       .spin = 300});
    debris.Object().SetLocalPose(middle, Euler(-90, 0, 0));
    // Replaces the sphere that AddSystem picks when there is no cone.
    debris.settings.shape = EmitterShape::Box;
    // Height and depth swap because the object is turned to face up, so its own z axis is the
    // vertical one. A thing 2 wide, 3 high and 1 deep gives {2, 1, 3}.
    debris.settings.box = {size.x, size.z, size.y};
    return debris;
}

ParticleSystem& Effects::AddGlow(SceneObject& parent, uint32_t color, float size) {
    // At 40 a second and 0.1 s each, about four dots overlap at any time, and together they look
    // like one steady spot.
    const Spray glow{.colors = Fading(color, color, 0.7f, 0.5f), .lifetime = 0.1f, .size = {size * 0.85f, size}};
    ParticleSystem& stream = AddStream(parent, "Glow", 40, glow);
    stream.settings.space = ParticleSpace::Local;
    // One dot at once, so that the spot need not wait for the stream's first particle.
    stream.settings.bursts = {{0, 1}};
    return stream;
}

TrailRenderer& Effects::AddTrail(SceneObject& object, const Color& color, float width, float seconds) {
    return object.Add<TrailRenderer>([&](TrailRenderer& trail) {
        trail.SetSharedMaterial(FlatMaterial(EffectPictures::Streak(), false));
        trail.seconds = seconds;
        trail.startWidth = width;
        // The tail narrows to 15% of the width, 0.1 to 0.015, while the colour fades out.
        trail.endWidth = width * 0.15f;
        trail.startColor = color;
        trail.endColor = color.WithAlpha(0);
    });
}
