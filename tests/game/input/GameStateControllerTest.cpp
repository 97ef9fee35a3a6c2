/*
 * Checks how the shooter and lobby state controllers turn the restrictions in force into active
 * input groups, interaction and cursor lock. A test puts a controller into a scene, asks it for a
 * ControlState directly or through a ControlStateRequest, and reads the result from a Switchboard
 * that receives the switch calls. Much of what is read or changed is reached through static calls,
 * so the controller entered last decides what the next check sees.
 */
#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/input/DeviceFeed.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/character/controls/ShooterStateController.h"
#include "game/diagnostics/DebugMode.h"
#include "game/input/ControlStateRequest.h"
#include "game/input/InputListeneer.h"
#include "game/world/interaction/InteractionController.h"
#include "tests/support/Frames.h"

#include <map>

namespace {

using namespace engine;
using enum ControlState;

/// Records which input groups are on.
class Switchboard : public InputListeneer {
public:
    void SwitchActiveInput(PlayerInputType type, bool enabled) override { isOn[type] = enabled; }

    std::string On() const {
        std::string names;
        for (auto [type, on] : isOn) {
            // The enum value picks the letter, and the map's key order fixes the order of the
            // letters: with groups 0 and 3 on, the result is "ME". A fifth group would need a
            // fifth letter, since index 4 is the terminating zero.
            if (on) names += "MRWE"[int(type)];
        }
        return names;
    }

    std::map<PlayerInputType, bool> isOn;
};

class Controls : public testing::Test {
protected:
    Controls() {
        DeviceProfile::Current().kind = DeviceKind::Pc;
        input.Init();
    }

    template <class Controller>
    Controller& Enter() {
        Controller& controller = SceneObject::Create("Controls").Add<Controller>();
        // The controller has its first frame behind it on return, so a test that needs a request
        // before that frame must add the controller by itself.
        frames.Run(1);
        return controller;
    }

    void Click(Button button) {
        DeviceFeed::Push(ButtonEvent{button, true});
        frames.Run(1);
        DeviceFeed::Push(ButtonEvent{button, false});
        frames.Run(1);
    }

    test::Frames frames;
    test::LogRecorder log;
    Switchboard input;
};

TEST_F(Controls, RequestsAddUpAndLeaveEachOtherAlone) {
    DebugMode::Enabled = true;
    auto& controller = Enter<ShooterStateController>();
    std::vector<ControlState> told;
    auto subscription = controller.OnUpdateCurrentStateEvent.Subscribe([&](ControlState now) { told.push_back(now); });
    EXPECT_EQ(controller.EnableState(DontMove), 0);
    EXPECT_EQ(controller.EnableState(DontRotate), 1);
    EXPECT_EQ(controller.EnableState(DontMove), 2);
    controller.DisableState(1);
    controller.DisableState(1);
    EXPECT_TRUE(log.Contains("ControlState 1 not found"));
    controller.DisableState(0);
    controller.DisableState(2);
    // The third request leaves the sum as it was and is told all the same. Once request 1 is gone,
    // 0 and 2 both still ask for DontMove, so it takes both releases to reach Free. The repeated
    // DisableState(1) is logged and tells nothing.
    EXPECT_EQ(told, (std::vector{DontMove, DontMoveAndRotate, DontMoveAndRotate, DontMove, DontMove, Free}));
}

TEST_F(Controls, EachStateSwitchesItsControls) {
    struct Case {
        ControlState state;
        const char* inMatch;
        const char* inLobby;
        bool mayInteract;
        bool capturesMouse;
    };
    // Controllers and requests of earlier rounds stay in the scene. DontRotate still gives "M"
    // after the DontMove round, so a new controller goes by its own requests alone.
    for (const Case& expected :
         {Case{Free, "MRWE", "MRE", true, true}, Case{DontMove, "RE", "R", false, true},
          Case{DontRotate, "M", "M", false, false}, Case{DontMoveAndRotate, "", "", false, false}}) {
        SCOPED_TRACE(int(expected.state));
        // Requested before the scene's first frame.
        auto& match = SceneObject::Create("Match").Add<ShooterStateController>();
        match.EnableState(expected.state);
        frames.Run(1);
        EXPECT_EQ(input.On(), expected.inMatch);
        EXPECT_EQ(InteractionController::IsActive(), expected.mayInteract);
        EXPECT_EQ(Input::IsCursorLocked(), expected.capturesMouse);

        Enter<LobbyStateController>().EnableState(expected.state);
        frames.Run(1);
        EXPECT_EQ(input.On(), expected.inLobby);
        EXPECT_EQ(InteractionController::IsActive(), expected.mayInteract);
        EXPECT_FALSE(Input::IsCursorLocked());
    }
}

TEST_F(Controls, ARequestOnlyTakesBackWhatItAskedFor) {
    Enter<ShooterStateController>();
    ControlStateRequest old(DontMove);
    auto& next = Enter<ShooterStateController>();
    ControlStateRequest others(DontRotate);
    // This request was made to the first controller. Releasing it after the change must not reach
    // the second one, where it could take away the DontRotate of others.
    old.Release();
    EXPECT_EQ(next.State(), DontRotate);
    {
        ControlStateRequest mine(DontMove);
        mine.Hold(DontMoveAndRotate);
        EXPECT_EQ(next.State(), DontMoveAndRotate);
    }
    // Leaving the block destroyed mine, which takes back what it held last without a call to
    // Release.
    EXPECT_EQ(next.State(), DontRotate);
}

TEST_F(Controls, TheMouseIsCapturedAgainByAClick) {
    auto& controller = Enter<ShooterStateController>();
    EXPECT_TRUE(Input::IsCursorLocked());
    AppEvents::ChangeFocus(false);
    AppEvents::ChangeFocus(true);
    // Regaining focus isn't enough to capture the mouse, and the middle button doesn't count as
    // the click that does.
    Click(Button::MouseMiddle);
    EXPECT_FALSE(Input::IsCursorLocked());
    Click(Button::MouseRight);
    EXPECT_TRUE(Input::IsCursorLocked());

    const int window = controller.EnableState(DontRotate);
    AppEvents::ChangeFocus(false);
    AppEvents::ChangeFocus(true);
    Click(Button::MouseLeft);
    EXPECT_FALSE(Input::IsCursorLocked());
    // The left click came while DontRotate forbade the capture. It is remembered, so lifting the
    // restriction captures the mouse without another click.
    controller.DisableState(window);
    EXPECT_TRUE(Input::IsCursorLocked()) << "the click in the window counts";

    controller.Object().SetActive(false);
    EXPECT_FALSE(Input::IsCursorLocked());
    // The kind changes while the controller is inactive, so activating it again has to read the
    // new one.
    DeviceProfile::Current().kind = DeviceKind::Phone;
    controller.Object().SetActive(true);
    EXPECT_EQ(input.On(), "MRWE");
    EXPECT_FALSE(Input::IsCursorLocked()) << "fingers don't need it";
}

TEST_F(Controls, TheLobbyHidesTheCursorWhileTheViewTurns) {
    auto& controller = Enter<LobbyStateController>();
    InputListeneer::SetInputRotation({.lobbyCameraRotation = true});
    EXPECT_TRUE(Input::IsCursorLocked());
    InputListeneer::SetInputRotation({});
    EXPECT_FALSE(Input::IsCursorLocked());
    controller.EnableState(DontRotate);
    InputListeneer::SetInputRotation({.lobbyCameraRotation = true});
    EXPECT_FALSE(Input::IsCursorLocked());
}

}  // namespace
