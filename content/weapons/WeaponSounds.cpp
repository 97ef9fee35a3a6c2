/*
 * Synthesises a weapon's sounds from noise and tones. Of takes the wave, length and range of the
 * attack from AttackOf, adds a scope sound, and gives the minigun and the chainsaw the extra ones
 * of their motors. Sound turns each wave into a clip with its settings.
 */
#include "content/weapons/WeaponSounds.h"

#include "engine/audio/Waves.h"

using namespace engine;
using namespace engine::waves;

namespace {

constexpr float far = 120, near = 35;  ///< where a sound can no longer be heard, in metres

/// A crack, then a boom: the lower, the larger the weapon.
Wave Shot(float hertz, float tail) {
    // With 95 Hz and a tail of 0.09, the crack is Noise(3800) with a tail of 0.036, and the boom
    // falls from 190 to 95 Hz.
    return Mix({Louder(Struck(Noise(hertz * 40), tail * 0.4f), 0.5f),
                Louder(Struck(Tone(hertz * 2, hertz, 0.05f), tail), 0.5f)});
}

/// The hollow thump of a tube.
Wave Launch(float hertz) {
    return Mix({Louder(Struck(Noise(hertz * 12), 0.08f, 0.01f), 0.35f),
                Louder(Struck(Tone(hertz, hertz * 0.6f, 0.15f), 0.1f), 0.6f)});
}

Wave Zap(float from, float to) { return Louder(Struck(Tone(from, to, 0.2f), 0.07f), 0.6f); }
Wave Swish(float hertz) { return Louder(Struck(Noise(hertz), 0.05f, 0.06f), 0.9f); }
// Isn't Struck like the others and so doesn't die away, which lets it run on for a whole clip.
Wave Motor(float hertz) { return Louder(Mix({Louder(Buzz(hertz), 0.6f), Louder(Noise(hertz * 20), 0.25f)}), 0.5f); }

struct AttackSound {
    Wave wave;
    double seconds;
    float distance;
};

AttackSound AttackOf(WeaponKey weapon) {
    // The clip of each Shot lasts at least five times its tail, such as 0.8 s for 0.16. A longer
    // tail needs a longer clip, or its end is cut off.
    switch (weapon) {
        case WeaponKey::SCAR: return {Shot(95, 0.09f), 0.5, far};
        case WeaponKey::M16: return {Shot(110, 0.08f), 0.5, far};
        case WeaponKey::AWP: return {Shot(55, 0.22f), 1.2, 2 * far};
        case WeaponKey::Minigun: return {Shot(120, 0.05f), 0.3, far};
        case WeaponKey::Remington870: return {Shot(65, 0.16f), 0.8, far};
        case WeaponKey::SawedOff: return {Shot(60, 0.18f), 0.9, far};
        case WeaponKey::P226: return {Shot(140, 0.06f), 0.4, far};
        case WeaponKey::Revolver: return {Shot(85, 0.13f), 0.7, far};
        case WeaponKey::Uzi: return {Shot(150, 0.045f), 0.3, far};
        case WeaponKey::RPG: return {Launch(60), 0.9, far};
        case WeaponKey::GrenadeLauncher: return {Launch(110), 0.5, far};
        case WeaponKey::PaintballGun: return {Launch(260), 0.25, near};
        case WeaponKey::Bow: return {Zap(320, 140), 0.3, near};
        case WeaponKey::Slingshot: return {Zap(420, 220), 0.25, near};
        case WeaponKey::ExoGun: return {Zap(900, 120), 0.5, far};
        case WeaponKey::EnergyRifle: return {Zap(1600, 500), 0.4, far};
        case WeaponKey::FreezeRay: return {Zap(1100, 1900), 0.4, near};
        case WeaponKey::PortalGun: return {Zap(240, 720), 0.4, near};
        case WeaponKey::Scythe: return {Swish(2500), 0.35, near};
        // Whatever isn't listed, the chainsaw included, attacks with this short swish.
        default: return {Swish(4500), 0.3, near};
    }
}

WeaponAudioSetting Sound(std::string key, double seconds, Wave wave, float distance) {
    // Has to come before the return, which moves key away.
    auto clip = AudioClip::Create("Weapon " + key, seconds, std::move(wave));
    return {.key = std::move(key), .clip = std::move(clip), .distance = distance, .volume = 1, .pitchRange = 0.04f};
}

}  // namespace

std::vector<WeaponAudioSetting> WeaponSounds::Of(WeaponKey weapon) {
    AttackSound attack = AttackOf(weapon);
    std::vector<WeaponAudioSetting> sounds{
        Sound("Attack", attack.seconds, Until(attack.wave, float(attack.seconds)), attack.distance),
        Sound("Scope", 0.12, Louder(Struck(Noise(6000), 0.02f), 0.3f), near),
    };
    auto add = [&](const char* key, double seconds, Wave wave) {
        sounds.push_back(Sound(key, seconds, std::move(wave), near));
    };
    if (weapon == WeaponKey::Minigun) {
        // Climbs from 60 to 240 Hz. The loop holds 240 and the stop falls back to 60, so the
        // pitches meet where one sound follows another.
        add("WarmingUpStart", 0.9, Louder(Tone(60, 240, 0.9f), 0.3f));
        // At 240 and 60 Hz both parts make whole cycles in the clip's 1 second, so its end meets
        // its start when it repeats.
        add("WarmingUpLoop", 1, Louder(Mix({Louder(Tone(240), 0.6f), Louder(Buzz(60), 0.3f)}), 0.4f));
        add("WarmingUpStop", 0.9, Until(Louder(Tone(240, 60, 0.9f), 0.3f), 0.9f));
    }
    if (weapon == WeaponKey::Chainsaw) {
        add("Idle", 1, Louder(Motor(45), 0.5f));
        add("Start", 0.45, Motor(70));
        add("Active", 1, Motor(110));
        add("End", 0.4, Until(Louder(Motor(60), 0.7f), 0.4f));
    }
    return sounds;
}
