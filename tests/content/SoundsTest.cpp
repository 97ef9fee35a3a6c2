#include "content/characters/CharacterSounds.h"
#include "content/sounds/MenuSounds.h"
#include "content/weapons/WeaponSounds.h"
#include "engine/text/EnumNames.h"
#include "tests/support/Frames.h"

#include <span>

namespace {

using namespace engine;

class Sounds : public testing::Test {
protected:
    Sounds() {
        SceneObject& object = SceneObject::Create("Object");
        for (const auto& sound : Content::AddMenuSounds(object)._soundSettongs) Add(sound.clip, sound.volume);
        const auto& body = Content::AddOwnerSounds(object);
        for (const auto& sound : {body._damageTake, body._die}) Add(sound.clip, sound.volume);
        const auto& motion = *body._characterMotionSoundPlayer;
        for (const auto* surfaces : {&motion._footsteps, &motion._jump, &motion._landing, &motion._climbing}) {
            for (const auto& surface : *surfaces) {
                for (const auto& clip : surface.clips.clips) Add(clip, surface.clips.volume);
            }
        }
        for (const auto& key : MembersOf<WeaponKey>()) {
            for (const auto& sound : WeaponSounds::Of(WeaponKey(key.value))) {
                const bool goesOn = sound.key == "Idle" || sound.key == "Start" || sound.key == "Active" ||
                                    sound.key == "WarmingUpStart" || sound.key == "WarmingUpLoop";
                Add(sound.clip, sound.volume, goesOn);
            }
        }
    }

    struct Heard {
        AudioClipPtr clip;
        float volume;
        bool goesOn;  ///< repeats, or another one follows at once
    };
    void Add(AudioClipPtr clip, float volume, bool goesOn = false) {
        sounds.push_back({std::move(clip), volume, goesOn});
    }

    test::Frames frames;
    std::vector<Heard> sounds;
};

float Peak(std::span<const float> samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

TEST_F(Sounds, CanBeHeardAndNeitherClipNorCrack) {
    for (const auto& [clip, volume, goesOn] : sounds) {
        SCOPED_TRACE(clip->name);
        const std::vector<float>& samples = clip->Samples();
        const float peak = Peak(samples);
        EXPECT_GT(peak * volume, 0.1f);
        EXPECT_LT(peak, 1);
        if (!goesOn) EXPECT_LT(Peak(std::span(samples).last(AudioClip::SampleRate / 1000)), 0.05f * peak);
    }
}

}  // namespace
