// Opens an offscreen window, and injects the events that the system would send.
#include "engine/window/Window.h"

#include "engine/draw/Screen.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/input/Input.h"
#include "tests/support/Frames.h"

#include <SDL2/SDL.h>

#include <cstdlib>

namespace engine {
namespace {

// With all three variables unset SDL has no display to find, whatever the machine offers. The
// clipboard must still keep its text inside the program.
TEST(Window, StaysClosedWithoutADisplay) {
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_FALSE(Window::Open({.title = "Test"}));
    Clipboard::SetText("kept");
    EXPECT_EQ(Clipboard::Text(), "kept");
}

class OpenWindow : public testing::Test {
protected:
    OpenWindow() {
        // SDL reads the variable when its video part starts, so it has to be set before Open.
        setenv("SDL_VIDEODRIVER", "offscreen", true);
        EXPECT_TRUE(Window::Open({.title = "Test", .width = 320, .height = 200}));
        frames.Run(2);
    }

    // Clears the event, lets fill set just the fields that matter, and queues it. SDL copies the
    // event, so the local may go; the engine sees it in the next frames.Run.
    template <class Fill>
    void Report(uint32_t type, Fill fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    }

    test::Frames frames;
};

TEST_F(OpenWindow, HandsTheDevicesOn) {
    EXPECT_EQ(Screen::Size(), Vector2(320, 200));
    Report(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.scancode = SDL_SCANCODE_W; });
    // The position says Caps Lock while the layout says left Ctrl; the check below expects the
    // layout to win for this key.
    Report(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym = {SDL_SCANCODE_CAPSLOCK, SDLK_LCTRL, {}, {}}; });
    Report(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_ENTER; });
    Report(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.xrel = 1; });  // the way to where it has entered
    Report(SDL_MOUSEMOTION, [](SDL_Event& event) {
        event.motion.x = 100;
        event.motion.y = 50;
        event.motion.xrel = 10;
        event.motion.yrel = 5;
    });
    Report(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) { event.button.button = SDL_BUTTON_RIGHT; });
    // Sets the whole steps and the precise value alike, so the result is -2 whichever of them is
    // read.
    Report(SDL_MOUSEWHEEL, [](SDL_Event& event) { event.wheel.preciseY = event.wheel.y = -2; });
    Report(SDL_FINGERDOWN, [](SDL_Event& event) {
        event.tfinger.fingerId = 7;
        // SDL gives touches as fractions of the window, from the top: 0.5 * 320 = 160, and (1 -
        // 0.25) * 200 = 150 from the bottom.
        event.tfinger.x = 0.5f;
        event.tfinger.y = 0.25f;
    });
    frames.Run(1);
    EXPECT_TRUE(Input::WentDown(Button::W));
    EXPECT_TRUE(Input::WentDown(Button::LeftCtrl)) << "where the layout has it on Caps Lock";
    EXPECT_TRUE(Input::IsHeld(Button::MouseRight));
    // The engine counts y upwards: 200 - 50 = 150, and a motion of 5 downwards becomes -5.
    EXPECT_TRUE(Same(Input::MousePosition(), {100, 150}));
    // The first motion after entering is left out, otherwise x would be 11.
    EXPECT_TRUE(Same(Input::MouseDelta(), {10, -5}));
    EXPECT_EQ(Input::Scroll().y, -2);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_TRUE(Same(Input::Touches()[0].position, {160, 150}));
}

TEST_F(OpenWindow, AJoystickIsNoGamepad) {
    // SDL drops joystick input while no window has the focus unless this hint is set.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    const auto attach = [&](SDL_JoystickType type) {
        const int device = SDL_JoystickAttachVirtual(type, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 1);
        frames.Run(2);
        // Finds only joysticks that are already open, so the engine must have opened the device
        // within the two frames above. Otherwise the result is null and the assertion below stops
        // the test.
        return SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(device));
    };
    SDL_Joystick* joystick = attach(SDL_JOYSTICK_TYPE_FLIGHT_STICK);
    SDL_Joystick* gamepad = attach(SDL_JOYSTICK_TYPE_GAMECONTROLLER);
    ASSERT_TRUE(joystick && gamepad);

    // SDL reports a stick pushed forward as negative, so the lowest value becomes a tilt of +1 in
    // y.
    SDL_JoystickSetVirtualAxis(joystick, 1, -32768);
    SDL_JoystickSetVirtualHat(joystick, 0, SDL_HAT_RIGHT);
    SDL_JoystickSetVirtualButton(joystick, 0, 1);
    frames.Run(1);
    EXPECT_EQ(Input::Tilt(Stick::Joystick), Vector2(0, 1));
    EXPECT_EQ(Input::Tilt(Stick::JoystickHat), Vector2(1, 0));
    EXPECT_TRUE(Input::IsHeld(Button::JoystickTrigger) && !Input::IsHeld(Button::GamepadSouth));

    // Only the button is let go. The axis stays pushed, which shows further down that the
    // gamepad's input does not disturb the joystick's.
    SDL_JoystickSetVirtualButton(joystick, 0, 0);
    SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_LEFTX, -32768);
    SDL_JoystickSetVirtualButton(gamepad, SDL_CONTROLLER_BUTTON_A, 1);
    frames.Run(1);
    EXPECT_EQ(Input::Tilt(Stick::GamepadLeft), Vector2(-1, 0));
    EXPECT_EQ(Input::Tilt(Stick::Joystick), Vector2(0, 1));
    EXPECT_TRUE(Input::IsHeld(Button::GamepadSouth) && !Input::IsHeld(Button::JoystickTrigger));

    SDL_Joystick* idle = attach(SDL_JOYSTICK_TYPE_GAMECONTROLLER);
    // 300 of 32768 is less than one percent, the noise of a stick at rest. A second gamepad like
    // this must not take the tilt away from the one in use.
    SDL_JoystickSetVirtualAxis(idle, SDL_CONTROLLER_AXIS_LEFTX, 300);
    frames.Run(1);
    EXPECT_EQ(Input::Tilt(Stick::GamepadLeft), Vector2(-1, 0));

    // For a removal SDL puts the instance id into which. The tilt must fall back to zero, although
    // the removed gamepad's axis was never released.
    Report(SDL_JOYDEVICEREMOVED, [&](SDL_Event& event) { event.jdevice.which = SDL_JoystickInstanceID(gamepad); });
    frames.Run(1);
    EXPECT_EQ(Input::Tilt(Stick::GamepadLeft), Vector2(0, 0));
}

TEST_F(OpenWindow, TheMouseTurnsNothingWhileItIsElsewhere) {
    // Sends the window events, then one motion of 10, and tells whether that motion reached the
    // engine's delta.
    const auto moved = [&](std::initializer_list<SDL_WindowEventID> before) {
        for (SDL_WindowEventID id : before) {
            Report(SDL_WINDOWEVENT, [&](SDL_Event& event) { event.window.event = uint8_t(id); });
        }
        Report(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.xrel = 10; });
        frames.Run(1);
        return Input::MouseDelta().x != 0;
    };
    EXPECT_FALSE(moved({SDL_WINDOWEVENT_ENTER})) << "the way from where it left the window";
    EXPECT_TRUE(moved({}));
    EXPECT_FALSE(moved({SDL_WINDOWEVENT_FOCUS_LOST})) << "over a window in the background";
    Report(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED; });
    // A motion of zero must not use up the one that is skipped after the focus returns: the next
    // real motion, in the same frame, is still left out.
    Report(SDL_MOUSEMOTION, [](SDL_Event&) {});
    EXPECT_FALSE(moved({})) << "the way back to where the system has left it";
    EXPECT_TRUE(moved({}));
}

TEST_F(OpenWindow, ACapturedMouseComesBackWhereItDoesNoHarm) {
    // Puts the mouse near a corner, captures it for one frame and returns where it is two frames
    // after its release.
    const auto comesBackTo = [&] {
        SDL_WarpMouseInWindow(SDL_GL_GetCurrentWindow(), 300, 190);
        Input::LockCursor(true);
        frames.Run(1);
        Input::LockCursor(false);
        frames.Run(2);
        return Input::MousePosition();
    };
    // Without a button held it comes back in the middle of the window of 320 by 200.
    EXPECT_TRUE(Same(comesBackTo(), {160, 100}));
    Report(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) { event.button.button = SDL_BUTTON_RIGHT; });
    frames.Run(1);
    // With the right button down it returns to where it was captured; 190 from the top is 200 -
    // 190 = 10 from the bottom.
    EXPECT_TRUE(Same(comesBackTo(), {300, 10})) << "after looking around";
}

TEST_F(OpenWindow, TheScreenGrowsWithIt) {
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 640, 480);
    // Screen takes over the new size only when a frame has run.
    frames.Run(1);
    EXPECT_EQ(Screen::Size(), Vector2(640, 480));
}

TEST_F(OpenWindow, TellsOfFocusAndEnd) {
    Report(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_FOCUS_LOST; });
    frames.Run(1);
    EXPECT_FALSE(AppEvents::IsFocused());
    Report(SDL_QUIT, [](SDL_Event&) {});
    frames.Run(1);
    EXPECT_TRUE(FrameLoop::IsQuitting());
}

}  // namespace
}  // namespace engine
