// The keyboard, mouse and gamepad bindings. UI that shows a key looks it up here.
#pragma once

#include "engine/input/InputActions.h"

// Resolves each scheme, map and action by name once, at construction, and keeps references, so
// that code reads an action as a plain member. The references belong to this object's own asset:
// copied ones would still point at the asset of the source, so share one object by reference, as
// InputListeneerPc::PlayerInput() does.
struct PlayerInput {
    PlayerInput();

    // Has to stay the first member: members are initialised in the order of declaration, and all
    // those below are looked up in it.
    engine::InputActions asset;

    const engine::InputScheme& keyboardMouseScheme = asset.Scheme("Keyboard&Mouse");
    const engine::InputScheme& gamepadScheme = asset.Scheme("Gamepad");
    const engine::InputScheme& touchScheme = asset.Scheme("Touch");
    const engine::InputScheme& joystickScheme = asset.Scheme("Joystick");
    const engine::InputScheme& xrScheme = asset.Scheme("XR");

    // A map comes before its actions for the same reason: escape is looked up in mainControol,
    // which must already be bound.
    engine::InputActionMap& mainControol = asset["MainControol"];
    engine::InputAction& escape = mainControol["Escape"];
    engine::InputAction& tab = mainControol["Tab"];
    engine::InputAction& hotPopUp = mainControol["HotPopUp"];
    engine::InputAction& changeWeapon = mainControol["ChangeWeapon"];
    engine::InputAction& respawn = mainControol["Respawn"];
    engine::InputAction& chat = mainControol["Chat"];

    engine::InputActionMap& ui = asset["UI"];
    engine::InputAction& navigate = ui["Navigate"];
    engine::InputAction& submit = ui["Submit"];
    engine::InputAction& cancel = ui["Cancel"];
    engine::InputAction& point = ui["Point"];
    engine::InputAction& click = ui["Click"];
    engine::InputAction& rightClick = ui["RightClick"];
    engine::InputAction& middleClick = ui["MiddleClick"];
    engine::InputAction& scrollWheel = ui["ScrollWheel"];
    engine::InputAction& trackedDevicePosition = ui["TrackedDevicePosition"];
    engine::InputAction& trackedDeviceOrientation = ui["TrackedDeviceOrientation"];

    engine::InputActionMap& environment = asset["Environment"];
    engine::InputAction& interaction = environment["Interaction"];

    engine::InputActionMap& movement = asset["Movement"];
    engine::InputAction& move = movement["Move"];
    engine::InputAction& crouch = movement["Crouch"];
    engine::InputAction& jump = movement["Jump"];
    // The keys 1 and 2 belong to previous and next and also to weapon1 and weapon2, so one press
    // can reach actions in two maps.
    engine::InputAction& previous = movement["Previous"];
    engine::InputAction& next = movement["Next"];
    engine::InputAction& sprint = movement["Sprint"];

    engine::InputActionMap& weapons = asset["Weapons"];
    engine::InputAction& attack = weapons["Attack"];
    // On a gamepad this shares buttonEast with crouch.
    engine::InputAction& attackAlt = weapons["AttackAlt"];
    engine::InputAction& recharge = weapons["Recharge"];
    engine::InputAction& scroll = weapons["Scroll"];
    engine::InputAction& inspect = weapons["Inspect"];
    engine::InputAction& weapon1 = weapons["Weapon1"];
    engine::InputAction& weapon2 = weapons["Weapon2"];
    // V works as well as 3, and for weapon4 G as well as 4, so UI that shows a key finds two
    // bindings here.
    engine::InputAction& weapon3 = weapons["Weapon3"];
    engine::InputAction& weapon4 = weapons["Weapon4"];

    engine::InputActionMap& rotation = asset["Rotation"];
    engine::InputAction& look = rotation["Look"];
    // The only name here with spaces; it has to match the JSON text exactly.
    engine::InputAction& lobbyCameraRotation = rotation["Lobby Camera Rotation"];
};
