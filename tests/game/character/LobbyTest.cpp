// The real player body in the real lobby, without a network.
#include "content/scenes/LobbyScene.h"
#include "engine/animation/Animator.h"
#include "engine/device/DeviceProfile.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerSoundsController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/GameStateController.h"
#include "game/input/InputListeneer.h"
#include "game/sdk/TessaroInit.h"
#include "game/skins/CharacterSkinSetter.h"
#include "tests/game/support/AnalyticsObserver.h"
#include "tests/game/support/NewPlayer.h"

namespace engine::test {
namespace {

// Each test starts in a freshly loaded lobby, as a new player on a PC. The SDK has to be
// initialised before the scene is loaded.
class Lobby : public testing::Test {
protected:
    Lobby() {
        DeviceProfile::Current().kind = DeviceKind::Pc;
        StartAsNewPlayer();
        SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>();
        frames.RunUntil(&Tessaro::TessaroInit::IsInitialized);
        // What the SDK logs at its start does not count; from here on the log belongs to the
        // lobby.
        log.lines.clear();
        Scenes::Load(Content::OfflineLobbySceneName);
        frames.RunUntil([] { return bool(PlayerLobbyComponents::Instance()); });
        // Lets the body land and come to rest, so that the first state a test sees is a steady
        // one.
        frames.Run(50);
    }

    OwnerController& Player() const { return *PlayerComponents::Instance()->_ownerController; }
    Vector3 Feet() const { return Player().Object().Position(); }
    std::string Movement() const { return Player().Object().GetInChildren<Animator>()->CurrentState(); }

    // The input stays set after the frames have run. A test that wants the body to stop has to
    // press nothing for a while, as in Press({}, 0.1).
    void Press(const InputMotion& input, double seconds) {
        InputListeneer::SetInputMotion(input);
        frames.Run(int(seconds / 0.02));
    }

    TemporaryData data;
    Frames frames;
    AnalyticsObserver analytics;
    LogRecorder log;
};

TEST_F(Lobby, ComesUpCleanAndIsWalkedIn) {
    EXPECT_EQ(Movement(), "Idle");
    Press({.move = {0, 1}}, 1);
    EXPECT_EQ(Movement(), "Walk");
    Press({.move = {0, 1}, .jump = {.pressed = true}}, 0.2);
    EXPECT_EQ(Movement(), "Jump");
    // The jump has to end before the crouch can show, hence the longer time.
    Press({.crouch = {.pressed = true}}, 1.5);
    EXPECT_EQ(Movement(), "Crouch");
    // Warnings fail the test as well as errors.
    for (const LogLine& line : log.lines) EXPECT_EQ(line.type, LogType::Log) << line.message;
    for (const auto& source : Scenes::FindAll<AudioSource>()) {
        EXPECT_TRUE(source->output) << source->Object().name << " does not follow the player's volumes";
    }
}

TEST_F(Lobby, HasThreeWaysToTheTerrace) {
    struct Way {
        const char* name;
        Vector3 foot;
        double seconds;
    };
    for (const Way& way :
         {Way{"ladder", {6.6f, 0, 12.5f}, 2.5}, {"ramp", {-9.6f, 0, 10.5f}, 3}, {"stairs", {9.6f, 0, 11.5f}, 3}}) {
        // Lets go of the walk first, so that the motion on the last way does not carry over to the
        // next one.
        Press({}, 0.1);
        Player().Respawn(way.foot, 0, 0);
        // Each way starts at its foot with yaw 0, so walking straight ahead has to be enough to
        // reach the height of 3.5.
        Press({.move = {0, 1}}, way.seconds);
        EXPECT_NEAR(Feet().y, 3.5f, 0.1f) << way.name;
    }
}

TEST_F(Lobby, SlowsWhoWadesThroughTheFountain) {
    Player().Respawn({0, 0.1f, -0.2f}, 90, 0);
    Press({.move = {0, 1}}, 0.3);
    EXPECT_EQ(SurfaceManager::Current(), SurfaceType::Water);
    // Water leaves 0.6 of the walking speed: 3.3 * 0.6 = 1.98.
    EXPECT_NEAR(Player().MotionIndicators().SpeedMove(), 3.3f * 0.6f, 0.05f);
    Player().Respawn({0, 0.1f, -10}, 0, 0);
    Press({.move = {0, 1}}, 0.5);
    EXPECT_EQ(SurfaceManager::Current(), SurfaceType::Normal);
    EXPECT_NEAR(Player().MotionIndicators().SpeedMove(), 3.3f, 0.05f);
}

TEST_F(Lobby, HearsStepsAtTheRightDistance) {
    auto sounds = Player().Object().Get<OwnerSoundsController>();
    struct Case {
        const char* name;
        InputMotion input;
        int sounds;  ///< in three seconds
    };
    for (const Case& c :
         {Case{"walk", {.move = {0, 1}}, 6}, {"crouch", {.move = {0, 1}, .crouch = {.pressed = true}}, 0}}) {
        // Rest on both sides of the respawn keeps the last case's steps and the landing out of the
        // count.
        Press({}, 0.5);
        Player().Respawn({0, 0, -16}, 0, 0);
        Press({}, 0.5);
        int heard = 0;
        // Goes by single frames, 150 of 0.02 seconds, to notice each change of pitch. With the
        // tolerance of 1, walking may give 5 to 7 sounds.
        for (int i = 0; i < 150; ++i) {
            const float before = sounds->_audioPlayer->_audioOneShot->pitch;
            Press(c.input, 0.02);
            heard += sounds->_audioPlayer->_audioOneShot->pitch != before;  // each sound has a pitch of its own
        }
        EXPECT_NEAR(heard, c.sounds, 1) << c.name;
    }
}

TEST_F(Lobby, NobodyLeavesIt) {
    for (float yaw = 0; yaw < 360; yaw += 45) {
        Player().Respawn({0, 0.1f, -14}, yaw, 0);
        // At a walking speed of 3.3, 14 seconds are about 46 units, more than the way from the
        // start to any side, so a gap in the border would show.
        Press({.move = {0, 1}, .jump = {.pressed = true}}, 14);
        EXPECT_GT(Feet().y, -0.1f) << yaw;
        EXPECT_LT(std::max(std::abs(Feet().x), std::abs(Feet().z)), 24) << yaw;
    }
}

TEST_F(Lobby, TurnsTheViewOnlyWhileThePlayerHoldsIt) {
    auto yaw = [&] { return Player().MotionIndicators().PositionData().yRotation; };
    // One frame with the input and one without, so a held look turns the view by 5 degrees just
    // once.
    auto look = [&](bool isHeld) {
        InputListeneer::SetInputRotation({.rotate = {0, 5}, .lobbyCameraRotation = isHeld});
        frames.Run(1);
        InputListeneer::SetInputRotation({});
        frames.Run(1);
    };
    look(false);
    EXPECT_EQ(yaw(), 0);
    look(true);
    EXPECT_EQ(yaw(), 5);
    const int request = GameStateController::Instance()->EnableState(ControlState::DontRotate);
    look(true);
    EXPECT_EQ(yaw(), 5);
    GameStateController::Instance()->DisableState(request);
    look(true);
    // 5 + 5 = 10: the look made under DontRotate was dropped, not saved up for later.
    EXPECT_EQ(yaw(), 10);
}

TEST_F(Lobby, ADeadBodyStaysWhereItFell) {
    Player().Respawn({6.6f, 0, 13.2f}, 0, 0);
    Press({.move = {0, 1}}, 0.2);
    EXPECT_EQ(Player().MotionIndicators().State(), MotionState::Climbing);
    const float height = Feet().y;
    Player().TakeDamage({200}, Zero);
    Press({.move = {0, 1}}, 0.5);
    EXPECT_EQ(Player().MotionIndicators().State(), MotionState::Static);
    // Compared exactly: the dead body neither slides down the ladder nor climbs on, although
    // forward is still pressed.
    EXPECT_EQ(Feet().y, height);
    Player().ApplyAutoRotation({0, 10});
    // The yaw is still the 0 of the respawn, because a dead body refuses the automatic turn too.
    EXPECT_EQ(Player().MotionIndicators().PositionData().yRotation, 0);
    Player().Respawn({0, 0, -13}, 90, -10);
    EXPECT_TRUE(Player().IsAlive());
    EXPECT_EQ(Player().MotionIndicators().State(), MotionState::Walking);
}

TEST_F(Lobby, WearsTheSkinThatIsChosen) {
    auto setter = Player()._skinSetters.front();
    Player().SetSkin("SwatBlue");
    // The skin is fetched asynchronously, so it is not on the body at once.
    frames.Run(3);
    auto skin = DataBase::StaticData().characterSkinsStorage->GetSkinAsync("SwatBlue").Result();
    EXPECT_EQ(setter->jacket->SharedMaterial(), skin->jacket);
    for (auto& head : setter->heads) {
        EXPECT_EQ(head->renderers.front()->IsEnabled(), head->type == skin->headType) << EnumName(head->type);
    }
}

}  // namespace
}  // namespace engine::test
