/*
 * Builds every effect sound from synthesised waves when it is first asked for, and returns a play
 * setting that points at the stored clip. The public functions hold only the recipe, length,
 * volume and reach; Once and Loop pass these to Shared, which looks the clip up by name and runs
 * the recipe just when there is none yet. Recipes are captureless lambdas that mix the small
 * helpers Crack, Thud, Tinkle and Beep with raw waves. AddLoop stands apart: it puts a finished
 * setting on an object's own audio source.
 */
#include "content/effects/EffectSounds.h"

#include "content/sounds/GameMixer.h"
#include "engine/Engine.h"
#include "engine/audio/Waves.h"

#include <map>

using namespace engine;
using namespace engine::waves;

namespace EffectSounds {

namespace {

constexpr float near = 25, middle = 50, far = 140;  ///< maximum audible distances, in metres

/// All that ask for a sound share one clip. `finish` is Until or Endless.
Sound Shared(const char* name, float seconds, float volume, float distance, Wave (*make)(),
             Wave (*finish)(Wave, float)) {
    // The map is never destroyed, so clips stay reachable until the process ends. Its keys are
    // views that do not copy the text, so a name must live as long as the map; string literals do.
    static auto& clips = *new std::map<std::string_view, AudioClipPtr>;
    // A new name inserts a null pointer, which the next line fills through this reference. The
    // name alone decides: a second recipe or length under a used name would get the first clip, so
    // names must be unique. Volume and distance are not stored, and come from each call.
    AudioClipPtr& clip = clips[name];
    if (!clip) clip = AudioClip::Create(name, seconds, finish(make(), seconds));
    clip->Load();
    return {.clip = clip, .volume = volume, .pitchRange = 0.08f, .distance = distance};
}

Sound Once(const char* name, float seconds, float volume, float distance, Wave (*make)()) {
    return Shared(name, seconds, volume, distance, make, Until);
}

Sound Loop(const char* name, float seconds, float volume, float distance, Wave (*make)()) {
    return Shared(name, seconds, volume, distance, make, Endless);
}

Wave Crack(float hertz, float halfLife, float volume) { return Louder(Struck(Noise(hertz), halfLife), volume); }

// The tone gets 2.5 times the pitch to begin with and the plain pitch to end on: Thud(180, ...)
// asks for 450 falling to 180 hertz.
Wave Thud(float hertz, float halfLife, float volume) {
    return Louder(Struck(Tone(hertz * 2.5f, hertz, halfLife), halfLife), volume);
}

/// Splinters that ring, one after the other.
Wave Tinkle(float hertz) {
    // The counter delays each splinter by 0.04 s more than the last, so the six start at 0 to 0.2
    // s. The factors jump up and down rather than climb: 2100 hertz gives 2100, 3087, 2499, 3843,
    // 2751 and 3402.
    std::vector<Wave> splinters;
    for (int i = 0; const float pitch : {1.f, 1.47f, 1.19f, 1.83f, 1.31f, 1.62f}) {
        splinters.push_back(Later(Louder(Struck(Tone(hertz * pitch), 0.035f), 0.22f), 0.04f * i++));
    }
    return Mix(std::move(splinters));
}

Wave Beep(float hertz) { return Louder(Until(Tone(hertz), 0.07f), 0.5f); }

}  // namespace

Sound BulletImpact() {
    return Once("Bullet impact", 0.15f, 0.4f, near,
                [] { return Mix({Crack(5000, 0.012f, 0.6f), Thud(180, 0.02f, 0.4f)}); });
}

Sound ArrowImpact() {
    return Once("Arrow impact", 0.35f, 0.7f, near,
                [] { return Mix({Thud(150, 0.025f, 0.6f), Louder(Struck(Buzz(70), 0.06f), 0.25f)}); });
}

Sound StoneImpact() {
    return Once("Stone impact", 0.12f, 0.7f, near,
                [] { return Mix({Crack(3000, 0.008f, 0.4f), Thud(520, 0.014f, 0.5f)}); });
}

Sound Splat() {
    return Once("Splat", 0.2f, 0.55f, near, [] { return Mix({Crack(1500, 0.03f, 0.6f), Thud(140, 0.025f, 0.35f)}); });
}

Sound Frost() {
    return Once("Frost", 0.6f, 0.8f, middle, [] { return Mix({Crack(9000, 0.08f, 0.3f), Tinkle(2100)}); });
}

Sound Clink() {
    return Once("Clink", 0.2f, 0.7f, near,
                [] { return Mix({Thud(240, 0.015f, 0.4f), Louder(Struck(Tone(1750), 0.03f), 0.35f)}); });
}

Sound Explosion() {
    return Once("Explosion", 1.8f, 1, far, [] { return Louder(Blast(0.9f, 45, 0.08f), 0.95f); });
}

Sound EnergyBlast() {
    return Once("Energy blast", 0.9f, 0.9f, far, [] {
        return Mix({Louder(Blast(0.5f, 60, 0.05f), 0.5f), Louder(Struck(Tone(700, 50, 0.3f), 0.14f), 0.4f)});
    });
}

Sound Bang() {
    return Once("Bang", 0.8f, 1, far, [] { return Louder(Blast(1, 130, 0.035f), 0.95f); });
}

Sound BottleBurst() {
    return Once("Bottle burst", 1.2f, 0.9f, middle, [] {
        return Mix({Crack(10000, 0.03f, 0.4f), Tinkle(2900), Louder(Struck(Noise(500), 0.22f, 0.12f), 0.7f)});
    });
}

Sound Hiss() {
    return Once("Hiss", 2.5f, 0.7f, middle,
                [] { return Mix({Thud(130, 0.03f, 0.5f), Louder(Struck(Noise(7000), 0.6f, 0.08f), 0.35f)}); });
}

Sound Warp() {
    return Once("Warp", 0.7f, 0.8f, middle, [] {
        return Mix({Louder(Struck(Tone(220, 1400, 0.25f), 0.12f, 0.03f), 0.35f),
                    Louder(Struck(Noise(5000), 0.09f, 0.08f), 0.3f), Tinkle(1300)});
    });
}

// The first beep is cut at 0.07 s and the second starts at 0.12 s, which leaves a gap of 0.05 s.
// The pair ends at 0.19 s, within the clip's 0.25 s.
Sound MineArmed() {
    return Once("Mine armed", 0.25f, 0.6f, near, [] { return Mix({Beep(1300), Later(Beep(1750), 0.12f)}); });
}

Sound Fire() {
    return Loop("Fire", 2, 0.2f, near, [] {
        std::vector<Wave> parts{Louder(Noise(450), 0.6f)};
        // Crackles at uneven times over steady noise. The times must stay below the clip's 2 s;
        // the last begins at 1.71 s.
        for (const float time : {0.13f, 0.41f, 0.5f, 0.92f, 1.27f, 1.36f, 1.71f}) {
            parts.push_back(Later(Crack(6000, 0.006f, 0.5f), time));
        }
        return Mix(std::move(parts));
    });
}

Sound Rocket() {
    return Loop("Rocket", 1, 0.7f, middle, [] { return Mix({Louder(Noise(1600), 0.55f), Louder(Buzz(58), 0.15f)}); });
}

// Two tones 7 hertz apart beat seven times a second. Whole numbers of hertz fit whole cycles into
// the clip of 1 s, so the tones meet themselves where it repeats.
Sound Hum() {
    return Loop("Hum", 1, 1, near,
                [] { return Mix({Louder(Tone(620), 0.12f), Louder(Tone(627), 0.12f), Louder(Noise(5000), 0.06f)}); });
}

AudioSource& AddLoop(SceneObject& object, const Sound& sound) {
    AudioSource& source = Content::AddSource(object);
    // The setting goes in first, so the loop and the blend set below hold whatever it wrote.
    // Nothing is played here: the caller starts the source or sets playOnEnable, as AddFire does.
    sound.SetInAudio(source);
    source.loop = true;
    source.spatialBlend = 1;
    return source;
}

}  // namespace EffectSounds
