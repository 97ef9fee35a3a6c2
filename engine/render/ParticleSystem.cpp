/*
 * Simulates particles and turns them into quads that face the view. While a system plays, each
 * late update ages, moves and removes particles, then emits new ones for the time that passed; the
 * renderer on the same object reads the list and draws what the view sees, farthest first.
 * Positions and velocities are stored in the space chosen by the settings, so spawning, gravity
 * and drawing must all convert through the same one. Stopping ends only the emission, and
 * particles already out live on unless they are cleared.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/draw/Patterns.h"
#include "engine/frame/Time.h"
#include "engine/render/SceneGeometry.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float earthGravity = 9.81f;
constexpr float prewarmStep = 0.05f;
/// As a share of their distance. Otherwise, sparks right before the eye would look like blades.
constexpr float thickestStretched = 0.02f;

}  // namespace

// Null means that particles are stored in world values and need no conversion.
const SceneObject* ParticleSystem::Space() const {
    switch (settings.space) {
        case ParticleSpace::Local: return &Object();
        case ParticleSpace::Custom: return settings.customSpace.Get();
        default: return nullptr;
    }
}

// Only x counts, and its sign is dropped so that a mirrored object does not turn sizes negative.
float ParticleSystem::SizeFactor() const {
    switch (settings.scaling) {
        case ParticleScaling::Hierarchy: return std::abs(Object().WorldScale().x);
        case ParticleScaling::Local: return std::abs(Object().LocalScale().x);
        default: return 1;
    }
}

// Calls this system first; the check below keeps it from being called a second time by the search.
template <class Call>
void ParticleSystem::ForEach(bool withChildren, Call call) {
    call(*this);
    if (!withChildren) return;
    for (const Ref<ParticleSystem>& system : Object().GetAllInChildren<ParticleSystem>()) {
        if (system.Get() != this) call(*system);
    }
}

// A paused system resumes where it was. A stopped one starts its clock afresh but keeps the
// particles still alive.
void ParticleSystem::Play(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (system._state == State::Playing) return;
        bool wasPaused = system._state == State::Paused;
        system._state = State::Playing;
        if (wasPaused) return;
        system._time = 0;
        system._unspent = 0;
        const ParticleSettings& settings = system.settings;
        if (!settings.prewarm || !settings.isLooping) return;
        // Works only because the state is Playing by now, as Simulate emits nothing otherwise. A
        // duration of 5 takes about 100 steps.
        for (float time = 0; time < settings.duration; time += prewarmStep) system.Simulate(prewarmStep);
    });
}

void ParticleSystem::Pause(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (system._state == State::Playing) system._state = State::Paused;
    });
}

void ParticleSystem::Stop(bool clear, bool withChildren) {
    ForEach(withChildren, [&](ParticleSystem& system) {
        system._state = State::Stopped;
        if (clear) system._particles.clear();
    });
}

void ParticleSystem::Clear(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) { system._particles.clear(); });
}

// Works in any state: particles emitted into a stopped system still move and age, those in a
// paused one wait.
void ParticleSystem::Emit(int count) {
    for (int i = 0; i < count; ++i) Spawn();
}

// A paused system counts as alive even without particles, as it may go on emitting.
bool ParticleSystem::IsAlive(bool withChildren) const {
    if (!_particles.empty() || _state != State::Stopped) return true;
    if (!withChildren) return false;
    return std::ranges::any_of(Object().GetAllInChildren<ParticleSystem>(),
                               [](const Ref<ParticleSystem>& system) { return system->IsAlive(false); });
}

void ParticleSystem::SetParticles(std::span<const Particle> particles) {
    _particles.assign(particles.begin(), particles.begin() + std::min<size_t>(particles.size(), settings.maxParticles));
}

Vector2 ParticleSystem::SizeOf(const Particle& particle) const {
    const Spread& growth = settings.sizeOverLife;
    const float age = particle.age / particle.startLifetime;
    // Growth starts at half size and slows down: with a swell of 0.2, an age of 0.05 gives a root
    // of 0.5 and so a factor of 0.75. A swell of 0 never gets to the division.
    const float swollen = age < settings.swell ? Lerp(0.5f, 1, std::sqrt(age / settings.swell)) : 1;
    return Vector2(particle.startSize) * Lerp(growth.min, growth.max, age) * swollen;
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
    return particle.startColor * settings.colorOverLife.Evaluate(particle.age / particle.startLifetime);
}

ParticleRenderer& ParticleSystem::Renderer() { return Object().GetOrAdd<ParticleRenderer>(); }

void ParticleSystem::OnCreate() {
    _random = Random(Object().InstanceId());
    // Called for its side effect, which adds the renderer if the object has none.
    Renderer();
}

void ParticleSystem::OnEnable() {
    // Leaves the children alone, since each system has its own playOnEnable.
    if (settings.playOnEnable) Play(false);
}

void ParticleSystem::OnDisable() { Stop(true, false); }

void ParticleSystem::OnLateUpdate() {
    if (_state != State::Paused && (_state == State::Playing || !_particles.empty())) Simulate(Time::Delta());
}

// Moves the old particles before emitting, so that new ones are first drawn where they were born,
// at age 0.
void ParticleSystem::Simulate(float seconds) {
    // Clamped, as a long step with a strong drag would otherwise reverse the velocity: 1 - 2 * 0.6
    // is -0.2.
    float kept = std::max(1 - settings.drag * seconds, 0.f);
    Vector3 fall = Up * (-earthGravity * settings.gravity * seconds);
    // Gravity points down in the world, while velocities are stored in the space's own axes.
    if (const SceneObject* space = Space()) fall = glm::inverse(space->Rotation()) * fall;
    for (Particle& particle : _particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * kept + fall;
        particle.position += particle.velocity * seconds;
        particle.rotation += settings.spin * seconds;
    }
    // Comes before the emission, so that the dead make room under maxParticles.
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.startLifetime; });

    if (_state != State::Playing) return;
    float end = _time + seconds;
    // One step may pass the end several times. With a duration of 1, a time of 0.9 and a step of
    // 1.3, it emits for 0.9 to 1, then 0 to 1, and the call after the loop covers 0 to 0.2. A
    // duration of 0 would never leave the loop, hence the check.
    while (settings.isLooping && settings.duration > 0 && end >= settings.duration) {
        EmitWithin(_time, settings.duration);
        end -= settings.duration;
        _time = 0;
    }
    EmitWithin(_time, std::min(end, settings.duration));
    _time = end;
    if (!settings.isLooping && _time >= settings.duration) _state = State::Stopped;
}

void ParticleSystem::EmitWithin(float from, float to) {
    if (!settings.emits || to < from) return;
    for (const ParticleBurst& burst : settings.bursts) {
        // The end is excluded, so that a burst on the border of two steps fires once. One set at
        // exactly the duration does not fire.
        if (burst.time >= from && burst.time < to) Emit(burst.count);
    }
    // Carries the fraction over to the next step: a rate of 10 in steps of 0.05 adds 0.5 each
    // time, so every second step emits one particle.
    _unspent += settings.rate * (to - from);
    float whole = std::floor(_unspent);
    _unspent -= whole;
    Emit(static_cast<int>(whole));
}

void ParticleSystem::Spawn() {
    // Particles over the limit are dropped, not delayed.
    if (_particles.size() >= static_cast<size_t>(std::max(settings.maxParticles, 0))) return;

    auto draw = [&](const Spread& spread) { return _random.Range(spread.min, spread.max); };
    Vector3 direction = Forward, place{0};
    switch (settings.shape) {
        case EmitterShape::Point: direction = _random.OnSphere(); break;
        case EmitterShape::Sphere:
            direction = _random.OnSphere();
            // The cube root spreads particles evenly through the volume: half the radius holds an
            // eighth of it, and the root of 0.125 is 0.5.
            place = direction * settings.radius * std::cbrt(draw({0, 1}));
            break;
        case EmitterShape::Box:
            place = Vector3(draw({-0.5f, 0.5f}), draw({-0.5f, 0.5f}), draw({-0.5f, 0.5f})) * settings.box;
            break;
        case EmitterShape::Cone: {
            // The same random offset sets both place and tilt, so particles lean outwards more the
            // farther from the axis they start. The angle stops at 89 because the tangent has no
            // bound towards 90.
            Vector3 side(_random.InCircle(), 0);
            place = side * settings.radius;
            direction = Normalized(Forward + side * std::tan(glm::radians(std::min(settings.angle, 89.f))));
            break;
        }
    }

    Particle particle;
    particle.velocity = direction * draw(settings.startSpeed);
    particle.position = place;
    particle.startSize = Vector3(draw(settings.startSize));
    particle.rotation = draw(settings.startRotation);
    particle.tile = _random.Range(0, settings.tiles * settings.tiles);
    particle.startColor = settings.startColor;
    particle.startLifetime = draw(settings.startLifetime);

    // The values so far are in the object's own space, so only another space needs the way through
    // the world. Velocities are just rotated, which keeps startSpeed independent of the object's
    // scale.
    if (const SceneObject* space = Space(); space != &Object()) {
        particle.position = Object().PointToWorld(place);
        particle.velocity = Object().Rotation() * particle.velocity;
        if (space) {
            particle.position = space->PointToLocal(particle.position);
            particle.velocity = glm::inverse(space->Rotation()) * particle.velocity;
        }
    }
    _particles.push_back(particle);
}

void ParticleRenderer::Describe(SceneGeometry& scene) const {
    Ref<ParticleSystem> system = Object().Get<ParticleSystem>();
    if (!system || system->Particles().empty()) return;

    const SceneObject* space = system->Space();
    const ParticleSettings& settings = system->settings;
    float factor = system->SizeFactor();
    const Viewpoint& view = scene.view;

    struct Shown {
        const Particle* particle;
        Vector3 position;
        Vector2 size;
        float distance;
    };
    // Reused to save allocations. All particle renderers share it, so calls must not overlap.
    static auto& shown = *new std::vector<Shown>;
    shown.clear();
    Vector3 middle{0};
    for (const Particle& particle : system->Particles()) {
        Vector3 position = space ? space->PointToWorld(particle.position) : particle.position;
        const Vector2 size = system->SizeOf(particle) * factor;
        // Lifts the centre by a little less than half the height: over a floor at 0, a particle
        // 0.2 high stays at 0.09 or above.
        position.y = std::max(position.y, settings.floor + size.y * 0.45f);
        const float length = Length(size) + Length(particle.velocity) * settings.stretch;
        // The radius covers the stretched length, and the bias by which the quad is later moved.
        if (!scene.Sees(position, length / 2 + settings.depthBias)) continue;
        shown.push_back({&particle, position, size, glm::dot(position - view.position, view.forward)});
        middle += position;
    }
    // Also keeps the division by the count below from being one by zero.
    if (shown.empty()) return;
    std::ranges::sort(shown, std::greater(), &Shown::distance);

    bool hasPicture = SharedMaterial() && SharedMaterial()->MainTexture();
    scene.BeginQuads(*this, middle / float(shown.size()), hasPicture ? nullptr : Patterns::SoftDot());
    const float part = 1 / float(settings.tiles);
    for (auto& [particle, position, size, distance] : shown) {
        // Moving and shrinking by the same factor keeps the apparent size: a bias of 1 at distance
        // 4 gives 0.75 for both. A particle never comes nearer than half its distance.
        float scale = distance > 0 ? std::max(1 - settings.depthBias / distance, 0.5f) : 1;
        position = glm::mix(view.position, position, scale);
        const float thickest = std::max(distance, 0.f) * thickestStretched;
        // Must follow the move above, as this cut is for the size alone. At distance 1, a width of
        // 0.1 is scaled by 0.2 to 0.02, and the length shrinks along with it.
        if (settings.stretch > 0 && size.x > thickest) scale *= thickest / size.x;
        size *= scale;
        float angle = glm::radians(particle->rotation);
        Vector3 x = (view.right * std::cos(angle) + view.up * std::sin(angle)) * size.x * 0.5f;
        Vector3 y = (view.up * std::cos(angle) - view.right * std::sin(angle)) * size.y * 0.5f;
        if (const float stretch = settings.stretch; stretch > 0) {
            const Vector3 velocity = space ? space->VectorToWorld(particle->velocity) : particle->velocity;
            const Vector3 way = ProjectOnPlane(velocity, view.forward) * stretch * scale;
            // A particle flying straight along the view has no direction on the picture and keeps
            // its rotated square. For others, the direction of travel replaces the rotation: at
            // scale 1, a size of 0.1 with a way of 0.5 becomes 0.6 long.
            if (const Vector3 along = Normalized(way); along != Zero) {
                x = glm::cross(along, view.forward) * size.x * 0.5f;
                y = (along * size.y + way) * 0.5f;
            }
        }
        uint32_t color = system->ColorOf(*particle).Packed();
        // Tiles are counted along rows from the top: with 4 per side, tile 6 is in column 2 of row
        // 1, so low is (0.5, 0.25).
        const Vector2 low = Vector2(particle->tile % settings.tiles, particle->tile / settings.tiles) * part,
                      high = low + part;
        scene.AddQuad({{position - x - y, {low.x, high.y}, color},
                       {position - x + y, low, color},
                       {position + x + y, {high.x, low.y}, color},
                       {position + x - y, high, color}});
    }
}

}  // namespace engine
