/*
 * Turns SDL events into the engine's own. PassOn picks a handler by the event's type, and the
 * handler pushes its result to DeviceFeed or calls AppEvents or FrameLoop. Codes of keys and
 * buttons are mapped and go through Press; positions are scaled to the screen and flipped, so that
 * y counts up. Two things last from one event to the next: the latest tilts of the sticks, kept
 * per device, and whether the mouse has been elsewhere. Devices have to be opened when SDL
 * announces them, or their buttons and axes send nothing.
 */
#include "engine/window/WindowEvents.h"

#include "engine/draw/Screen.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/input/DeviceFeed.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <map>

namespace engine {

namespace {

// Set when the pointer enters the window or the window gains focus; cleared in WayOfMouse by the
// first movement that would otherwise have counted.
bool mouseWasElsewhere = false;  ///< since its last movement

// Needs the enumerators of Button to follow each other without gaps, in SDL's order, over each
// range that ButtonOfKey passes through here.
Button After(Button first, int steps) { return static_cast<Button>(static_cast<int>(first) + steps); }

// Goes by scancode, the place of a key on the keyboard, not the letter printed on it, so controls
// keep their places on other layouts. Keys without a counterpart give Button::None, which Press
// drops.
Button ButtonOfKey(const SDL_Keysym& pressed) {
    const SDL_Scancode key = pressed.scancode;
    // SDL numbers A to Z in a row: D is 3 after A, so it becomes the third enumerator after
    // Button::A.
    if (key >= SDL_SCANCODE_A && key <= SDL_SCANCODE_Z) return After(Button::A, key - SDL_SCANCODE_A);
    if (key >= SDL_SCANCODE_1 && key <= SDL_SCANCODE_9) return After(Button::Digit1, key - SDL_SCANCODE_1);
    if (key >= SDL_SCANCODE_F1 && key <= SDL_SCANCODE_F12) return After(Button::F1, key - SDL_SCANCODE_F1);
    switch (key) {
        // In SDL's numbering 0 comes after 9, not before 1, so it can't be part of the range
        // above.
        case SDL_SCANCODE_0: return Button::Digit0;
        case SDL_SCANCODE_ESCAPE:
        // Android's back button arrives as this key.
        case SDL_SCANCODE_AC_BACK: return Button::Escape;
        case SDL_SCANCODE_TAB: return Button::Tab;
        case SDL_SCANCODE_RETURN:
        case SDL_SCANCODE_KP_ENTER: return Button::Enter;
        case SDL_SCANCODE_SPACE: return Button::Space;
        case SDL_SCANCODE_BACKSPACE: return Button::Backspace;
        case SDL_SCANCODE_DELETE: return Button::Delete;
        case SDL_SCANCODE_HOME: return Button::Home;
        case SDL_SCANCODE_END: return Button::End;
        case SDL_SCANCODE_PAGEUP: return Button::PageUp;
        case SDL_SCANCODE_PAGEDOWN: return Button::PageDown;
        case SDL_SCANCODE_UP: return Button::UpArrow;
        case SDL_SCANCODE_DOWN: return Button::DownArrow;
        case SDL_SCANCODE_LEFT: return Button::LeftArrow;
        case SDL_SCANCODE_RIGHT: return Button::RightArrow;
        case SDL_SCANCODE_LSHIFT: return Button::LeftShift;
        case SDL_SCANCODE_RSHIFT: return Button::RightShift;
        case SDL_SCANCODE_LCTRL: return Button::LeftCtrl;
        // The scancode stays that of Caps Lock even if the system has it remapped to Ctrl; only
        // the symbol tells. Without the remapping the key does nothing here.
        case SDL_SCANCODE_CAPSLOCK: return pressed.sym == SDLK_LCTRL ? Button::LeftCtrl : Button::None;
        case SDL_SCANCODE_RCTRL: return Button::RightCtrl;
        case SDL_SCANCODE_LALT: return Button::LeftAlt;
        case SDL_SCANCODE_RALT: return Button::RightAlt;
        case SDL_SCANCODE_GRAVE: return Button::Backquote;
        case SDL_SCANCODE_MINUS: return Button::Minus;
        case SDL_SCANCODE_EQUALS: return Button::Equals;
        case SDL_SCANCODE_LEFTBRACKET: return Button::LeftBracket;
        case SDL_SCANCODE_RIGHTBRACKET: return Button::RightBracket;
        case SDL_SCANCODE_BACKSLASH: return Button::Backslash;
        case SDL_SCANCODE_SEMICOLON: return Button::Semicolon;
        case SDL_SCANCODE_APOSTROPHE: return Button::Quote;
        case SDL_SCANCODE_COMMA: return Button::Comma;
        case SDL_SCANCODE_PERIOD: return Button::Period;
        case SDL_SCANCODE_SLASH: return Button::Slash;
        default: return Button::None;
    }
}

Button ButtonOfMouse(int button) {
    switch (button) {
        case SDL_BUTTON_LEFT: return Button::MouseLeft;
        case SDL_BUTTON_RIGHT: return Button::MouseRight;
        case SDL_BUTTON_MIDDLE: return Button::MouseMiddle;
        default: return Button::None;
    }
}

// Named by place, not by label: A is the lower of the four face buttons. The triggers are missing
// because SDL reports them as axes, which PassOnAxis handles.
Button ButtonOfGamepad(int button) {
    switch (button) {
        case SDL_CONTROLLER_BUTTON_A: return Button::GamepadSouth;
        case SDL_CONTROLLER_BUTTON_B: return Button::GamepadEast;
        case SDL_CONTROLLER_BUTTON_X: return Button::GamepadWest;
        case SDL_CONTROLLER_BUTTON_Y: return Button::GamepadNorth;
        case SDL_CONTROLLER_BUTTON_DPAD_UP: return Button::DpadUp;
        case SDL_CONTROLLER_BUTTON_DPAD_DOWN: return Button::DpadDown;
        case SDL_CONTROLLER_BUTTON_DPAD_LEFT: return Button::DpadLeft;
        case SDL_CONTROLLER_BUTTON_DPAD_RIGHT: return Button::DpadRight;
        case SDL_CONTROLLER_BUTTON_LEFTSTICK: return Button::LeftStickPress;
        case SDL_CONTROLLER_BUTTON_RIGHTSTICK: return Button::RightStickPress;
        case SDL_CONTROLLER_BUTTON_LEFTSHOULDER: return Button::LeftShoulder;
        case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER: return Button::RightShoulder;
        case SDL_CONTROLLER_BUTTON_START: return Button::GamepadStart;
        case SDL_CONTROLLER_BUTTON_BACK: return Button::GamepadSelect;
        default: return Button::None;
    }
}

// The one place that filters out Button::None, so the mapping functions can return it for whatever
// they don't know and callers needn't check.
void Press(Button button, bool isDown) {
    if (button != Button::None) DeviceFeed::Push(ButtonEvent{button, isDown});
}

/// From the window's units, which count down from the top, to the screen's pixels.
Vector2 ToPixels(SDL_Window* window, float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // The window's units can differ from pixels on dense displays, hence the way through a
    // fraction. In a 1280x720 window on a 2560x1440 screen, (320, 180) becomes (0.25, 0.75) and
    // then (640, 1080).
    return Vector2(x / float(width), 1 - y / float(height)) * Screen::Size();
}

/// From SDL's axes, of which the second counts down. Of several devices, the stick that is tilted most counts: even an
/// idle one reports its noise.
void PassOnStick(Stick stick, SDL_JoystickID device, int16_t right, int16_t down) {
    // Never destroyed, so it doesn't depend on the order of destruction at exit.
    static auto& sticks = *new std::map<Stick, std::map<SDL_JoystickID, Vector2>>;
    auto& tilts = sticks[stick];
    // An axis runs from -32768 to 32767, so one end would come out slightly beyond 1; the clamps
    // cut that off. The negative divisor flips the second axis: 32767, fully down, gives -1.
    tilts[device] = {std::max(float(right) / 32767, -1.f), std::min(float(down) / -32767, 1.f)};
    // There is always an entry, as this device's was just written. If it reports 0.02 while
    // another is held at 0.9, the event repeats the 0.9.
    const auto most = std::ranges::max_element(tilts, {}, [](const auto& entry) { return Length(entry.second); });
    DeviceFeed::Push(StickEvent{stick, most->second});
}

void PassOnAxis(const SDL_ControllerAxisEvent& event) {
    // A trigger runs from 0 to 32767, so it counts as pressed from about half way.
    constexpr int pulled = 16384;
    SDL_GameController* gamepad = SDL_GameControllerFromInstanceID(event.which);
    // An event carries one axis only. Both are read from the gamepad, so that a move along x
    // doesn't lose the tilt along y.
    const auto axis = [&](SDL_GameControllerAxis which) { return SDL_GameControllerGetAxis(gamepad, which); };
    switch (event.axis) {
        case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return Press(Button::LeftTrigger, event.value > pulled);
        case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return Press(Button::RightTrigger, event.value > pulled);
        case SDL_CONTROLLER_AXIS_LEFTX:
        case SDL_CONTROLLER_AXIS_LEFTY:
            return PassOnStick(Stick::GamepadLeft, event.which, axis(SDL_CONTROLLER_AXIS_LEFTX),
                               axis(SDL_CONTROLLER_AXIS_LEFTY));
        default:
            return PassOnStick(Stick::GamepadRight, event.which, axis(SDL_CONTROLLER_AXIS_RIGHTX),
                               axis(SDL_CONTROLLER_AXIS_RIGHTY));
    }
}

/// SDL leaves sticks and triggers where they were when the device came.
void LetGo(SDL_JoystickID device) {
    // A zero tilt takes the device out of the contest in PassOnStick: the stick then follows
    // whichever other device is tilted most, or rests at zero.
    for (Stick stick : {Stick::GamepadLeft, Stick::GamepadRight, Stick::Joystick}) PassOnStick(stick, device, 0, 0);
    for (Button trigger : {Button::LeftTrigger, Button::RightTrigger}) Press(trigger, false);
}

/// For SDL a gamepad is a joystick too, and sends these events beside its own.
void PassOnJoystick(const SDL_Event& event) {
    const SDL_JoystickID id = event.jaxis.which;  // all of these events have it in this place
    // Otherwise one push of a gamepad's stick would count twice, as Stick::GamepadLeft and as
    // Stick::Joystick.
    if (SDL_GameControllerFromInstanceID(id)) return;
    SDL_Joystick* joystick = SDL_JoystickFromInstanceID(id);
    switch (event.type) {
        case SDL_JOYAXISMOTION:
            return PassOnStick(Stick::Joystick, id, SDL_JoystickGetAxis(joystick, 0), SDL_JoystickGetAxis(joystick, 1));
        case SDL_JOYHATMOTION: {
            // The hat's value is a set of bits, so diagonals have two of them: right and up
            // together give (1, 1), and the centre, with none, gives (0, 0).
            const auto is = [&](int direction) { return float((event.jhat.value & direction) != 0); };
            const Vector2 tilt{is(SDL_HAT_RIGHT) - is(SDL_HAT_LEFT), is(SDL_HAT_UP) - is(SDL_HAT_DOWN)};
            return DeviceFeed::Push(StickEvent{Stick::JoystickHat, tilt});
        }
        default:
            // Only the first button of a plain joystick is used; the others are ignored.
            if (event.jbutton.button == 0) Press(Button::JoystickTrigger, event.type == SDL_JOYBUTTONDOWN);
    }
}

/// The way of the mouse since its last event, but for what it did elsewhere: it must not turn a player's view.
Vector2 WayOfMouse(const SDL_MouseMotionEvent& motion, SDL_Window* window) {
    const bool isMoving = motion.xrel != 0 || motion.yrel != 0;
    // The exchange must stay last: events without movement or focus then leave the mark alone, and
    // it is the first real movement that gets swallowed. A pointer that left on the left and came
    // back on the right would otherwise report a jump across the whole window.
    if (!isMoving || !AppEvents::IsFocused() || std::exchange(mouseWasElsewhere, false)) return {0, 0};
    if (SDL_GetRelativeMouseMode()) return Vector2(motion.xrel, -motion.yrel);  // as its device counts, not in pixels
    // The previous position is the current one less the movement; the difference of the two is in
    // screen pixels with y up. With a 1280x720 window and a 2560x1440 screen, a movement of (10,
    // 5) becomes (20, -10).
    return ToPixels(window, float(motion.x), float(motion.y)) -
           ToPixels(window, float(motion.x - motion.xrel), float(motion.y - motion.yrel));
}

}  // namespace

// Expects one event at a time, in the order SDL delivers them; types without a case are ignored.
void PassOn(const SDL_Event& event, SDL_Window* window) {
    auto finger = [&](TouchPhase phase) {
        // SDL gives fingers as fractions of the window from 0 to 1, so unlike in ToPixels there is
        // no window size to divide by. On a 1920x1080 screen (0.25, 0.1) becomes (480, 972).
        Vector2 position = Vector2(event.tfinger.x, 1 - event.tfinger.y) * Screen::Size();
        DeviceFeed::Push(TouchEvent{static_cast<int>(event.tfinger.fingerId), phase, position});
    };
    switch (event.type) {
        case SDL_QUIT: return FrameLoop::Quit();
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
                case SDL_WINDOWEVENT_ENTER: mouseWasElsewhere = true; return;
                // The mark is set before the focus changes, so the first movement after a switch
                // back from another program doesn't count.
                case SDL_WINDOWEVENT_FOCUS_GAINED: mouseWasElsewhere = true; return AppEvents::ChangeFocus(true);
                case SDL_WINDOWEVENT_FOCUS_LOST: return AppEvents::ChangeFocus(false);
                default: return;
            }

        case SDL_KEYDOWN: return Press(ButtonOfKey(event.key.keysym), true);
        case SDL_KEYUP: return Press(ButtonOfKey(event.key.keysym), false);
        case SDL_TEXTINPUT: return DeviceFeed::Push(TextEvent{event.text.text});

        case SDL_MOUSEMOTION: {
            const Vector2 position = ToPixels(window, float(event.motion.x), float(event.motion.y));
            // The position is passed on even when the way is zero, so the pointer stays right
            // without focus or after a return.
            return DeviceFeed::Push(MouseEvent{position, WayOfMouse(event.motion, window)});
        }
        case SDL_MOUSEBUTTONDOWN: return Press(ButtonOfMouse(event.button.button), true);
        case SDL_MOUSEBUTTONUP: return Press(ButtonOfMouse(event.button.button), false);
        // The precise values keep the fractions of a step that touchpads and smooth wheels report.
        case SDL_MOUSEWHEEL: return DeviceFeed::Push(ScrollEvent{{event.wheel.preciseX, event.wheel.preciseY}});

        case SDL_FINGERDOWN: return finger(TouchPhase::Began);
        case SDL_FINGERMOTION: return finger(TouchPhase::Moved);
        case SDL_FINGERUP: return finger(TouchPhase::Ended);

        // In the two events for added devices `which` is an index into the list of devices, as the
        // open functions want it; elsewhere it is an instance id.
        case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(event.cdevice.which); return;
        case SDL_CONTROLLERBUTTONDOWN: return Press(ButtonOfGamepad(event.cbutton.button), true);
        case SDL_CONTROLLERBUTTONUP: return Press(ButtonOfGamepad(event.cbutton.button), false);
        case SDL_CONTROLLERAXISMOTION: return PassOnAxis(event.caxis);

        case SDL_JOYDEVICEADDED:
            // Gamepads are announced here as well, but the case for controllers opens those.
            if (!SDL_IsGameController(event.jdevice.which)) SDL_JoystickOpen(event.jdevice.which);
            return;
        // SDL sends this for gamepads too, so one case serves both kinds. Here `which` is the
        // instance id, the same key that PassOnStick stored the tilts under.
        case SDL_JOYDEVICEREMOVED: return LetGo(event.jdevice.which);
        case SDL_JOYAXISMOTION:
        case SDL_JOYHATMOTION:
        case SDL_JOYBUTTONDOWN:
        case SDL_JOYBUTTONUP: return PassOnJoystick(event);
        default: return;
    }
}

}  // namespace engine
