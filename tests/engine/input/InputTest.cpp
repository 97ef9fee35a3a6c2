#include "engine/frame/AppEvents.h"
#include "engine/input/DeviceFeed.h"
#include "engine/input/InputActions.h"
#include "engine/input/ScreenKeyboard.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct InputTest : testing::Test {
    test::Frames frames;

    void Push(std::vector<DeviceEvent> events) {
        for (DeviceEvent& event : events) DeviceFeed::Push(std::move(event));
        frames.Run(1);
    }
    void Press(Button button) { Push({ButtonEvent{button, true}}); }
    void Release(Button button) { Push({ButtonEvent{button, false}}); }
};

TEST_F(InputTest, ButtonsStandStillForAFrame) {
    DeviceFeed::Push(ButtonEvent{Button::E, true});
    EXPECT_FALSE(Input::IsHeld(Button::E));
    frames.Run(1);
    EXPECT_TRUE(Input::IsHeld(Button::E) && Input::WentDown(Button::E) && !Input::WentUp(Button::E));
    Press(Button::E);
    EXPECT_TRUE(Input::IsHeld(Button::E) && !Input::WentDown(Button::E));
    Release(Button::E);
    EXPECT_TRUE(!Input::IsHeld(Button::E) && Input::WentUp(Button::E));
    Push({ButtonEvent{Button::E, true}, ButtonEvent{Button::E, false}});
    EXPECT_TRUE(!Input::IsHeld(Button::E) && Input::WentDown(Button::E) && Input::WentUp(Button::E));
}

TEST_F(InputTest, TypingKeepsItsOrderAndAnErrorLosesNothing) {
    std::vector<std::string> typed;
    Input::TextTyped().SubscribeForever([&](const std::string& text) {
        typed.push_back(text);
        throw std::runtime_error("no field");
    });
    Input::ButtonChanged().SubscribeForever([&](Button button, ButtonChange change) {
        typed.push_back(std::string(TextOf(button)) + (change == ButtonChange::Up ? " up" : ""));
    });
    ButtonEvent erase{Button::Backspace, true};
    Push({TextEvent{"ы"}, erase, erase, TextEvent{"b"}, ButtonEvent{Button::Backspace, false}});
    EXPECT_THAT(typed, ElementsAre("ы", "Backspace", "Backspace", "b", "Backspace up"));
}

TEST_F(InputTest, HeldKeysAreLetGoWithTheFocus) {
    Press(Button::W);
    AppEvents::ChangeFocus(false);
    frames.Run(1);
    EXPECT_FALSE(Input::IsHeld(Button::W));

    AppEvents::ChangeFocus(true);
    Press(Button::MouseLeft);
    EXPECT_TRUE(Input::WentDown(Button::FocusClick) && !Input::WentDown(Button::MouseLeft));
    frames.Run(1, 0.2);
    Release(Button::MouseLeft);
    EXPECT_FALSE(Input::WentUp(Button::MouseLeft));
    Press(Button::MouseLeft);
    EXPECT_TRUE(Input::IsHeld(Button::MouseLeft));
}

TEST_F(InputTest, TheMouseSumsItsWay) {
    Push({MouseEvent{{10, 20}, {2, 1}}, MouseEvent{{13, 20}, {3, 0}}, ScrollEvent{{0, -1}}});
    EXPECT_EQ(Input::MousePosition(), Vector2(13, 20));
    EXPECT_EQ(Input::MouseDelta(), Vector2(5, 1));
    EXPECT_EQ(Input::Scroll(), Vector2(0, -1));
    frames.Run(1);
    EXPECT_EQ(Input::MouseDelta() + Input::Scroll(), Vector2(0, 0));
}

TEST_F(InputTest, AShortTouchShowsBothItsEnds) {
    Push({TouchEvent{7, TouchPhase::Began, {5, 5}}, TouchEvent{7, TouchPhase::Moved, {6, 5}},
          TouchEvent{7, TouchPhase::Ended, {6, 5}}, TouchEvent{7, TouchPhase::Began, {9, 9}}});
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    frames.Run(1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_TRUE(Input::WentDown(Button::Tap));
    frames.Run(1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    EXPECT_EQ(Input::Touches()[0].position, Vector2(9, 9));
    frames.Run(1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Stationary);
    frames.Run(20);
    Push({TouchEvent{7, TouchPhase::Cancelled, {9, 9}}});
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
    EXPECT_FALSE(Input::WentDown(Button::Tap));
    frames.Run(1);
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, AFingerThatLandsAgainAtOnceStillLifts) {
    Push({TouchEvent{7, TouchPhase::Began, {5, 5}}});
    Push({TouchEvent{7, TouchPhase::Ended, {5, 5}}, TouchEvent{7, TouchPhase::Began, {9, 9}},
          TouchEvent{7, TouchPhase::Moved, {9, 8}}, TouchEvent{7, TouchPhase::Ended, {9, 8}}});
    for (const TouchPhase phase : {TouchPhase::Ended, TouchPhase::Began, TouchPhase::Ended}) {
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].phase, phase);
        frames.Run(1);
    }
    EXPECT_TRUE(Input::Touches().empty());
}

constexpr std::string_view actionsText = R"({
    "version": 1, "name": "Test",
    "schemes": {"Keyboard&Mouse": ["<Keyboard>", "<Mouse>"], "Gamepad": ["<Gamepad>"]},
    "maps": {
        "Movement": {
            "Move": {"kind": "vector", "processors": ["NormalizeVector2"], "bindings": [
                {"path": "<Gamepad>/leftStick", "schemes": ["Gamepad"]},
                {"path": "<XRController>/{Primary2DAxis}"},
                {"composite": "WASD", "schemes": ["Keyboard&Mouse"],
                 "up": ["<Keyboard>/w", "<Keyboard>/upArrow"], "down": ["<Keyboard>/s"],
                 "left": ["<Keyboard>/a"], "right": ["<Keyboard>/d"]}]},
            "Crouch": {"kind": "button", "bindings": [{"path": "<Keyboard>/leftCtrl"}, {"path": "<Keyboard>/c"}]}
        },
        "Weapons": {
            "Scroll": {"kind": "axis", "bindings": [{"path": "<Mouse>/scroll/y"}]},
            "Nothing": {"kind": "button", "bindings": []}
        }
    }})";

struct InputActionsTest : InputTest {
    InputActions actions{actionsText};
    InputActionMap& movement = actions["Movement"];
    InputAction& move = movement["Move"];
    InputAction& crouch = movement["Crouch"];
};

TEST_F(InputActionsTest, TheBindingsOfAButtonActAsOne) {
    movement.Enable();
    std::vector<ActionPhase> phases;
    crouch.Changed.SubscribeForever([&](const InputAction&, ActionPhase phase) { phases.push_back(phase); });
    Press(Button::C);
    EXPECT_TRUE(crouch.IsPressed() && crouch.WasPressed() && !crouch.WasReleased());
    Press(Button::LeftCtrl);
    EXPECT_FALSE(crouch.WasPressed());
    Release(Button::C);
    EXPECT_TRUE(crouch.IsPressed() && !crouch.WasReleased());
    Release(Button::LeftCtrl);
    EXPECT_TRUE(!crouch.IsPressed() && crouch.WasReleased());
    Push({ButtonEvent{Button::C, true}, ButtonEvent{Button::C, false}});
    EXPECT_TRUE(!crouch.IsPressed() && crouch.WasPressed() && crouch.WasReleased());
    using enum ActionPhase;
    EXPECT_THAT(phases, ElementsAre(Started, Performed, Cancelled, Started, Performed, Cancelled));
}

TEST_F(InputActionsTest, EnablingTakesOverValuesButNoButtons) {
    Push({ButtonEvent{Button::C, true}, ButtonEvent{Button::W, true}});
    EXPECT_EQ(move.Vector(), Vector2(0, 0));
    movement.Enable();
    EXPECT_EQ(move.Vector(), Vector2(0, 1));
    EXPECT_FALSE(crouch.IsPressed());
    Release(Button::C);
    EXPECT_FALSE(crouch.WasReleased());
    Press(Button::C);
    EXPECT_TRUE(crouch.IsPressed());
    movement.Disable();
    EXPECT_TRUE(!crouch.IsPressed() && !crouch.WasPressed() && !crouch.WasReleased());
    EXPECT_EQ(move.Vector(), Vector2(0, 0));
}

TEST_F(InputActionsTest, ValuesComeFromTheStrongestBinding) {
    movement.Enable();
    actions["Weapons"].Enable();
    Push({ButtonEvent{Button::UpArrow, true}, ButtonEvent{Button::D, true}, ScrollEvent{{0, -2}}});
    EXPECT_NEAR(Length(move.Vector()), 1, 1e-6);
    EXPECT_GT(move.Vector().x, 0.7f);
    EXPECT_EQ(actions["Weapons"]["Scroll"].Axis(), -2);

    actions.UseOnly("Gamepad");
    Push({StickEvent{Stick::GamepadLeft, {0.05f, 0}}});
    EXPECT_EQ(move.Vector(), Vector2(0, 0));
    Push({StickEvent{Stick::GamepadLeft, {-0.5f, 0}}});
    EXPECT_EQ(move.Vector(), Vector2(-1, 0));
}

TEST_F(InputActionsTest, NamesFailLoudlyAndBindingsHaveATextForThePlayer) {
    EXPECT_EQ(crouch.BindingText(), "Left Ctrl");
    EXPECT_THROW(actions["Weapons"]["Nothing"].BindingText(), std::out_of_range);
    EXPECT_THROW(movement["Jump"], std::out_of_range);
    EXPECT_THROW(Control::At("<Keyboard>/wasd"), std::invalid_argument);
    EXPECT_FALSE(Control::At("<XRController>/trigger"));
    Press(Button::DpadLeft);
    EXPECT_EQ(Control::At("<Gamepad>/dpad")->Vector(), Vector2(-1, 0));
    EXPECT_EQ(Control::At("<Gamepad>/dpad/left")->Amount(), 1);
}

TEST(ScreenKeyboard, EndsOnce) {
    auto first = ScreenKeyboard::Open("a");
    auto second = ScreenKeyboard::Open("b", {.asciiOnly = true});
    EXPECT_EQ(first->GetStatus(), ScreenKeyboard::Status::LostFocus);
    ScreenKeyboard::Shown()->text = "bc";
    second->End(ScreenKeyboard::Status::Cancelled);
    second->Close();
    EXPECT_EQ(second->GetStatus(), ScreenKeyboard::Status::Cancelled);
    EXPECT_EQ(second->text, "bc");
    EXPECT_FALSE(ScreenKeyboard::Shown());
}

}  // namespace
}  // namespace engine
