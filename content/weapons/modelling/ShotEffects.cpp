/*
 * Builds the particle systems of a gun's muzzle flash and its thrown-out casings, and a standing
 * flame. ShotEffects gives sizes in centimetres, which are divided by 100 here for the particle
 * settings, and a size of 0 yields a null Ref that the caller has to expect. Each function has an
 * Effects helper make a system on the given object, then adjusts its settings or pose through the
 * returned reference.
 */
#include "content/weapons/modelling/ShotEffects.h"

#include "content/effects/Particles.h"

using namespace engine;

namespace Modelling {

Ref<ParticleSystem> AddFlash(SceneObject& muzzle, const ShotEffects& effects) {
    if (effects.flash == 0) return nullptr;
    const float size = effects.flash / 100;
    // Size and speed scale with the flash: for a flash of 20, `size` is 0.2, so the outer tongues
    // measure up to 0.2 and the core, with a share of 0.6, up to 0.12.
    const auto tongues = [&](const Color& color, float share) {
        return Effects::Spray{.picture = EffectPictures::Star(),
                              .colors = {color, color},
                              .lifetime = 0.045f,
                              .size = {size * share * 0.7f, size * share},
                              .speed = {0, size * share * 25},
                              .cone = 4,
                              .spin = 1};
    };
    ParticleSystem& flash = Effects::AddBurst(muzzle, "Flash", 2, tongues(Color::Rgb(effects.flashColor), 1));
    flash.Object().SetLocalPosition(Forward * size * 0.15f);
    // A child of the flash, so it shares the forward shift set above.
    Effects::AddBurst(flash.Object(), "Core", 1, tongues(Color::White, 0.6f));
    return flash;
}

Ref<ParticleSystem> AddCasings(SceneObject& port, SceneObject& root, const ShotEffects& effects) {
    if (effects.casing == 0) return nullptr;
    const Color color = Color::Rgb(effects.casingColor);
    port.SetLocalRotation(Euler(-38, 80, 0));
    ParticleSystem& casings = Effects::AddBurst(port, "Casings", 1,
                                                {.picture = EffectPictures::Casing(),
                                                 .colors = {color, color},
                                                 .lifetime = 0.5f,
                                                 .size = effects.casing / 100,
                                                 .speed = {1.5f, 2},
                                                 .cone = 12,
                                                 .gravity = 0.7f,
                                                 .spin = 900});
    casings.settings.bursts[0].time = effects.casingDelay;
    // Extended by the same delay, so that the later burst still falls within the system's
    // duration.
    casings.settings.duration += effects.casingDelay;
    casings.settings.space = ParticleSpace::Custom;
    casings.settings.customSpace = root;
    return casings;
}

void AddFlame(SceneObject& parent, const Vector3& centimetres) {
    ParticleSystem& flame = Effects::AddStream(parent, "Flame", 40,
                                               {.picture = EffectPictures::Flame(),
                                                .colors = Effects::Fading(0xFFD75A, 0xF0481C, 0.9f, 0.4f),
                                                .lifetime = {0.2f, 0.35f},
                                                .size = {0.05f, 0.08f},
                                                .growth = {1, 0.4f},
                                                .speed = {0.15f, 0.3f},
                                                .radius = 0.01f,
                                                .cone = 10});
    // Local space keeps the flames with the parent when it moves. The turn of -90 about x stands
    // upright what lay along z.
    flame.settings.space = ParticleSpace::Local;
    flame.Object().SetLocalPose(Metres(centimetres), Euler(-90, 0, 0));
}

}  // namespace Modelling
