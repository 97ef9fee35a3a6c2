/*
 * Checks the game's sounds by their samples, without playing them. One test collects clips with
 * their volumes from the menu, the character, the weapon designs and the lobby, then looks at the
 * peak, the start and the end of each. The other filters the shots of the catalogue's weapons and
 * compares their loudness over the time between two attacks.
 */
#include "content/characters/CharacterSounds.h"
#include "content/sounds/LobbySounds.h"
#include "content/sounds/MenuSounds.h"
#include "content/weapons/WeaponCatalogue.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "engine/text/EnumNames.h"
#include "game/world/audio/AudioEnvironment.h"
#include "tests/game/support/NewPlayer.h"
#include "tests/support/Frames.h"

#include <span>

namespace {

using namespace engine;

struct Heard {
    AudioClipPtr clip;
    float volume;
    bool goesOn = false;  ///< loops, or another clip follows at once
};

std::vector<Heard> AllSounds() {
    std::vector<Heard> sounds;
    const auto add = [&](const AudioPlayer::AudioMultiClipsSetting& setting) {
        for (const auto& clip : setting.clips) sounds.push_back({clip, setting.volume});
    };
    SceneObject& object = SceneObject::Create("Object");
    for (const auto& sound : Content::AddMenuSounds(object)._soundSettongs)
        sounds.push_back({sound.clip, sound.volume});
    const auto& body = Content::AddOwnerSounds(object);
    for (const auto& sound : {body._damageTake, body._die}) sounds.push_back({sound.clip, sound.volume});
    const auto& motion = *body._characterMotionSoundPlayer;
    for (const auto* surfaces : {&motion._footsteps, &motion._jump, &motion._landing, &motion._climbing}) {
        for (const auto& surface : *surfaces) add(surface.clips);
    }
    for (auto* family : WeaponFamilies::all) {
        for (const WeaponDesign& weapon : family()) {
            for (const auto& sound : weapon.looks().sounds) {
                // These keys mark sounds that are cut off or carried on by another, so their last
                // samples may be loud.
                const bool goesOn = sound.key == "Idle" || sound.key == "Start" || sound.key == "Active" ||
                                    sound.key == "WarmingUpStart" || sound.key == "WarmingUpLoop";
                sounds.push_back({sound.clip, sound.volume, goesOn});
            }
        }
    }
    Content::AddLobbySounds();
    // The search covers what is in the scenes by now, so it has to come after the lobby's sounds
    // were added.
    for (const auto& place : Scenes::FindAll<AudioEnvironment>()) {
        for (const auto& sound : place->_soundsEnvironmentSettings) add(sound.settings);
    }
    for (const auto& source : Scenes::FindAll<AudioSource>()) {
        // The volume is entered as 1 and not read from the source, so the limits apply to the bare
        // clip.
        if (source->clip) sounds.push_back({source->clip, 1, source->loop});
    }
    return sounds;
}

float Peak(std::span<const float> samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

TEST(Sounds, CanBeHeardAndNeitherClipNorCrack) {
    test::Frames frames;
    StartAsNewPlayer();
    for (const auto& [clip, volume, goesOn] : AllSounds()) {
        SCOPED_TRACE(clip->name);
        const std::vector<float>& samples = clip->Samples();
        const float peak = Peak(samples);
        EXPECT_GT(peak * volume, 0.08f);
        EXPECT_LT(peak, 1);
        // A clip that starts far from zero jumps out of silence and clicks. With a peak of 0.6 the
        // first sample must stay below 0.03.
        EXPECT_LT(std::abs(samples.front()), 0.05f * peak);
        // The last millisecond has to fade out in the same way; the clip must be at least that
        // long.
        if (!goesOn) EXPECT_LT(Peak(std::span(samples).last(AudioClip::SampleRate / 1000)), 0.05f * peak);
    }
}

/// In decibels, without what lies below 450 Hz, since phones and laptops hardly play that.
float Loudness(const std::vector<float>& samples, float seconds) {
    // Two low-pass filters in a row, each taken off the sample before the next sees it. A first
    // sample of 1 becomes 0.936, then 0.876. The factor depends on the sample rate: at 44100 a
    // second, 0.064 * 44100 / 2π is about 449 Hz.
    float sum = 0, low[2] = {};
    for (float sample : samples) {
        for (float& each : low) sample -= each += 0.064f * (sample - each);
        sum += sample * sample;
    }
    // The energy of the whole clip is spread over the given seconds, however long the clip is. An
    // energy of 0.0028 over 0.4 s gives about -21.5.
    return 10 * std::log10(sum / AudioClip::SampleRate / seconds);
}

TEST(Sounds, AllGunsAreEquallyLoudOnAPhone) {
    Content::Register();
    for (const auto& item : WeaponCatalogue::Items()) {
        const WeaponData& weapon = *item->weaponData;
        const auto shot = std::ranges::find(weapon.audioSetting, "Attack", &WeaponAudioSetting::key);
        if (shot == weapon.audioSetting.end() || shot->distance < WeaponSounds::far) continue;
        // A quick gun has its shots heard together, so each must be softer: the same clip counts 6
        // dB louder at 0.1 s between attacks than at 0.4 s.
        const float together = std::min(weapon.settings.timeBetweenAttack, 0.4f);  // an ear sums up that long
        EXPECT_NEAR(Loudness(shot->clip->Samples(), together), -21.5f, 3) << EnumName(item->key);
    }
}

}  // namespace
