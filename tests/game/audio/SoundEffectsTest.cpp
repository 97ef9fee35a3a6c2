/*
 * Plays clips through the sound pool, through single sources and through proxies, and checks what
 * is heard as simulated frames pass. The pool makes its sounds from a template and keeps them
 * under one container, so counting there shows both growth and reuse. An AudioClipSetting carries
 * clip, volume and distance into a source or a proxy, and the proxy raises events as its source
 * changes. The last test adds a listener and a wall to see the volume drop.
 */
#include "engine/audio/Waves.h"
#include "engine/render/cameras/Camera.h"
#include "game/audio/SoundEffectsController.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/world/audio/Sound3D.h"
#include "tests/engine/physics/Solids.h"

namespace {

using namespace engine;

const Template prefab("Sound", [](SceneObject& root) {
    root.Add<AudioSourceProxy>();
    root.Add<SoundEffect>();
});

class SoundEffects : public testing::Test {
protected:
    // The callback fills the fields while the component is being added. The pool holds a pointer
    // to the shared template, which therefore has to outlive it.
    SoundEffectsController& MakePool(int count) {
        return SceneObject::Create("Pool").Add<SoundEffectsController>([&](SoundEffectsController& made) {
            made._soundPrefab = &prefab;
            made._audioContainer = container;
            made._startCount = count;
        });
    }
    // Counts the sounds in use: a finished one stays a child of the container but is no longer
    // found here.
    int Playing() const { return int(container.GetAllInChildren<SoundEffect>().size()); }

    test::Frames frames;
    SceneObject& container = SceneObject::Create("Container");
    // The clip lasts one second, which sets how many frames the tests below have to run.
    AudioPlayer::AudioClipSetting bang{
        .clip = AudioClip::Create("Bang", 1, waves::Noise()), .volume = 0.5f, .distance = 30};
};

TEST_F(SoundEffects, ComeFromAPoolThatGrowsOnlyWhenAllAreInUse) {
    auto& pool = MakePool(2);
    EXPECT_EQ(SoundEffectsController::Instance(), Ref(pool));
    // The pool starts with two sounds, so the third of the first round makes it grow. The later
    // rounds find all three free again, and the container stays at three children.
    for (int round = 0; round < 3; ++round) {
        for (int i = 0; i < 3; ++i) pool.PlayAudio(bang, {0, 0, float(i)});
        EXPECT_EQ(Playing(), 3);
        // 55 frames of 0.02 are 1.1 seconds, just longer than the clip.
        frames.Run(55, 0.02);
        EXPECT_EQ(Playing(), 0);
        EXPECT_EQ(container.Children().size(), 3);
    }
    Time::SetScale(0);
    pool.PlayLocalAudio(bang);
    frames.Run(55, 0.02);
    EXPECT_EQ(Playing(), 1) << "the game stands still";
    const AudioSource& source = *container.GetInChildren<AudioSource>();
    EXPECT_EQ(source.spatialBlend, 0);
    EXPECT_EQ(source.volume, 0.5f);
    // A setting without a clip takes no sound from the pool, so the count stays at one.
    pool.PlayAudio({}, Zero);
    EXPECT_EQ(Playing(), 1);
}

TEST_F(SoundEffects, TheNewerPoolTakesOver) {
    const Ref old = MakePool(1);
    test::LogRecorder log;
    auto& pool = MakePool(1);
    EXPECT_TRUE(log.Contains("Creating SoundEffectsController when SoundEffectsController already exists"));
    // The older pool is gone only once a frame has passed.
    frames.Run(1);
    EXPECT_FALSE(old);
    EXPECT_EQ(SoundEffectsController::Instance(), Ref(pool));
}

TEST_F(SoundEffects, FadeWithTheDistanceByACurveMadeForIt) {
    auto& source = SceneObject::Create("Source").Add<AudioSource>();
    AudioPlayer::AudioClipSetting setting{.clip = bang.clip, .pitchRange = 0.1f, .distance = 10};
    setting.SetInAudio(source);
    EXPECT_NEAR(source.pitch, 1, 0.1f);
    EXPECT_EQ(source.customRolloff.keys.size(), 11);
    for (auto [distance, volume] : {std::pair(0.f, 1.f), {1.7678f, 0.5754f}, {10.f, 0.f}}) {
        EXPECT_NEAR(source.Rolloff(distance), volume, 1e-3f);
    }
    // A curve given in the setting takes the place of the made one: this flat one gives 0.25 at
    // distance 5 too.
    setting.curve = Curve::Linear(0, 0.25f, 10, 0.25f);
    setting.SetInAudio(source);
    EXPECT_EQ(source.Rolloff(5), 0.25f);
    EXPECT_EQ(AudioPlayer::AudioMultiClipsSetting({.clips = {bang.clip, bang.clip}}).ToString(),
              "Clips: Bang | Bang\nVolume 1\nPitchRange 0\nDistance 0\nCurve 0\n");
}

TEST_F(SoundEffects, AProxyTellsWhatHappensToItsSource) {
    auto& proxy = SceneObject::Create("Proxy").Add<AudioSourceProxy>();
    std::string told;
    proxy.OnPlay.Subscribe(proxy, [&] { told += "play "; });
    proxy.OnStop.Subscribe(proxy, [&] { told += "stop "; });
    proxy.OnFinished.Subscribe(proxy, [&] { told += "finished "; });
    proxy.OnChangeVolume.Subscribe(proxy, [&](float volume) { told += fmt::format("{} ", volume); });
    bang.SetInAudio(proxy);
    proxy.Play();
    frames.Run(2, 0.25);
    proxy.Play();
    // Half a second after the first Play the clip was begun again and is now held. The next 1.25
    // seconds would outlast it, yet no finish is told until UnPause lets it run on.
    proxy.Pause();
    frames.Run(5, 0.25);
    EXPECT_EQ(told, "0.5 play play ");
    proxy.UnPause();
    frames.Run(6, 0.25);
    EXPECT_EQ(std::exchange(told, ""), "0.5 play play finished ");

    proxy.Play();
    // Stop tells only its own event, not a finish. Switching the object off while the clip still
    // plays does tell a finish, one frame later.
    proxy.Stop();
    proxy.Play();
    frames.Run(2, 0.25);
    EXPECT_EQ(std::exchange(told, ""), "play stop play ");
    proxy.Object().SetActive(false);
    frames.Run(1);
    EXPECT_EQ(told, "finished ");
}

TEST_F(SoundEffects, AWallMakesThemQuieter) {
    SceneObject& eye = SceneObject::Create("Eye");
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    const Ref<AudioListener> ear = eye.Add<AudioListener>();
    SceneObject::Create("Player").Add<PlayerCamera>([&](PlayerCamera& camera) { camera._audioListener = ear; });

    SceneObject& object = SceneObject::Create("Fountain");
    object.SetPosition({0, 0, 10});
    auto& proxy = object.Add<AudioSourceProxy>();
    AudioSource& source = proxy.AudioSource();
    source.spatialBlend = 1;
    source.loop = true;
    source.clip = bang.clip;
    object.Add<Sound3D>();
    proxy.Play();
    frames.Run(5);
    EXPECT_EQ(source.volume, 1);

    // The wall stands at z 5, between the eye at the origin and the fountain at z 10. The volume
    // falls over several frames: within 0.4 to 0.9 after four, and at a third after ten.
    SceneObject& wall = test::MakeBox({0, 0, 5}, {4, 4, 1}).Object();
    frames.Run(4);
    EXPECT_LT(source.volume, 0.9f);
    EXPECT_GT(source.volume, 0.4f) << "it fades";
    frames.Run(6);
    EXPECT_FLOAT_EQ(source.volume, 1 / 3.f);
    // The wall's factor applies to the volume set on the proxy, not to the last value heard: 0.6 /
    // 3 = 0.2.
    proxy.SetVolume(0.6f);
    frames.Run(10);
    EXPECT_FLOAT_EQ(source.volume, 0.2f);

    wall.SetActive(false);
    proxy.Play();
    EXPECT_FLOAT_EQ(source.volume, 0.6f) << "a new sound begins as it should be";
    wall.SetActive(true);
    // With no spatial blend the wall is ignored, although it stands in the way again.
    source.spatialBlend = 0;
    frames.Run(10);
    EXPECT_FLOAT_EQ(source.volume, 0.6f) << "it has no place";
}

}  // namespace
