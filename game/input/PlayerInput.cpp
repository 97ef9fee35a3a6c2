/*
 * Keeps the key bindings as one JSON text, which the constructor hands to the asset. Maps group
 * the actions; an action has a kind and a list of bindings, and a binding names either one path or
 * a composite that makes a vector out of four directions, often with the schemes it belongs to.
 * The members in PlayerInput.h look everything up by these names, so a rename here must be
 * repeated there. One key may serve several actions: space is both Respawn and Jump, and the right
 * mouse button is AttackAlt, RightClick and Lobby Camera Rotation.
 */
#include "game/input/PlayerInput.h"

// "UI", "Previous" and "Next" are bound for tools: the game's own widgets and weapons don't read them.
static constexpr std::string_view actions = R"json({
"version": 1, "name": "PlayerInput",
"schemes": {
  "Keyboard&Mouse": ["<Keyboard>", "<Mouse>"],
  "Gamepad": ["<Gamepad>"],
  "Touch": ["<Touchscreen>"],
  "Joystick": ["<Joystick>"],
  "XR": ["<XRController>"]
},
"maps": {
  "MainControol": {
    "Escape": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/p"},
      {"path": "<Keyboard>/escape"},
      {"path": "<Keyboard>/backquote", "schemes": ["Keyboard&Mouse"]}]},
    "Tab": {"kind": "button", "bindings": [{"path": "<Keyboard>/tab"}]},
    "HotPopUp": {"kind": "button", "bindings": [{"path": "<Keyboard>/h"}]},
    "ChangeWeapon": {"kind": "button", "bindings": [{"path": "<Keyboard>/q"}]},
    "Respawn": {"kind": "button", "bindings": [{"path": "<Keyboard>/space"}]},
    "Chat": {"kind": "button", "bindings": [{"path": "<Keyboard>/enter"}]}
  },
  "UI": {
    "Navigate": {"kind": "vector", "bindings": [
      {"composite": "Gamepad", "schemes": ["Gamepad"],
       "up": ["<Gamepad>/leftStick/up", "<Gamepad>/rightStick/up"],
       "down": ["<Gamepad>/leftStick/down", "<Gamepad>/rightStick/down"],
       "left": ["<Gamepad>/leftStick/left", "<Gamepad>/rightStick/left"],
       "right": ["<Gamepad>/leftStick/right", "<Gamepad>/rightStick/right"]},
      {"path": "<Gamepad>/dpad", "schemes": ["Gamepad"]},
      {"composite": "Joystick", "schemes": ["Joystick"],
       "up": ["<Joystick>/stick/up"], "down": ["<Joystick>/stick/down"],
       "left": ["<Joystick>/stick/left"], "right": ["<Joystick>/stick/right"]},
      {"composite": "Keyboard", "schemes": ["Keyboard&Mouse"],
       "up": ["<Keyboard>/w", "<Keyboard>/upArrow"], "down": ["<Keyboard>/s", "<Keyboard>/downArrow"],
       "left": ["<Keyboard>/a", "<Keyboard>/leftArrow"], "right": ["<Keyboard>/d", "<Keyboard>/rightArrow"]}]},
    "Submit": {"kind": "button", "bindings": [{"path": "*/{Submit}"}]},
    "Cancel": {"kind": "button", "bindings": [{"path": "*/{Cancel}"}]},
    "Point": {"kind": "vector", "bindings": [
      {"path": "<Mouse>/position", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Pen>/position", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Touchscreen>/touch*/position", "schemes": ["Touch"]}]},
    "Click": {"kind": "button", "bindings": [
      {"path": "<Mouse>/leftButton", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Pen>/tip", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Touchscreen>/touch*/press", "schemes": ["Touch"]},
      {"path": "<XRController>/trigger", "schemes": ["XR"]}]},
    "RightClick": {"kind": "button", "bindings": [{"path": "<Mouse>/rightButton", "schemes": ["Keyboard&Mouse"]}]},
    "MiddleClick": {"kind": "button", "bindings": [{"path": "<Mouse>/middleButton", "schemes": ["Keyboard&Mouse"]}]},
    "ScrollWheel": {"kind": "vector", "bindings": [{"path": "<Mouse>/scroll", "schemes": ["Keyboard&Mouse"]}]},
    "TrackedDevicePosition": {"kind": "vector", "bindings": [
      {"path": "<XRController>/devicePosition", "schemes": ["XR"]}]},
    "TrackedDeviceOrientation": {"kind": "vector", "bindings": [
      {"path": "<XRController>/deviceRotation", "schemes": ["XR"]}]}
  },
  "Environment": {
    "Interaction": {"kind": "button", "bindings": [{"path": "<Keyboard>/e"}]}
  },
  "Movement": {
    "Move": {"kind": "vector", "processors": ["NormalizeVector2"], "bindings": [
      {"path": "<Gamepad>/leftStick", "schemes": ["Gamepad"]},
      {"composite": "WASD", "schemes": ["Keyboard&Mouse"],
       "up": ["<Keyboard>/w", "<Keyboard>/upArrow"], "down": ["<Keyboard>/s", "<Keyboard>/downArrow"],
       "left": ["<Keyboard>/a", "<Keyboard>/leftArrow"], "right": ["<Keyboard>/d", "<Keyboard>/rightArrow"]},
      {"path": "<XRController>/{Primary2DAxis}", "schemes": ["XR"]},
      {"path": "<Joystick>/stick", "schemes": ["Joystick"]}]},
    "Crouch": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/c", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Keyboard>/leftCtrl", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/buttonEast", "schemes": ["Gamepad"]}]},
    "Jump": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/space", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/buttonSouth", "schemes": ["Gamepad"]},
      {"path": "<XRController>/secondaryButton", "schemes": ["XR"]}]},
    "Previous": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/1", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/dpad/left", "schemes": ["Gamepad"]}]},
    "Next": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/2", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/dpad/right", "schemes": ["Gamepad"]}]},
    "Sprint": {"kind": "button", "bindings": [
      {"path": "<Keyboard>/leftShift", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/leftStickPress", "schemes": ["Gamepad"]},
      {"path": "<XRController>/trigger", "schemes": ["XR"]}]}
  },
  "Weapons": {
    "Attack": {"kind": "button", "bindings": [
      {"path": "<Mouse>/leftButton", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/buttonWest", "schemes": ["Gamepad"]},
      {"path": "<Touchscreen>/primaryTouch/tap", "schemes": ["Touch"]},
      {"path": "<Joystick>/trigger", "schemes": ["Joystick"]},
      {"path": "<XRController>/{PrimaryAction}", "schemes": ["XR"]}]},
    "AttackAlt": {"kind": "button", "bindings": [
      {"path": "<Mouse>/rightButton", "schemes": ["Keyboard&Mouse"]},
      {"path": "<Gamepad>/buttonEast", "schemes": ["Gamepad"]}]},
    "Recharge": {"kind": "button", "bindings": [{"path": "<Keyboard>/r", "schemes": ["Keyboard&Mouse"]}]},
    "Scroll": {"kind": "axis", "bindings": [{"path": "<Mouse>/scroll/y"}]},
    "Inspect": {"kind": "button", "bindings": [{"path": "<Keyboard>/i", "schemes": ["Keyboard&Mouse"]}]},
    "Weapon1": {"kind": "button", "bindings": [{"path": "<Keyboard>/1"}]},
    "Weapon2": {"kind": "button", "bindings": [{"path": "<Keyboard>/2"}]},
    "Weapon3": {"kind": "button", "bindings": [{"path": "<Keyboard>/3"}, {"path": "<Keyboard>/v"}]},
    "Weapon4": {"kind": "button", "bindings": [{"path": "<Keyboard>/4"}, {"path": "<Keyboard>/g"}]}
  },
  "Rotation": {
    "Look": {"kind": "vector", "bindings": [
      {"path": "<Gamepad>/rightStick", "schemes": ["Gamepad"]},
      {"path": "<Pointer>/delta", "schemes": ["Keyboard&Mouse", "Touch"]},
      {"path": "<Joystick>/{Hatswitch}", "schemes": ["Joystick"]}]},
    "Lobby Camera Rotation": {"kind": "button", "bindings": [{"path": "<Mouse>/rightButton"}]}
  }
}})json";

// The asset is the first member, so it takes in the whole text before the default initialisers in
// the header look up schemes, maps and actions in it. The text is a string literal with static
// lifetime, so a view of it stays valid however long the asset may use it. To add a key, add a
// binding to its action in the text; a new action also needs a member in the header if code is to
// reach it like the others.
PlayerInput::PlayerInput() : asset(actions) {}
