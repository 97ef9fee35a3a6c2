/*
 * Builds effects that play once out of several bursts, each a layer with its own picture, colours
 * and motion. A public function first makes its main layer on the parent and hangs the other
 * layers on that layer's object, so the main one has to come first, and a scale set on its object
 * applies to all of them. The small helpers at the top add the layers that several effects share.
 */
#include "content/effects/Bursts.h"

#include "engine/Engine.h"

using namespace engine;
using namespace EffectPictures;

// clang-format off

namespace Effects {

static void AddGlare(SceneObject& effect, uint32_t color, float size, float seconds) {
    ParticleSystem& glare = AddBurst(effect, "Glare", 1, {.picture = Star(), .colors = Fading(0xFFFFFF, color, 1, 0.5f),
        .lifetime = seconds, .size = size, .growth = {0.7f, 1}, .spin = 40});
    glare.Renderer().sortingOrder = -1;  // behind the smoke
}

static void AddShockRing(SceneObject& effect, uint32_t color, float size, float alpha, float hold = 0.2f) {
    AddBurst(effect, "Ring", 1, {.picture = Ring(), .colors = Fading(0xFFFFFF, color, alpha, hold),
        .lifetime = 0.25f, .size = size, .growth = {0.15f, 1}});
}

/// Is seen until it arrives at this radius, shortly before it is fully grown.
static void AddBlastRing(SceneObject& effect, uint32_t color, float radius, float alpha) {
    // The size is the picture's whole width, so 2.4 makes it reach 1.2 radii to each side. Ring()
    // paints its band at roughly 0.9 of that, and 1.2 * 0.9 = 1.08 lets the band pass the radius
    // just before the growth ends, when the hold of 0.9 runs out.
    AddShockRing(effect, color, 2.4f * radius, alpha, 0.9f);
}

// Only the fastest sparks get the given speed: for 7 they start at anything from 2.8 to 7, which
// spreads them out into a cloud instead of a shell.
static void AddSparks(SceneObject& effect, int count, uint32_t color, float speed) {
    AddBurst(effect, "Sparks", count, {.picture = Drop(), .colors = Fading(0xFFFFE8, color, 1, 0.6f),
        .lifetime = {0.25f, 0.6f}, .size = {0.012f, 0.025f}, .speed = {speed * 0.4f, speed}, .radius = 0.1f,
        .gravity = 0.3f, .drag = 2.5f, .stretch = 0.05f});
}

static void AddFireball(SceneObject& effect, int count, Spread lifetime) {
    // Cools from pale yellow over orange to a dark red, and stays opaque for 85 percent of the
    // life. Until then the balls dwindle by shrinking, from 1.2 to 0.15 of their size over the
    // whole life.
    const Gradient heat({{0, {1, 1, 0.75f}}, {0.25f, {1, 0.85f, 0.2f}}, {0.6f, {1, 0.5f, 0.1f}}, {1, {0.45f, 0.16f, 0.1f}}},
                        {{0.85f, 1}, {1, 0}});
    AddBurst(effect, "Fire", count, {.puffs = Blazes(), .colors = heat, .lifetime = lifetime, .size = {0.5f, 0.8f},
        .growth = {1.2f, 0.15f}, .swell = 0.2f, .speed = {2, 4.5f}, .radius = 0.2f, .gravity = -0.15f, .drag = 7, .spin = 30});
}

/// From dark to light grey. It shows once the fire thins out.
static Gradient Smoke(float from, float to) {
    return Gradient({{0, Vector3(from)}, {1, Vector3(to)}}, {{0, 0}, {0.2f, 1}, {0.75f, 1}, {1, 0}});
}

ParticleSystem& AddExplosion(SceneObject& parent, float radius, float blastRadius) {
    ParticleSystem& smoke = AddBurst(parent, "Explosion", 7, {.puffs = Puffs(), .colors = Smoke(0.2f, 0.45f),
        .lifetime = {0.7f, 1.1f}, .size = {0.45f, 0.7f}, .growth = {1.3f, 0.15f}, .swell = 0.3f, .speed = {1.5f, 3}, .radius = 0.2f,
        .gravity = -0.4f, .drag = 5, .spin = 20});
    SceneObject& effect = smoke.Object();
    // The sizes in here are for a radius of one metre and are scaled up, so the ring's radius has
    // to be divided by the scale again: with radius 2 and blastRadius 5 it is made for 2.5 and
    // ends at 5 metres. A radius of 0 would divide by zero.
    effect.SetLocalScale(Vector3(radius));
    AddBlastRing(effect, 0xFFD9A0, blastRadius / radius, 0.5f);
    AddFireball(effect, 12, {0.3f, 0.6f});
    AddSparks(effect, 30, 0xFF8A1F, 7);
    AddGlare(effect, 0xFFB040, 3.2f, 0.12f);
    return smoke;
}

ParticleSystem& AddEnergyBlast(SceneObject& parent, uint32_t color, float radius) {
    const Color cold = Color::Rgb(color), hot = Lerp(cold, Color::White, 0.5f);
    const Gradient heat({{0, {hot.r, hot.g, hot.b}}, {0.35f, {cold.r, cold.g, cold.b}}}, {{0.75f, 1}, {1, 0}});
    ParticleSystem& plasma = AddBurst(parent, "Energy blast", 6, {.picture = Star(), .colors = heat,
        .lifetime = {0.2f, 0.6f}, .size = {0.45f, 0.7f}, .growth = {1.2f, 0.1f}, .speed = {1.5f, 3}, .radius = 0.1f,
        .drag = 7, .spin = 60});
    SceneObject& effect = plasma.Object();
    effect.SetLocalScale(Vector3(radius));
    // 1 stands for the whole radius, as the scale above already applies.
    AddBlastRing(effect, color, 1, 0.9f);
    AddSparks(effect, 22, color, 5);
    AddGlare(effect, color, 1.6f, 0.2f);
    AddBurst(effect, "Heart", 3, {.picture = Star(), .colors = Fading(0xFFFFFF, 0xFFFFFF, 1, 0.7f),
        .lifetime = {0.15f, 0.35f}, .size = {0.25f, 0.35f}, .growth = {1.2f, 0.1f}, .speed = {1, 2}, .radius = 0.1f,
        .drag = 7, .spin = 60});
    return plasma;
}

ParticleSystem& AddFlash(SceneObject& parent) {
    ParticleSystem& smoke = AddBurst(parent, "Flash", 4, {.puffs = Puffs(), .colors = Smoke(1, 0.85f),
        .lifetime = {0.6f, 0.9f}, .size = {0.4f, 0.6f}, .growth = {1.3f, 0.2f}, .swell = 0.3f, .speed = {3, 6}, .gravity = -0.3f,
        .drag = 4, .spin = 20});
    SceneObject& effect = smoke.Object();
    // The effect sets no scale of its own, so the ring's width of 7 and the halo's of 10 are meant
    // as they stand.
    AddShockRing(effect, 0xFFFFFF, 7, 0.8f);
    AddSparks(effect, 30, 0xFFFFFF, 12);
    AddGlare(effect, 0xE0EEFF, 4.5f, 0.12f);
    AddBurst(effect, "Halo", 1, {.picture = Star(), .glows = true, .colors = Fading(0xE0EEFF, 0xA0C8FF, 0.35f, 0.3f),
        .lifetime = 0.3f, .size = 10, .growth = {0.7f, 1}, .spin = 40});
    return smoke;
}

ParticleSystem& AddFrostBurst(SceneObject& parent) {
    ParticleSystem& mist = AddBurst(parent, "Frost", 4, {.puffs = Puffs(), .colors = Fading(0xD0F4FF, 0x6FC8FF, 1, 0.7f),
        .lifetime = {0.35f, 0.7f}, .size = {0.3f, 0.45f}, .growth = {1.3f, 0.2f}, .swell = 0.3f, .speed = {2, 4}, .gravity = 0.1f, .drag = 5,
        .spin = 30});
    SceneObject& effect = mist.Object();
    AddShockRing(effect, 0x6FD0FF, 2.2f, 0.8f);
    AddBurst(effect, "Ice", 18, {.picture = Chip(), .colors = Fading(0xD8F6FF, 0x3FB4F5, 1, 0.7f), .lifetime = {0.4f, 0.7f},
        .size = {0.12f, 0.3f}, .speed = {2, 5}, .gravity = 0.8f, .drag = 1.5f, .spin = 300});
    AddGlare(effect, 0x8FDCFF, 2, 0.2f);
    return mist;
}

ParticleSystem& AddBottleBurst(SceneObject& parent) {
    ParticleSystem& smoke = AddBurst(parent, "Bottle burst", 3, {.puffs = Puffs(), .colors = Smoke(0.2f, 0.45f), .lifetime = {0.6f, 0.9f},
        .size = {0.3f, 0.5f}, .growth = {1.3f, 0.2f}, .swell = 0.3f, .speed = {1, 2}, .gravity = -0.5f, .drag = 3, .spin = 20});
    SceneObject& effect = smoke.Object();
    AddFireball(effect, 8, {0.2f, 0.45f});
    // Glass has full gravity and no drag set, so it drops out of the smoke, whose negative gravity
    // lifts it.
    AddBurst(effect, "Glass", 14, {.picture = Chip(), .colors = Fading(0x9FE0A8, 0x3F8F55, 0.9f, 0.7f), .lifetime = {0.4f, 0.7f},
        .size = {0.06f, 0.14f}, .speed = {3, 6}, .gravity = 1, .spin = 500});
    return smoke;
}

ParticleSystem& AddPaintSplash(SceneObject& parent) {
    ParticleSystem& mist = AddBurst(parent, "Splash", 2, {.puffs = Puffs(), .colors = Fading(0xFFFFFF, 0xFFFFFF, 1, 0.5f),
        .lifetime = {0.2f, 0.45f}, .size = 0.24f, .growth = {1, 0.4f}, .swell = 0.3f, .speed = 0.3f, .spin = 30});
    // The half turn points the cone of drops backwards. It is set on the drops' object alone, so
    // the rotation of the returned layer is left to the caller.
    AddBurst(mist.Object(), "Drops", 10, {.picture = Drop(), .colors = Fading(0xFFFFFF, 0xFFFFFF, 1, 0.7f),
        .lifetime = {0.25f, 0.45f}, .size = {0.025f, 0.06f}, .speed = {1.5f, 3.5f}, .cone = 65, .gravity = 1, .stretch = 0.015f})
        .Object().SetLocalRotation(Euler(0, 180, 0));
    return mist;
}

}  // namespace Effects
