/*
 * Synthesises natural sounds and places them in a scene. Wind, RunningWater and Birds build clips
 * from waves, and callers hand these to Add or AddLoop. Add makes one object with a constant bed
 * and occasional calls from scattered points, while AddLoop makes a single source that sounds from
 * one position. Their sources use separate mixer groups below the environment's.
 */
#include "content/sounds/Ambience.h"

#include "content/sounds/GameMixer.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"
#include "game/world/audio/AudioEnvironment.h"
#include "game/world/audio/Sound3D.h"

using namespace engine;
using namespace engine::waves;

namespace Content::Ambience {

namespace {

/// Modulates the amplitude of one wave with another.
Wave Swelling(Wave wave, Wave strength) {
    // A strength between -1 and 1 gives a factor between 0.2 and 1, so the wave never quite falls
    // silent. Both waves are captured by value because the result outlives this call.
    return [=](double time) { return wave(time) * (0.6f + 0.4f * strength(time)); };
}

/// Two or three short whistles.
AudioClipPtr Bird(std::initializer_list<float> pitches) {
    std::vector<Wave> calls;
    for (float pitch : pitches) {
        const Wave call = Struck(Tone(pitch, pitch * 1.25f, 0.07f), 0.025f, 0.02f);
        // The count of earlier whistles sets the start: 0, 0.13 and 0.26 seconds. All of them fit
        // into the clip's 0.7 seconds.
        calls.push_back(Later(Louder(call, 0.6f), 0.13f * float(calls.size())));
    }
    return Content::OneShot("Bird", 0.7, Mix(std::move(calls)));
}

SceneObject& AddPoint(SceneObject& parent, const char* name, const Vector3& position) {
    SceneObject& point = SceneObject::Create(name, &parent);
    // The position is relative to the parent, so the point moves along with it.
    point.SetLocalPosition(position);
    return point;
}

}  // namespace

void Add(SceneObject& place, AudioClipPtr bed, float volume, const std::vector<Call>& calls) {
    SceneObject& object = SceneObject::Create("Ambience", &place);
    object.Add<AudioEnvironment>([&](AudioEnvironment& environment) {
        environment._mixerGroup = MixerGroup(AudioMixerGroupType::EnvironmentAmbient);
        environment._ambient = {.clip = bed, .volume = volume};
        for (const Call& call : calls) {
            // This reference holds only until the next emplace_back, so each entry is filled
            // completely within its own round.
            auto& sound = environment._soundsEnvironmentSettings.emplace_back();
            sound.timeRange = call.pause;
            sound.settings = {.clips = call.clips, .volume = call.volume, .pitchRange = 0.1f, .distance = 55};
            for (const Vector3& point : call.points) sound.points.push_back(AddPoint(object, "Point", point));
        }
    });
}

void AddLoop(SceneObject& place, const Vector3& position, AudioClipPtr clip, float volume, float distance) {
    SceneObject& object = AddPoint(place, "Sound", position);
    AudioSource& source = AddSource(object, AudioMixerGroupType::EnvironmentSound);
    AudioPlayer::AudioClipSetting{.clip = clip, .volume = volume, .distance = distance}.SetInAudio(source);
    source.spatialBlend = 1;
    // The source starts by itself when it is enabled, so callers needn't play it.
    source.loop = source.playOnEnable = true;
    object.Add<Sound3D>();
}

AudioClipPtr Wind(float hertz, float gusts) {
    constexpr float length = 12;
    // Endless and the clip must get the same length, so that the loop joins up where the clip
    // ends.
    return AudioClip::Create("Breeze", length, Endless(Louder(Swelling(Noise(hertz), Noise(gusts)), 0.5f), length));
}

AudioClipPtr RunningWater() {
    constexpr float length = 5;
    // The strength varies far faster than in a breeze, 25 against the 0.8 that the lobby passes to
    // Wind, so it is heard as rippling and not as gusts.
    return AudioClip::Create("Fountain", length, Endless(Louder(Swelling(Noise(7000), Noise(25)), 0.6f), length));
}

Clips Birds() { return {Bird({3100, 3500}), Bird({2700, 2700, 3300}), Bird({3900, 3300, 3900})}; }

}  // namespace Content::Ambience
