#include "engine/assets/Assets.h"
#include "engine/audio/Waves.h"
#include "engine/scene/Scenes.h"
#include "game/world/audio/AudioEnvironment.h"
#include "game/world/audio/LobbyAudioManager.h"
#include "game/world/audio/RemoteSoundsController.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;

AudioClipPtr Sound(const char* name, double seconds = 1) { return AudioClip::Create(name, seconds, waves::Noise()); }

TEST(RemoteSounds, FollowTheWayOfABody) {
    test::Frames frames;
    SceneObject& body = SceneObject::CreateInactive("Body");
    auto& player = body.Add<AudioPlayer>();
    player._audio = player._audioOneShot = body.Add<AudioSource>();
    auto& motion = body.Add<CharacterMotionSoundPlayer>();
    motion._footsteps = {{.clips = {.clips = {Sound("step")}}}, {SurfaceType::Water, {.clips = {Sound("splash")}}}};
    motion._climbing = {{.clips = {.clips = {Sound("rung")}}}};
    motion._landing = {{.clips = {.clips = {Sound("landing")}}}};
    auto& sounds = body.Add<RemoteSoundsController>();
    sounds._audioPlayer = player;
    sounds._characterMotionSoundPlayer = motion;
    body.SetActive(true);
    const auto heard = [&] {
        std::string names;
        for (const auto& clip : player._audio->Sounding()) names += clip->name + " ";
        player._audio->Stop();
        return names;
    };

    for (int i = 0; i < 10; ++i) sounds.AddMoveHorizontalOffset(0.25f);
    EXPECT_EQ(heard(), "step step ") << "the distance has to be passed, and what is over is dropped";
    sounds.SetIsCrouch(true);
    sounds.AddMoveHorizontalOffset(2);
    sounds.AddMoveVerticalOffset(2);
    EXPECT_EQ(heard(), "");
    sounds.SetIsClimbing(true);
    sounds.AddMoveVerticalOffset(2);
    sounds.Landing(0.3f);
    sounds.Landing(1.3f);
    EXPECT_EQ(heard(), "rung landing ");
    motion.SetSurface(SurfaceType::Water);
    motion.PlayFootstep();
    motion.PlayClimbing();
    EXPECT_EQ(heard(), "splash rung ");
}

TEST(AudioEnvironment, PlaysASoundNowAndThen) {
    test::Frames frames;
    SceneObject& place = SceneObject::CreateInactive("Place");
    SceneObject& tree = SceneObject::Create("Tree", &place);
    tree.SetPosition({3, 4, 5});
    place.Add<AudioEnvironment>([&](AudioEnvironment& environment) {
        environment._ambient.clip = Sound("wind");
        for (int i = 0; i < 3; ++i) {
            environment._soundsEnvironmentSettings.push_back(
                {.timeRange = {2, 2}, .settings = {.clips = {Sound("bird")}}, .points = {tree}});
        }
    });
    place.SetActive(true);
    const auto playing = [&] {
        int count = 0;
        for (const auto& source : Scenes::FindAll<AudioSource>()) {
            if (!source->IsPlaying() || source->clip->name != "bird") continue;
            EXPECT_EQ(source->Object().Position(), tree.Position());
            ++count;
        }
        return count;
    };
    frames.Run(25);
    for (int round = 0; round < 3; ++round) {
        frames.Run(50);
        EXPECT_EQ(playing(), 0);
        frames.Run(50);
        EXPECT_EQ(playing(), 3);
    }
    EXPECT_TRUE(place.Get<AudioSource>()->IsPlaying());
    EXPECT_EQ(Scenes::FindAll<AudioSourceProxy>().size(), 4) << "the ambience, and one for each at once";
}

class LobbyMusic : public testing::Test {
protected:
    LobbyMusic() {
        Assets::Register<const AudioClip>(LobbyAudioManager::MusicAddress, {}, [] { return Sound("tune", 30); });
        auto& environment = music.Add<MusicEnvironment>();
        environment._audios = {SceneObject::Create("Radio").Add<AudioSourceProxy>()};
        radio = environment._audios[0]->AudioSource();
        music.Add<LobbyAudioManager>()._environment = environment;
    }

    test::Frames frames;
    SceneObject& music = SceneObject::Create("Music");
    Ref<AudioSource> radio;
};

TEST_F(LobbyMusic, PlaysUntilTheLobbyIsLeft) {
    frames.Run(3);
    EXPECT_TRUE(radio->IsPlaying());
    music.Destroy();
    frames.Run(1);
    EXPECT_FALSE(radio->IsPlaying());
}

TEST_F(LobbyMusic, StaysSilentWhenTheLobbyIsLeftWhileItLoads) {
    test::LogRecorder log;
    Assets::Trial(LobbyAudioManager::MusicAddress).isStalled = true;
    frames.Run(3);
    music.Destroy();
    frames.Run(1);
    Assets::Trial(LobbyAudioManager::MusicAddress).isStalled = false;
    frames.Run(3);
    EXPECT_FALSE(radio->IsPlaying());
    EXPECT_TRUE(log.lines.empty());
}

}  // namespace
