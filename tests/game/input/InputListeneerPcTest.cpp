/*
 * Feeds raw keyboard, mouse, gamepad and joystick events into the listener for a PC and checks the
 * input records that come out. The fixture creates the listener through its initializer; Feed
 * queues events and runs one frame, after which the static records of InputListeneer hold the
 * result. The four input groups start switched off, so a test that looks at motion, rotation,
 * weapons or environment calls SwitchAll first, while the main control record works without it.
 * Handlers are told of changes, not of frames, which is why some tests collect what they are told
 * and others read the records.
 */
#include "game/input/InputListeneerPc.h"

#include "engine/device/DeviceProfile.h"
#include "engine/input/DeviceFeed.h"
#include "engine/ui/WidgetKit.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/PlayerInput.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;

class KeysAndMouse : public testing::Test {
protected:
    KeysAndMouse() {
        DeviceProfile::Current().kind = DeviceKind::Pc;
        auto& initializer = SceneObject::Create("Input").Add<InputListenerInitializer>();
        EXPECT_FALSE(initializer.IsInitialized());
        initializer.Init();
        EXPECT_TRUE(initializer.IsInitialized());
    }

    void SwitchAll(bool enabled) {
        // The four values of PlayerInputType are addressed by number, so a new group has to raise
        // this limit. The frame afterwards lets the listener fill its records from keys that are
        // already down.
        for (int type = 0; type < 4; ++type) InputListeneer::Switch(PlayerInputType(type), enabled);
        frames.Run(1);
    }
    void Feed(std::initializer_list<DeviceEvent> events) {
        // The events share one frame. A test that needs a press and its release in different
        // frames has to call Feed twice.
        for (const DeviceEvent& event : events) DeviceFeed::Push(event);
        frames.Run(1);
    }
    static ButtonEvent Down(Button button) { return {button, true}; }
    static ButtonEvent Up(Button button) { return {button, false}; }

    test::Frames frames;
    test::LogRecorder log;
};

TEST_F(KeysAndMouse, AHeldKeyIsToldByItsEdges) {
    SwitchAll(true);
    std::vector<InputButton> jumps;
    auto subscription =
        InputListeneer::OnUpdateInputMotion().Subscribe([&](const InputMotion& input) { jumps.push_back(input.jump); });
    Feed({Down(Button::Space)});
    EXPECT_TRUE(InputListeneer::InputMainControol().respawn) << "the key has two meanings";
    frames.Run(5);
    Feed({Up(Button::Space)});
    frames.Run(5);
    // Twelve frames give four records: the first frame of the press, the held state, the release
    // and the empty state. Frames in which nothing changes aren't told.
    const std::vector<InputButton> held{{.pressDown = true, .pressed = true}, {.pressed = true}, {.pressUp = true}, {}};
    EXPECT_EQ(jumps, held);

    jumps.clear();
    Feed({Down(Button::Space), Up(Button::Space)});
    frames.Run(3);
    // Press and release arrive together but are spread over two frames, so code that looks once a
    // frame can't miss the tap. The held record in between is left out.
    const std::vector<InputButton> tapped{{.pressDown = true, .pressed = true}, {.pressUp = true}, {}};
    EXPECT_EQ(jumps, tapped) << "also within one frame";
}

TEST_F(KeysAndMouse, EveryDeviceFillsTheSameRecords) {
    SwitchAll(true);
    Feed({Down(Button::W), Down(Button::RightArrow), Down(Button::MouseRight), ScrollEvent{{0, -2}},
          MouseEvent{{500, 500}, {50, 100}}, Down(Button::E), Down(Button::Digit4)});
    // Two keys at right angles give a vector of length 1, about 0.71 on each axis, so walking
    // diagonally isn't faster.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, Vector2(std::sqrt(0.5f))));
    // The mouse gives 0.12 for a unit of movement with the axes exchanged: 100 up is -12 around x,
    // 50 to the right is 6 around y.
    EXPECT_TRUE(Same(InputListeneer::InputRotation().rotate, {-12, 6}));
    EXPECT_TRUE(InputListeneer::InputRotation().lobbyCameraRotation);
    EXPECT_TRUE(InputListeneer::InputWeapons().altAction.pressDown);
    EXPECT_TRUE(InputListeneer::InputWeapons().weapon4);
    // Two notches were turned, but one frame tells one of them.
    EXPECT_EQ(InputListeneer::InputWeapons().scroll, -1);
    EXPECT_TRUE(InputListeneer::InputEnvironment().interaction);

    Feed({Up(Button::W), Up(Button::RightArrow), StickEvent{Stick::GamepadLeft, {0, 0.4f}},
          StickEvent{Stick::GamepadRight, {1, 0}}, Down(Button::GamepadSouth), Down(Button::GamepadWest)});
    // A stick gives a direction at full length: 0.4 forward counts as 1.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, {0, 1}));
    EXPECT_TRUE(Same(InputListeneer::InputRotation().rotate, {0, InputListeneerPc::LookCoefficient}));
    EXPECT_TRUE(InputListeneer::InputMotion().jump.pressDown && InputListeneer::InputWeapons().attack.pressDown);

    // The attack button has to come up in a frame of its own. Otherwise attack would still be
    // held, and the trigger below couldn't show a fresh pressDown.
    Feed({StickEvent{Stick::GamepadLeft, {0, 0}}, StickEvent{Stick::GamepadRight, {0, 0}}, Up(Button::GamepadWest)});
    Feed({StickEvent{Stick::Joystick, {0.6f, 0}}, StickEvent{Stick::JoystickHat, {0, 1}},
          Down(Button::JoystickTrigger)});
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(1, 0));
    EXPECT_TRUE(Same(InputListeneer::InputRotation().rotate, {-InputListeneerPc::LookCoefficient, 0}));
    EXPECT_TRUE(InputListeneer::InputWeapons().attack.pressDown);
}

TEST_F(KeysAndMouse, OnlyTheMenuKeysAlwaysWork) {
    const auto pressAll = [this] {
        Feed({Down(Button::W), Down(Button::LeftShift), Down(Button::C), Down(Button::Space), Down(Button::MouseRight),
              Down(Button::E), Down(Button::Escape), MouseEvent{{0, 0}, {9, 9}}});
    };
    pressAll();
    EXPECT_EQ(InputListeneer::InputMotion(), InputMotion{});
    EXPECT_EQ(InputListeneer::InputRotation(), InputRotation{});
    EXPECT_EQ(InputListeneer::InputWeapons(), InputWeapons{});
    EXPECT_EQ(InputListeneer::InputEnvironment(), InputEnvironment{});
    EXPECT_TRUE(InputListeneer::InputMainControol().escape);

    SwitchAll(true);
    // Keys held since before the switch count as pressed but without pressDown. Space is held as
    // well and is missing here, because jumping needs a new press.
    const InputMotion goesOn{.move = {0, 1}, .sprint = {.pressed = true}, .crouch = {.pressed = true}};
    const InputWeapons aims{.altAction = {.pressed = true}};
    EXPECT_EQ(InputListeneer::InputMotion(), goesOn) << "who holds the keys already, but jumps with a new press";
    EXPECT_EQ(InputListeneer::InputWeapons(), aims);
    SwitchAll(false);
    EXPECT_EQ(InputListeneer::InputMotion(), InputMotion{});
}

TEST_F(KeysAndMouse, TheWheelIsToldByWholeNotches) {
    int changes = 0;
    auto subscription = InputListeneer::OnUpdateInputWeapons().Subscribe(
        [&](const InputWeapons& input) { changes += int(input.scroll); });
    const auto changesBy = [&](std::initializer_list<float> turns) {
        changes = 0;
        for (const float notches : turns) Feed({ScrollEvent{{0, notches}}});
        // Gives notches that are still waiting the frames they need to be told.
        frames.Run(10);
        return changes;
    };
    SwitchAll(true);
    EXPECT_EQ(changesBy({1, 1}), 2);
    EXPECT_EQ(changesBy({-2}), -2);
    // Parts of a notch are kept until they make a whole one: 0.3 + 0.3 + 0.4 gives 1. The 0.5 in
    // the next call stays behind as a remainder.
    EXPECT_EQ(changesBy({0.3f, 0.3f, 0.4f}), 1);
    EXPECT_EQ(changesBy({0.5f}), 0);
    SwitchAll(false), SwitchAll(true);
    EXPECT_EQ(changesBy({0.5f}), 0) << "the other half was before a menu";
    // Forty notches at one time are cut off to a few, or the weapons would go on changing long
    // after the wheel has stopped.
    EXPECT_LT(changesBy({40}), 5) << "a wheel that spins freely";
}

TEST_F(KeysAndMouse, CapturingTheMouseDoesNotTurnTheView) {
    SwitchAll(true);
    const MouseEvent jump{{0, 0}, {300, 0}}, move{{0, 0}, {10, 0}};
    Input::LockCursor(true);
    // The first movement after the capture is dropped however late it comes, so waiting some
    // frames doesn't use up the exception.
    frames.Run(3);
    Feed({jump});
    EXPECT_EQ(InputListeneer::InputRotation().rotate, Vector2(0));
    Feed({move});
    // The second movement counts in full: 10 * 0.12 = 1.2.
    EXPECT_TRUE(Same(InputListeneer::InputRotation().rotate, {0, 1.2f}));
}

TEST_F(KeysAndMouse, AListenerThatFailsStopsNothing) {
    auto failing = InputListeneer::OnUpdateMainControol().Subscribe([](auto&) { throw std::runtime_error("no map"); });
    Feed({Down(Button::Tab)});
    EXPECT_TRUE(log.Contains("no map"));
    // The exception was caught and logged in the frame before, so the listener still runs and
    // notices the release.
    Feed({Up(Button::Tab)});
    EXPECT_TRUE(InputListeneer::InputMainControol().tab.pressUp);
}

TEST_F(KeysAndMouse, EnterPressedTwiceByHabitCountsOnce) {
    // The wait is measured from the last press, even one that didn't count. The press after 0.2
    // comes over 0.3 after the counted one and is still ignored, because the ignored press lies
    // between them.
    for (const auto& [pause, counts] : {std::pair(1.0, true), {0.1, false}, {0.2, false}, {0.3, true}}) {
        frames.Run(1, pause);
        Feed({Down(Button::Enter), Up(Button::Enter)});
        EXPECT_EQ(InputListeneer::InputMainControol().chat, counts) << pause;
    }
    const auto typeAndEnter = [this] {
        Feed({TextEvent{"w"}, Down(Button::Enter), Up(Button::Enter)});
        return InputListeneer::InputMainControol().chat;
    };
    // The last Enter was a moment ago. Without a text field in use, a typed letter doesn't end the
    // wait.
    EXPECT_FALSE(typeAndEnter()) << "a held key repeats its letter";
    SceneObject::Create("Events").Add<EventSystem>();
    WidgetKit(Theme{}).Input(Canvas::Create("Screen", {1000, 1000}).Object(), "Chat", "", Placement::Fill()).Activate();
    EXPECT_TRUE(typeAndEnter()) << "a short message, typed fast";
}

TEST_F(KeysAndMouse, TypedLettersAreNoMenuKeys) {
    SceneObject::Create("Events").Add<EventSystem>();
    SceneObject& screen = Canvas::Create("Screen", {1000, 1000}).Object();
    InputField& name = WidgetKit(Theme{}).Input(screen, "Name", "", Placement::Fill());
    name.Activate();
    // P otherwise means escape, as the end of the test shows, but an active field keeps letters
    // for itself.
    Feed({Down(Button::P), Down(Button::Q)});
    EXPECT_EQ(InputListeneer::InputMainControol(), InputMainControol{});
    Feed({Up(Button::P), Down(Button::Escape), Up(Button::Escape)});
    EXPECT_TRUE(InputListeneer::InputMainControol().escape);
    name.Activate();
    Feed({Down(Button::C)});
    name.Deactivate();
    SwitchAll(true);
    // Other keys held across a switch go on, but C went down as text, so it must be released
    // before it can mean crouch.
    EXPECT_FALSE(InputListeneer::InputMotion().crouch.pressed) << "its finger is still on the last letter";
    Feed({Down(Button::P)});
    EXPECT_TRUE(InputListeneer::InputMainControol().escape);
}

TEST_F(KeysAndMouse, KeysCanBeNamed) {
    const PlayerInput& input = InputListeneerPc::PlayerInput();
    EXPECT_EQ(input.crouch.BindingText(), "C");
    EXPECT_EQ(input.interaction.BindingText(), "E");
}

}  // namespace
