/*
 * Translates between buttons, binding paths and display names, using one table whose row number is
 * the value of the enumeration. PathOf and ButtonAt read it in opposite directions. TextOf starts
 * from the table too, but asks SDL what the current keyboard layout has on the key, so its result
 * can change with the layout while paths stay fixed.
 */
#include "engine/input/Button.h"

#include "engine/text/Unicode.h"

#include <SDL2/SDL_keyboard.h>

#include <algorithm>
#include <iterator>

namespace engine {

namespace {

// The text is more than a label: TextOf also passes it to SDL as the name of the key.
struct Names {
    std::string_view path;
    std::string_view text;
};

// In the order of the enumeration.
constexpr Names table[] = {
    {"", ""},
    {"<Keyboard>/a", "A"},
    {"<Keyboard>/b", "B"},
    {"<Keyboard>/c", "C"},
    {"<Keyboard>/d", "D"},
    {"<Keyboard>/e", "E"},
    {"<Keyboard>/f", "F"},
    {"<Keyboard>/g", "G"},
    {"<Keyboard>/h", "H"},
    {"<Keyboard>/i", "I"},
    {"<Keyboard>/j", "J"},
    {"<Keyboard>/k", "K"},
    {"<Keyboard>/l", "L"},
    {"<Keyboard>/m", "M"},
    {"<Keyboard>/n", "N"},
    {"<Keyboard>/o", "O"},
    {"<Keyboard>/p", "P"},
    {"<Keyboard>/q", "Q"},
    {"<Keyboard>/r", "R"},
    {"<Keyboard>/s", "S"},
    {"<Keyboard>/t", "T"},
    {"<Keyboard>/u", "U"},
    {"<Keyboard>/v", "V"},
    {"<Keyboard>/w", "W"},
    {"<Keyboard>/x", "X"},
    {"<Keyboard>/y", "Y"},
    {"<Keyboard>/z", "Z"},
    {"<Keyboard>/0", "0"},
    {"<Keyboard>/1", "1"},
    {"<Keyboard>/2", "2"},
    {"<Keyboard>/3", "3"},
    {"<Keyboard>/4", "4"},
    {"<Keyboard>/5", "5"},
    {"<Keyboard>/6", "6"},
    {"<Keyboard>/7", "7"},
    {"<Keyboard>/8", "8"},
    {"<Keyboard>/9", "9"},
    {"<Keyboard>/f1", "F1"},
    {"<Keyboard>/f2", "F2"},
    {"<Keyboard>/f3", "F3"},
    {"<Keyboard>/f4", "F4"},
    {"<Keyboard>/f5", "F5"},
    {"<Keyboard>/f6", "F6"},
    {"<Keyboard>/f7", "F7"},
    {"<Keyboard>/f8", "F8"},
    {"<Keyboard>/f9", "F9"},
    {"<Keyboard>/f10", "F10"},
    {"<Keyboard>/f11", "F11"},
    {"<Keyboard>/f12", "F12"},
    {"<Keyboard>/escape", "Escape"},
    {"<Keyboard>/tab", "Tab"},
    {"<Keyboard>/enter", "Enter"},
    {"<Keyboard>/space", "Space"},
    {"<Keyboard>/backspace", "Backspace"},
    {"<Keyboard>/delete", "Delete"},
    {"<Keyboard>/home", "Home"},
    {"<Keyboard>/end", "End"},
    {"<Keyboard>/pageUp", "Page Up"},
    {"<Keyboard>/pageDown", "Page Down"},
    {"<Keyboard>/upArrow", "Up Arrow"},
    {"<Keyboard>/downArrow", "Down Arrow"},
    {"<Keyboard>/leftArrow", "Left Arrow"},
    {"<Keyboard>/rightArrow", "Right Arrow"},
    {"<Keyboard>/leftShift", "Left Shift"},
    {"<Keyboard>/rightShift", "Right Shift"},
    {"<Keyboard>/leftCtrl", "Left Ctrl"},
    {"<Keyboard>/rightCtrl", "Right Ctrl"},
    {"<Keyboard>/leftAlt", "Left Alt"},
    {"<Keyboard>/rightAlt", "Right Alt"},
    {"<Keyboard>/backquote", "`"},
    {"<Keyboard>/minus", "-"},
    {"<Keyboard>/equals", "="},
    {"<Keyboard>/leftBracket", "["},
    {"<Keyboard>/rightBracket", "]"},
    {"<Keyboard>/backslash", "\\"},
    {"<Keyboard>/semicolon", ";"},
    {"<Keyboard>/quote", "'"},
    {"<Keyboard>/comma", ","},
    {"<Keyboard>/period", "."},
    {"<Keyboard>/slash", "/"},
    {"<Mouse>/leftButton", "Left Button"},
    {"<Mouse>/rightButton", "Right Button"},
    {"<Mouse>/middleButton", "Middle Button"},
    {"<Gamepad>/buttonSouth", "Button South"},
    {"<Gamepad>/buttonEast", "Button East"},
    {"<Gamepad>/buttonWest", "Button West"},
    {"<Gamepad>/buttonNorth", "Button North"},
    {"<Gamepad>/dpad/up", "D-Pad Up"},
    {"<Gamepad>/dpad/down", "D-Pad Down"},
    {"<Gamepad>/dpad/left", "D-Pad Left"},
    {"<Gamepad>/dpad/right", "D-Pad Right"},
    {"<Gamepad>/leftStickPress", "Left Stick Press"},
    {"<Gamepad>/rightStickPress", "Right Stick Press"},
    {"<Gamepad>/leftShoulder", "Left Shoulder"},
    {"<Gamepad>/rightShoulder", "Right Shoulder"},
    {"<Gamepad>/leftTrigger", "Left Trigger"},
    {"<Gamepad>/rightTrigger", "Right Trigger"},
    {"<Gamepad>/start", "Start"},
    {"<Gamepad>/select", "Select"},
    {"<Joystick>/trigger", "Trigger"},
    {"<Touchscreen>/primaryTouch/tap", "Tap"},
    {"<Mouse>/focusClick", "Focus Click"},
};
// Catches a row missing or left over after an edit of the enumeration, though not two rows in the
// wrong order.
static_assert(std::size(table) == static_cast<size_t>(Button::Count));

}  // namespace

// Count has no row, so it must not be passed here or to TextOf. None gives an empty path.
std::string_view PathOf(Button button) { return table[static_cast<size_t>(button)].path; }

Button ButtonAt(std::string_view path) {
    // Paths are compared exactly, case included. "<Keyboard>/c" is found at index 3, which is
    // Button::C. An empty path matches row 0 and so gives None as well.
    auto names = std::ranges::find(table, path, &Names::path);
    return names == std::end(table) ? Button::None : static_cast<Button>(names - std::begin(table));
}

std::string TextOf(Button button) {
    const std::string text(table[static_cast<size_t>(button)].text);
    // Keyboards for other scripts have the Latin letters, too. SDL knows the layout once there is a window.
    const bool isLatin = SDL_GetScancodeFromKey(SDLK_a) != SDL_SCANCODE_UNKNOWN;
    // SDL names letter scancodes by their place on a US keyboard: "Q" leads to the key right of
    // Tab, which yields SDLK_a on a French layout. A name SDL doesn't know, such as "Left
    // Trigger", ends as an unknown key and keeps the table's text.
    const SDL_Keycode key = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(text.c_str()));
    // Either side may be the letter. On a French layout, Semicolon yields M and the M key yields a
    // comma, and both are called by what they yield. Keys such as Escape are neither.
    const bool isLetter = (button >= Button::A && button <= Button::Z) || (key >= SDLK_a && key <= SDLK_z);
    return isLatin && isLetter ? ToUpper(SDL_GetKeyName(key)) : text;
}

}  // namespace engine
