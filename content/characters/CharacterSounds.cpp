/*
 * Synthesizes the noises of a character's body from tones and noise and attaches them to a body.
 * Small functions describe one sound at a given pitch, Variants renders three clips from such a
 * function, and All keeps the finished settings. The public functions add a controller to a body,
 * and Fill gives it an audio player, motion sounds and a death cry. The local player's steps have
 * no distance while another player's do, so settings are copied before a distance is written into
 * them.
 */
#include "content/characters/CharacterSounds.h"

#include "content/sounds/GameMixer.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"

using namespace engine;

namespace {

using namespace engine::waves;
using Content::OneShot;

/// Three of a kind, each a little different, so that a walk does not sound like a machine.
AudioPlayer::AudioMultiClipsSetting Variants(const char* name, float volume, Wave (*make)(float pitch)) {
    AudioPlayer::AudioMultiClipsSetting setting{.volume = volume, .pitchRange = 0.08f};
    // The pitch is a factor: for Step, 0.85 turns the heel's glide from 210 to 120 Hz into one
    // from 178.5 to 102 Hz.
    for (float variant : {0.85f, 1.f, 1.2f}) setting.clips.push_back(OneShot(name, 0.35f, make(variant)));
    return setting;
}

/// The heel, then the sole.
Wave Step(float pitch) {
    return Mix({Louder(Struck(Tone(210 * pitch, 120 * pitch, 0.04f), 0.018f), 0.4f),
                Louder(Struck(Noise(3200 * pitch), 0.012f), 0.4f),
                Later(Louder(Struck(Noise(5200 * pitch), 0.016f, 0.012f), 0.25f), 0.045f)});
}
Wave Landing(float pitch) {
    // Step is mixed in quietly, 0.04 s late, so a change to the footstep is heard in landings too.
    return Mix({Louder(Struck(Tone(150 * pitch, 70 * pitch, 0.08f), 0.045f), 0.5f),
                Louder(Struck(Noise(1800 * pitch), 0.03f), 0.45f), Later(Louder(Step(pitch), 0.4f), 0.04f)});
}
Wave Takeoff(float pitch) { return Louder(Struck(Noise(2600 * pitch), 0.04f, 0.04f), 0.8f); }
Wave Splash(float pitch) {
    return Mix({Louder(Struck(Noise(5200 * pitch), 0.045f, 0.02f), 0.6f),
                Later(Louder(Struck(Tone(520 * pitch, 980 * pitch, 0.07f), 0.025f), 0.2f), 0.05f),
                Later(Louder(Struck(Tone(680 * pitch, 1240 * pitch, 0.05f), 0.02f), 0.15f), 0.11f)});
}
Wave Rung(float pitch) {
    return Mix({Louder(Struck(Tone(420 * pitch), 0.03f), 0.5f), Louder(Struck(Tone(1130 * pitch), 0.025f), 0.25f),
                Louder(Struck(Noise(4000), 0.008f), 0.2f)});
}

/// A voice that falls from one pitch to another. With each of its pulses, the mouth rings at the pitches of an "ah".
Wave Cry(float from, float to, float seconds) {
    const auto ring = [](float hertz) { return Struck(Tone(hertz), 0.0025f, 0.0001f); };
    const Wave mouth = Mix({Louder(ring(680), 0.5f), Louder(ring(1150), 0.3f), Louder(ring(2600), 0.2f)});
    const Wave voice = [=](double time) {
        // The time of the fall stops at `seconds`, so the pitch then stays at `to` and does not
        // glide on below it.
        const double falling = std::min(time, double(seconds)), hertz = std::lerp(from, to, falling / seconds);
        // Counts the pulses so far: mean pitch times time during the fall, then the steady rest.
        // Cry(190, 130, 0.15f) has made (190 + 130) / 2 * 0.15 = 24 turns when the fall ends. The
        // current pitch times the time would give 19.5 and distort the glide.
        const double turns = (from + hertz) / 2 * falling + to * (time - falling);
        // The fraction of a turn divided by the pitch is the time since the last pulse, so the
        // mouth rings anew with every whole turn.
        return mouth((turns - std::floor(turns)) / hertz);
    };
    return Mix({voice, Louder(Noise(5000), 0.1f)});
}

/// All bodies share these.
struct Clips {
    AudioPlayer::AudioMultiClipsSetting step = Variants("Step", 0.35f, Step);
    AudioPlayer::AudioMultiClipsSetting landing = Variants("Landing", 0.7f, Landing);
    AudioPlayer::AudioMultiClipsSetting jump = Variants("Jump", 0.3f, Takeoff);
    AudioPlayer::AudioMultiClipsSetting rung = Variants("Rung", 0.3f, Rung);
    AudioPlayer::AudioMultiClipsSetting splash = Variants("Splash", 0.4f, Splash);
    AudioPlayer::AudioClipSetting hurt{.clip = OneShot("Hurt", 0.35f, Struck(Cry(190, 130, 0.15f), 0.05f, 0.01f)),
                                       .volume = 0.8f,
                                       .pitchRange = 0.1f};  // each pellet of a shotgun cries, all in one frame
    AudioPlayer::AudioClipSetting die{
        .clip = OneShot("Die", 1.1f, Struck(Cry(230, 90, 0.6f), 0.15f, 0.02f)), .volume = 0.6f, .pitchRange = 0.1f};
};
const Clips& All() {
    // Built at the first call and never deleted, so references stay valid until the program ends,
    // whatever the order of static destruction.
    static const auto& clips = *new Clips;
    return clips;
}

/// Audible up to that distance; without one they are 2D sounds.
CharacterMotionSoundPlayer& AddMotion(SceneObject& body, float distance) {
    // Takes the setting by value, since the shared one in Clips must not get a distance.
    const auto within = [distance](AudioPlayer::AudioMultiClipsSetting setting) {
        setting.distance = distance;
        return setting;
    };
    return body.Add<CharacterMotionSoundPlayer>([&](CharacterMotionSoundPlayer& motion) {
        using enum SurfaceType;
        motion._footsteps = {{Normal, within(All().step)}, {Water, within(All().splash)}};
        motion._landing = {{Normal, within(All().landing)}, {Water, within(All().splash)}};
        motion._jump = {{Normal, within(All().jump)}};
        motion._climbing = {{Normal, within(All().rung)}};
    });
}

/// Steps and landings are audible up to that distance.
void Fill(BodySounds& sounds, float distance) {
    SceneObject& body = sounds.Object();
    sounds._audioPlayer = Content::AddAudioPlayer(body);
    sounds._characterMotionSoundPlayer = AddMotion(body, distance);
    sounds._footstepDelay = 1.5f;
    sounds._die = All().die;
}

}  // namespace

AudioPlayer& Content::AddAudioPlayer(SceneObject& body) {
    return body.Add<AudioPlayer>([&](AudioPlayer& player) {
        player._audio = AddSource(body);
        player._audioOneShot = AddSource(body);
    });
}

OwnerSoundsController& Content::AddOwnerSounds(SceneObject& body) {
    return body.Add<OwnerSoundsController>([](OwnerSoundsController& sounds) {
        Fill(sounds, 0);
        sounds._damageTake = All().hurt;
    });
}

RemoteSoundsController& Content::AddRemoteSounds(SceneObject& body) {
    return body.Add<RemoteSoundsController>([](RemoteSoundsController& sounds) {
        Fill(sounds, 18);
        // Must follow Fill, which overwrites _die. A death carries to 40 and steps to 18; the
        // change stays in this controller's copy.
        sounds._die.distance = 40;
    });
}
