/*
 * Checks playback positions, distance fading, mixer gains, the choice of listener and clip
 * samples, first without a device and then with one. The fixture holds stepped frames, a clip of
 * one second and a source that plays it; frames.Run moves the clock by a given count and length of
 * frames, so positions can be stated exactly. Later tests choose an output through environment
 * variables, which have to be set before Audio::OpenDevice. The recording tests play into a wave
 * file, quit the loop so that the file is complete, and then judge its samples.
 */
#include "engine/audio/Audio.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Waves.h"
#include "engine/core/MainThread.h"
#include "engine/frame/FrameLoop.h"
#include "engine/storage/Files.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <cstdlib>

#if __has_feature(thread_sanitizer)
// The sound library mixes on a thread of its own, whose locks the sanitizer can't see.
extern "C" const char* __tsan_default_suppressions() { return "called_from_lib:libopenal.so\n"; }
#endif

namespace engine {
namespace {

struct AudioTest : testing::Test {
    test::Frames frames;
    AudioClipPtr second = AudioClip::Create("Second", 1, waves::Tone(440));
    // Members are built in the order they stand: the frames come first, and the clip must exist
    // before the callback here hands it to the source.
    AudioSource& source = SceneObject::Create("Radio").Add<AudioSource>([this](AudioSource& s) { s.clip = second; });
};

TEST_F(AudioTest, SoundsEndByTheClockAlsoWhileTheGameStandsStill) {
    // At scale 0 game time stands still, so the position can only come from the unscaled clock: 3
    // frames of 0.25 s give 0.75.
    Time::SetScale(0);
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    frames.Run(3, 0.25);
    EXPECT_FLOAT_EQ(source.PlayTime(), 0.75f);
    // The fourth quarter reaches the clip's length of 1 s. Playback ends by itself, and the
    // position goes back to 0 instead of staying at the end.
    frames.Run(1, 0.25);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(source.PlayTime(), 0);

    // At double pitch the clip of 1 s is through after 0.5 s, so two frames are enough.
    source.pitch = 2;
    source.Play();
    frames.Run(2, 0.25);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, PausesSeeksAndLoops) {
    source.loop = true;
    source.Play();
    source.SetPlayTime(0.5f);
    // From 0.5 another 0.75 s leads to 1.25, which wraps round the clip of 1 s to 0.25.
    frames.Run(3, 0.25);
    EXPECT_FLOAT_EQ(source.PlayTime(), 0.25f);
    source.Pause();
    frames.Run(2, 0.25);
    EXPECT_TRUE(source.IsPaused() && !source.IsPlaying());
    EXPECT_FLOAT_EQ(source.PlayTime(), 0.25f);
    source.UnPause();
    // A pause of all audio holds the position too, but the source goes on reporting that it plays.
    // Its own Pause above makes IsPlaying false.
    Audio::SetPaused(true);
    frames.Run(2, 0.25);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.PlayTime(), 0.25f);
    Audio::SetPaused(false);
    // Stop rewinds: one more frame gives 0.25 again, where going on from the old position would
    // give 0.5.
    source.Stop();
    source.Play();
    frames.Run(1, 0.25);
    EXPECT_FLOAT_EQ(source.PlayTime(), 0.25f);
}

TEST_F(AudioTest, PlaysOnlyWhereItIsActive) {
    source.Play();
    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    // Play on an inactive object has no effect at once; after playOnEnable is set, activation
    // starts the sound.
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.playOnEnable = true;
    source.Object().SetActive(true);
    EXPECT_TRUE(source.IsPlaying());
    source.Object().Destroy();
    // Lets the destruction take place. The source is a reference into the destroyed object and
    // isn't touched after this.
    frames.Run(2);

    AudioSource& empty = SceneObject::Create("Empty").Add<AudioSource>();
    empty.Play();
    // Neither a source without a clip nor a null one-shot is an error; both just leave it silent.
    empty.PlayOneShot(nullptr);
    EXPECT_FALSE(empty.IsPlaying());
}

TEST_F(AudioTest, FadesWithTheDistance) {
    source.minDistance = 2;
    source.maxDistance = 10;
    // The curve is read at the plain distance: it falls by 0.05 a unit, so 1 gives 0.95, 6 gives
    // 0.7, and 20 holds the end value 0.5.
    source.customRolloff = Curve::Linear(0, 1, 10, 0.5f);
    struct Case {
        RolloffMode mode;
        float near, middle, far;
    };
    // Logarithmic is minDistance over distance, 2 / 6 = 1/3, and stays at 2 / 10 = 0.2 beyond the
    // maximum. Linear is the part of the range still left, (10 - 6) / (10 - 2) = 0.5. Both give 1
    // nearer than minDistance.
    for (auto [mode, near, middle, far] :
         {Case{RolloffMode::Logarithmic, 1, 1.0f / 3, 0.2f}, Case{RolloffMode::Linear, 1, 0.5f, 0},
          Case{RolloffMode::Custom, 0.95f, 0.7f, 0.5f}}) {
        source.rolloffMode = mode;
        EXPECT_FLOAT_EQ(source.Rolloff(1), near);
        EXPECT_FLOAT_EQ(source.Rolloff(6), middle);
        EXPECT_FLOAT_EQ(source.Rolloff(20), far);
    }
}

TEST(AudioMixer, GroupsStandInEachOther) {
    AudioMixer mixer("Main");
    // A group is named by its whole path, and its parent must have been added before: below,
    // "Music" alone isn't found and "Nowhere/Music" throws.
    mixer.Add("Master", "MasterVolume").Add("Master/Music", "MusicVolume").Add("Master/Other");
    AudioMixerGroupPtr music = mixer.FindGroup("Master/Music");
    EXPECT_TRUE(mixer.SetFloat("MasterVolume", -20));
    EXPECT_TRUE(mixer.SetFloat("MusicVolume", -20));
    // Volumes are in decibels, and -20 dB is a gain of 0.1. The gain of a group includes that of
    // its parent, so 0.1 * 0.1 = 0.01.
    EXPECT_FLOAT_EQ(music->Gain(), 0.01f);
    EXPECT_EQ(mixer.GetFloat("MusicVolume"), -20);
    EXPECT_FALSE(mixer.SetFloat("", 0));
    EXPECT_FALSE(mixer.GetFloat("Volume"));
    EXPECT_FALSE(mixer.FindGroup("Music"));
    EXPECT_THROW(mixer.Add("Nowhere/Music"), std::invalid_argument);
}

// Enabling a listener puts it before the earlier ones; disabling it hands the role back to the one
// enabled before, and with none left Active is empty.
TEST(AudioListener, TheLastEnabledHears) {
    AudioListener& own = SceneObject::Create("Camera").Add<AudioListener>();
    AudioListener& other = SceneObject::Create("Drone").Add<AudioListener>();
    EXPECT_EQ(AudioListener::Active(), Ref(other));
    other.SetEnabled(false);
    EXPECT_EQ(AudioListener::Active(), Ref(own));
    own.SetEnabled(false);
    EXPECT_FALSE(AudioListener::Active());
}

TEST(AudioClip, HasItsSamplesWhenTheyAreAskedFor) {
    AudioClipPtr clip = AudioClip::Create("Click", 0.5, waves::Struck(waves::Noise(), 0.1f));
    const std::vector<float> samples = clip->Samples();
    // There is one float a sample, so half a second takes half of SampleRate. A clip of no length
    // is refused when it is created.
    EXPECT_EQ(samples.size(), AudioClip::SampleRate / 2);
    EXPECT_TRUE(std::ranges::all_of(samples, [](float sample) { return std::abs(sample) <= 1; }));
    EXPECT_THROW(AudioClip::Create("Nothing", 0, waves::Noise()), std::invalid_argument);
}

// The same on a null audio device.
TEST_F(AudioTest, PlaysOnADevice) {
    // The null driver of OpenAL Soft takes the sound and discards it, so the test needs no sound
    // card.
    setenv("ALSOFT_DRIVERS", "null", 1);
    SceneObject::Create("Ear").Add<AudioListener>();
    source.spatialBlend = 1;
    source.Play();
    frames.Run(1);
    // The device isn't there yet when this returns, so the loop below polls for it. Its frames
    // last 0 s and don't use up the playing clip meanwhile.
    Audio::OpenDevice();
    while (!Audio::HasDevice()) frames.Run(1, 0);

    // Throws when sampled on the main thread, so the click can only become Loaded if its samples
    // are computed on another one.
    const auto wave = [](double) {
        return MainThread::IsCurrent() ? throw std::logic_error("It holds up a frame") : 0.f;
    };
    AudioClipPtr click = AudioClip::Create("Click", 0.1, wave);
    source.PlayOneShot(click);
    // This frame is five times as long as the click of 0.1 s. By the clock alone the click would
    // be over before it was heard, yet it must still count as sounding.
    frames.Run(1, 0.5);
    EXPECT_THAT(source.Sounding(), testing::Contains(click)) << "it was swallowed by a long frame";
    for (const auto& clip : {click, second}) {
        EXPECT_TRUE(frames.WaitFor([&] { return clip->GetLoadState() == AudioClip::LoadState::Loaded; }));
    }
    frames.Run(1, 0.5);
    EXPECT_THAT(source.Sounding(), testing::Not(testing::Contains(click)));

    for (int i = 0; i < 300; ++i) source.PlayOneShot(second);  // more than the device has voices
    source.Pause();
    frames.Run(1);
    source.UnPause();
    frames.Run(60);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    frames.Run(1);
    // Quitting takes the device away while the source is still playing, and the frame after it has
    // to do without one.
    FrameLoop::Quit();
    EXPECT_FALSE(Audio::HasDevice());
    frames.Run(1);
}

// Plays through OpenAL Soft's wave writer, so that tests can measure what would have been heard.
class RecordedAudio : public AudioTest {
protected:
    /// What the device plays meanwhile: left and right samples in turn.
    std::vector<int16_t> Record(const std::function<void()>& play) {
        const test::TemporaryData data;
        WriteFile(data.path / "openal.conf",
                  fmt::format("frequency=44100\nperiod_size=512\nchannels=stereo\nsample-type=int16\n[wave]\nfile={}",
                              (data.path / "heard.wav").string()));
        // The library finds its configuration and its driver through these variables, so both come
        // before OpenDevice.
        setenv("ALSOFT_CONF", (data.path / "openal.conf").c_str(), 1);
        setenv("ALSOFT_DRIVERS", "wave", 1);
        Audio::OpenDevice();
        EXPECT_TRUE(frames.WaitFor(Audio::HasDevice));
        play();
        // The device goes with the loop, which finishes the file; it must not be read before.
        FrameLoop::Quit();
        frames.Run(1);

        const std::string file = *ReadFile(data.path / "heard.wav");
        // The first 80 bytes are skipped as the header, and the rest are samples of 2 bytes: a
        // file of 176480 bytes gives 88200, one second in stereo.
        std::vector<int16_t> heard((file.size() - 80) / 2);
        std::memcpy(heard.data(), file.data() + 80, heard.size() * 2);
        return heard;
    }
    // Waits by the steady clock and not by counted frames, because the device writes in real time.
    void Listen(double seconds) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        frames.WaitFor([&] { return std::chrono::steady_clock::now() > end; });
    }
};

TEST_F(RecordedAudio, StopsWithoutAClick) {
    source.clip = AudioClip::Create("Low", 1, waves::Tone(100));
    const std::vector<int16_t> heard = Record([&] {
        source.Play();
        Listen(0.2);
        source.Stop();
        Listen(0.2);
    });
    int loudest = 0, steepest = 0;
    // Left and right alternate, so the sample before on the same side is two places back.
    for (size_t i = 2; i < heard.size(); ++i) {
        loudest = std::max(loudest, std::abs(heard[i]));
        steepest = std::max(steepest, std::abs(heard[i] - heard[i - 2]));
    }
    EXPECT_GT(loudest, 5000);
    // A sine of 100 Hz at 44100 samples a second moves by at most about 1.4% of its peak from one
    // sample to the next. A sound cut off near its peak would jump far more than the 5% allowed
    // here.
    EXPECT_LT(steepest, loudest / 20);
}

TEST_F(RecordedAudio, IsOverWhenItStartsAtItsEnd) {
    source.clip = AudioClip::Create("Low", 1, waves::Tone(100));
    const std::vector<int16_t> heard = Record([&] {
        // Loaded beforehand, so that the silence below comes from the position and not from
        // samples that are still missing.
        source.clip->Load();
        EXPECT_TRUE(frames.WaitFor([&] { return source.clip->GetLoadState() == AudioClip::LoadState::Loaded; }));
        source.Play();
        source.SetPlayTime(1);
        Listen(0.2);
    });
    EXPECT_LT(std::ranges::max(heard), 10);
}

TEST_F(RecordedAudio, ComesFromItsSideWhenThePlayerHasTurned) {
    // Half a turn about the vertical axis puts the source at x = 5, otherwise on the right, to the
    // listener's left. Even indices in the recording are the left side.
    SceneObject::Create("Ear").Add<AudioListener>().Object().SetRotation(Euler(0, 180, 0));
    source.Object().SetPosition({5, 0, 0});
    source.spatialBlend = 1;
    const std::vector<int16_t> heard = Record([&] {
        source.Play();
        Listen(0.2);
    });
    int loudest[2] = {};
    for (size_t i = 0; i < heard.size(); ++i) loudest[i % 2] = std::max(loudest[i % 2], std::abs(heard[i]));
    EXPECT_GT(loudest[0], 2 * loudest[1]) << "it is on the left";
}

}  // namespace
}  // namespace engine
