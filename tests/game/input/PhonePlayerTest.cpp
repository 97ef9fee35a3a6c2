// A player with a touch screen in the real lobby: from touch input to movement.
#include "content/scenes/LobbyScene.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/controls/MobileInputControl.h"
#include "game/input/ControlStateRequest.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "tests/game/support/NewPlayer.h"
#include "tests/support/Finger.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;

// Starts the offline lobby as a new player would meet it. The screen size, profile data, layout
// defaults and input listener are in place before the scene loads, and the tests begin once the
// player exists and 50 more frames have passed. Touch positions in the tests are pixels of the
// 2160 x 1080 screen.
class PhonePlayer : public testing::Test {
protected:
    PhonePlayer() {
        Screen::Set({2160, 1080});
        StartAsNewPlayer();
        DataBase::StaticData().mobileControlsLayouts =
            Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults");
        SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
        Scenes::Load(Content::OfflineLobbySceneName);
        frames.RunUntil([] { return bool(PlayerComponents::Instance()); });
        frames.Run(50);
        controls = Scenes::FindAll<MobileInputControlLobby>().front();
    }

    OwnerController& Player() const { return *PlayerComponents::Instance()->_ownerController; }
    static Area AreaOf(const Component& widget) {
        const auto corners = widget.Object().Get<Rectangle>()->WorldCorners();
        // Corners 0 and 2 lie diagonally opposite, so they are enough to span the area.
        return {Vector2(corners[0]), Vector2(corners[2])};
    }

    test::TemporaryData data;
    test::Frames frames;
    test::Finger finger{frames};
    Ref<MobileInputControlLobby> controls;
};

TEST_F(PhonePlayer, WalksLooksAndLetsGoAtDeath) {
    const Vector3 start = Player().Object().Position();
    finger.Press({400, 300});
    // The short step gets the drag going, and the long one pushes the stick forward, which is
    // along z here.
    finger.MoveBy({0, 20});
    finger.MoveBy({0, 200});
    frames.Run(50);
    EXPECT_GT(Player().Object().Position().z, start.z + 1);

    // A second finger with its own id, while the first still holds the stick: looking and walking
    // have to work together.
    test::Finger other(frames, 1);
    const float yaw = Player().MotionIndicators().PositionData().yRotation;
    other.Press({1500, 800});
    other.MoveBy({20, 0});
    other.MoveBy({100, 0});
    EXPECT_GT(Player().MotionIndicators().PositionData().yRotation, yaw + 1);

    Player().ApplayDamage({1000});
    frames.Run(2);
    // The first finger still rests on the stick. Death has to drop its input, or the player would
    // go on walking.
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(0));
    {
        ControlStateRequest window(ControlState::DontMove);
        // The panel is hidden as long as the request lives and comes back at the end of the block.
        EXPECT_FALSE(controls->_panel->IsActive());
    }
    EXPECT_TRUE(controls->_panel->IsActive());
}

TEST_F(PhonePlayer, TurnsAsFarAsTheFingerMovesHoweverQuickly) {
    const auto yaw = [&] { return Player().MotionIndicators().PositionData().yRotation; };
    // One step puts the whole way into a single event, 30 steps cut it into pieces of 7.2 pixels.
    // Both must turn by 60 degrees, as 216 of 1080 pixels is a fifth of the height, so neither the
    // start of a drag nor the last movement before lifting may get lost.
    for (const int steps : {1, 2, 30}) {
        const float before = yaw();
        DeviceFeed::Push(TouchEvent{0, TouchPhase::Began, {1400, 700}});
        for (int step = 1; step <= steps; ++step) {
            frames.Run(1);
            DeviceFeed::Push(TouchEvent{0, TouchPhase::Moved, {1400 + 216.f * float(step) / float(steps), 700}});
        }
        DeviceFeed::Push(TouchEvent{0, TouchPhase::Ended, {1616, 700}});
        frames.Run(30);
        EXPECT_NEAR(yaw() - before, 60, 0.1) << "a fifth of the screen's height, in " << steps << " frames";
    }
}

TEST_F(PhonePlayer, ArrangesTheControls) {
    ControlLayout layout = MobileControlsLayoutService::Active();
    const Area usual = AreaOf(*controls->_jumpButton);
    *layout.Find(ControlId::Move) = {.id = ControlId::Move, .anchorX = 1, .x = -400, .y = 400, .scale = 2};
    *layout.Find(ControlId::Jump) = {.id = ControlId::Jump, .x = 10, .y = 500, .scale = 2, .hidden = true};
    layout.Find(ControlId::Crouch)->hold = true;
    // The layout is a copy, so changing it leaves the buttons as they are until CreateCustom
    // stores it and puts it to use.
    EXPECT_TRUE(controls->_crouchButton->IsToggleMode());
    MobileControlsLayoutService::CreateCustom("Left hand", layout);

    // The center was asked for at x = 10, but a button 300 wide needs 150 to the edge, so it moves
    // there. At y = 500 there is room from 350 to 650, and nothing moves.
    EXPECT_EQ(AreaOf(*controls->_jumpButton), (Area{{0, 350}, {300, 650}})) << "whole, though it hangs over the edge";
    EXPECT_EQ(controls->_jumpButton->Object().Get<CanvasGroup>()->alpha, 0);
    EXPECT_FALSE(controls->_crouchButton->IsToggleMode());
    // With the stick anchored on the right, the two touch areas change sides. They leave 20 pixels
    // free on either side of the middle at 1080.
    EXPECT_EQ(AreaOf(*controls->_motionJoystick), (Area{{1100, 0}, {2160, 1080}}));
    EXPECT_EQ(AreaOf(*controls->_rotationTouchPad), (Area{{0, 0}, {1060, 1080}}));
    EXPECT_TRUE(Same(AreaOf(*controls->_motionJoystick->Indicator()).Center(), {1760, 400}));
    EXPECT_FLOAT_EQ(controls->_motionJoystick->ScreenFraction(), 0.16f);

    Screen::Set({1440, 1080});
    frames.Run(1);
    // The distance to the right edge is kept: 2160 - 400 was 1760, now 1440 - 400 is 1040.
    EXPECT_TRUE(Same(AreaOf(*controls->_motionJoystick->Indicator()).Center(), {1040, 400}));
    // Back to the first size, as the usual area was measured there.
    Screen::Set({2160, 1080});
    MobileControlsLayoutService::Select(ControlLayout::Fingers2Id);
    EXPECT_EQ(AreaOf(*controls->_jumpButton), usual) << "sizes don't add up";
}

}  // namespace
