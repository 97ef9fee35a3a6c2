/*
 * Checks how the saved audio settings reach the mixer and how sources find their mixer group. The
 * fixture puts fresh player data and a small mixer behind an AudioController, and each test calls
 * Init itself, after preparing what Init should find. The static calls then change volume, switch
 * or mute, and Heard reads the result back from the mixer. A group sounds at its volume only while
 * it is enabled and nothing mutes it.
 */
#include "engine/audio/AudioSource.h"
#include "engine/storage/Preferences.h"
#include "game/audio/AssignMixerGroupSeter.h"
#include "game/audio/AudioController.h"
#include "game/audio/AudioMixerControll.h"
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using enum AudioMixerGroupType;

// The two middle cases fit 47.1936 * log10(volume): for 0.5 that is 47.1936 * -0.30103 = -14.2067.
// Zero and negative volumes end at the floor of -80, which turns back into 0, hence the max in the
// second check.
TEST(AudioMixerControll, TurnsVolumesIntoDecibels) {
    for (auto [volume, decibels] :
         {std::pair(1.0, 0.f), {0.5, -14.2067f}, {0.1, -47.1936f}, {0.0, -80.f}, {-1.0, -80.f}}) {
        EXPECT_NEAR(AudioMixerControll::VolumeToDb(volume), decibels, 1e-3f);
        EXPECT_NEAR(AudioMixerControll::DbToVolume(decibels), std::max(volume, 0.0), 1e-5f);
    }
}

class Volumes : public testing::Test {
protected:
    // The members exist before this body runs, so the controller gets its mixer and paths only
    // here, ahead of Init. The path for EnvironmentSound leads to no group on purpose, for the
    // last test.
    Volumes() {
        DataBase::SetPlayerData(std::make_unique<PlayerData>());
        mixer->Add("All", "MasterVolume").Add("All/Music", "MusicVolume");
        mixer->Add("All/Sound", "SoundVolume").Add("All/World", "EnvironmentVolume");
        controller._audioMixerReference = mixer;
        controller._groupPaths = {{Master, "All"}, {Music, "All/Music"}, {EnvironmentSound, "All/Missing"}};
    }
    static AudioData& Saved() { return DataBase::PlayerData().settings.audio; }
    float Heard(std::string_view parameter) const { return AudioMixerControll::GetSoundVolume(parameter, *mixer); }

    test::TemporaryData data;
    test::Frames frames;
    std::shared_ptr<AudioMixer> mixer = std::make_shared<AudioMixer>("Test");
    AudioController& controller = SceneObject::Create("Volumes").Add<AudioController>();
};

TEST_F(Volumes, ActAtOnceAndAreKept) {
    Saved().soundVolume = 0.25f;
    Saved().musicEnabled = false;
    controller.Init();
    EXPECT_NEAR(Heard("SoundVolume"), 0.25f, 1e-5f);
    EXPECT_EQ(Heard("MusicVolume"), 0);

    // A volume set while the music is off is kept and is heard as soon as the music is enabled.
    AudioController::SetVolume(Music, 0.5f);
    EXPECT_EQ(Heard("MusicVolume"), 0) << "it is switched off";
    AudioController::SetEnabled(Music, true);
    EXPECT_NEAR(Heard("MusicVolume"), 0.5f, 1e-5f);

    // The settings are loaded afresh, which shows that the setters store each change without a
    // separate save.
    const AudioData stored = SaveLoadData::LoadSettings().audio;
    EXPECT_TRUE(stored.musicEnabled);
    EXPECT_EQ(stored.musicVolume, 0.5f);

    test::LogRecorder log;
    EXPECT_FALSE(AudioController::GetDataEnabled(EnvironmentSound));
    EXPECT_TRUE(log.Contains("The value of EnvironmentSound is not processed"));
}

TEST_F(Volumes, SilenceOfAdsAndOfTheBackgroundNests) {
    AudioController::SetMute(Master, true);  // before start-up has initialised the audio
    controller.Init();
    EXPECT_EQ(Heard("MasterVolume"), 0);
    controller.OnFocus(false);
    // Two silences overlap here, the mute and the lost focus. Ending one leaves the other in
    // force, and the volume set meanwhile is heard only when the focus returns.
    AudioController::SetMute(Master, false);
    AudioController::SetVolume(Master, 0.8f);
    EXPECT_EQ(Heard("MasterVolume"), 0);
    controller.OnFocus(true);
    EXPECT_NEAR(Heard("MasterVolume"), 0.8f, 1e-5f);
    // Nothing is muted any more, so this end must not be counted; otherwise it would cancel the
    // mute that follows.
    AudioController::SetMute(Master, false);
    AudioController::SetMute(Master, true);
    EXPECT_EQ(Heard("MasterVolume"), 0) << "one end too many is forgotten";

    AudioController::SetEnabled(Master, false);
    AudioController::SetMute(Master, false);
    EXPECT_EQ(Heard("MasterVolume"), 0);
    AudioController::SetMute(Music, true);
    EXPECT_EQ(Heard("MusicVolume"), 0);
    AudioController::SetMute(Music, false);
    EXPECT_EQ(Heard("MusicVolume"), 1);
}

TEST_F(Volumes, SourcesGoThroughTheirGroup) {
    test::LogRecorder log;
    controller.Init();
    EXPECT_TRUE(log.Contains("The group All/Missing was not found in the mixer."));
    SceneObject& radio = SceneObject::Create("Radio");
    auto& source = radio.Add<AudioSource>();
    auto& setter = radio.Add<AssignMixerGroupSeter>([](AssignMixerGroupSeter& made) { made._type = Music; });
    EXPECT_EQ(source.output, mixer->FindGroup("All/Music"));
    // The path of this type was not found in the mixer, so the source keeps the group it had.
    setter.SetGroup(EnvironmentSound);
    EXPECT_EQ(source.output, mixer->FindGroup("All/Music"));
}

}  // namespace
