/*
 * Turns a binding path into something that can be read at any time. At settles once whether the
 * path means a button or a function that reads a vector, perhaps along one direction. Amount and
 * Vector then ask Input on each call, so a Control stores no input itself.
 */
#include "engine/input/Control.h"

#include "engine/input/Input.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

// Opposite buttons cancel out. Up and right together give (1, 1), which isn't shortened to length
// 1.
Vector2 ReadDpad() {
    auto amount = [](Button button) { return Input::IsHeld(button) ? 1.0f : 0.0f; };
    return {amount(Button::DpadRight) - amount(Button::DpadLeft), amount(Button::DpadUp) - amount(Button::DpadDown)};
}

// Gives each stick a function without parameters, as Source::read needs.
template <Stick stick>
Vector2 Tilt() {
    return Input::Tilt(stick);
}

struct Source {
    std::string_view path;
    Vector2 (*read)();
};
constexpr Source sources[] = {
    {"<Mouse>/position", &Input::MousePosition},
    {"<Mouse>/delta", &Input::MouseDelta},
    {"<Pointer>/delta", &Input::MouseDelta},
    {"<Mouse>/scroll", &Input::Scroll},
    {"<Gamepad>/leftStick", &Tilt<Stick::GamepadLeft>},
    {"<Gamepad>/rightStick", &Tilt<Stick::GamepadRight>},
    {"<Gamepad>/dpad", &ReadDpad},
    {"<Joystick>/stick", &Tilt<Stick::Joystick>},
    {"<Joystick>/{Hatswitch}", &Tilt<Stick::JoystickHat>},
};

// One-sided directions read 0 when pushed the other way; the axes keep their sign.
struct Direction {
    std::string_view name;
    Vector2 along;
    bool isOneSided;
};
constexpr Direction directions[] = {
    {"/x", {1, 0}, false},    {"/y", {0, 1}, false},    {"/up", {0, 1}, true},
    {"/down", {0, -1}, true}, {"/left", {-1, 0}, true}, {"/right", {1, 0}, true},
};

/// Controls named by usage, on any device.
constexpr std::pair<std::string_view, Button> purposes[] = {
    {"*/{Submit}", Button::Enter},
    {"*/{Cancel}", Button::Escape},
};

constexpr std::string_view knownDevices[] = {"<Keyboard>/", "<Mouse>/", "<Pointer>/", "<Gamepad>/", "<Joystick>/"};

}  // namespace

std::optional<Control> Control::At(std::string_view path) {
    Control control;
    control._button = ButtonAt(path);
    for (auto [purpose, button] : purposes) {
        if (path == purpose) control._button = button;
    }
    // Buttons go first: "<Gamepad>/leftStickPress" also begins with the path of the left stick,
    // and "<Gamepad>/dpad/up" with that of the D-pad.
    if (control._button != Button::None) return control;
    for (const Source& source : sources) {
        if (!path.starts_with(source.path)) continue;
        control._source = source.read;
        std::string_view rest = path.substr(source.path.size());
        if (rest.empty()) return control;
        for (const Direction& direction : directions) {
            if (rest != direction.name) continue;
            control._direction = direction.along;
            control._isOneSided = direction.isOneSided;
            return control;
        }
    }
    // An unknown name on a listed device throws, while an unlisted device, such as a touchscreen,
    // yields nothing.
    if (std::ranges::any_of(knownDevices, [&](std::string_view device) { return path.starts_with(device); })) {
        throw std::invalid_argument("There is no control " + std::string(path));
    }
    return std::nullopt;
}

float Control::Amount() const {
    if (!_source) return Input::IsHeld(_button) ? 1 : 0;
    if (_direction == Vector2{0, 0}) return Length(_source());
    // With the stick at (-0.5, 0.2), "/left" gives 0.5, "/x" gives -0.5 and "/right" gives 0.
    float amount = glm::dot(_source(), _direction);
    return _isOneSided ? std::max(amount, 0.0f) : amount;
}

Vector2 Control::Vector() const {
    // A button or single direction lands in x, even for "/y": a scroll of (0, 2) read through
    // "<Mouse>/scroll/y" gives (2, 0).
    bool isWhole = _source && _direction == Vector2{0, 0};
    return isWhole ? _source() : Vector2{Amount(), 0};
}

std::string TextOfPath(std::string_view path) {
    Button button = ButtonAt(path);
    if (button != Button::None) return TextOf(button);
    // Without a slash, find returns npos, and adding 1 wraps to 0, which keeps the whole path.
    return std::string(path.substr(path.find('/') + 1));
}

}  // namespace engine
