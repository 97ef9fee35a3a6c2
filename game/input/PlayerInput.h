// The keyboard, mouse and gamepad bindings. UI that shows a key looks it up here.
#pragma once

#include "engine/input/InputActions.h"

struct PlayerInput {
    PlayerInput();

    engine::InputActions asset;

    engine::InputActionMap& mainControol = asset["MainControol"];
    engine::InputAction& escape = mainControol["Escape"];
    engine::InputAction& tab = mainControol["Tab"];
    engine::InputAction& hotPopUp = mainControol["HotPopUp"];
    engine::InputAction& changeWeapon = mainControol["ChangeWeapon"];
    engine::InputAction& respawn = mainControol["Respawn"];
    engine::InputAction& chat = mainControol["Chat"];

    engine::InputActionMap& environment = asset["Environment"];
    engine::InputAction& interaction = environment["Interaction"];

    engine::InputActionMap& movement = asset["Movement"];
    engine::InputAction& move = movement["Move"];
    engine::InputAction& crouch = movement["Crouch"];
    engine::InputAction& jump = movement["Jump"];
    engine::InputAction& sprint = movement["Sprint"];

    engine::InputActionMap& weapons = asset["Weapons"];
    engine::InputAction& attack = weapons["Attack"];
    engine::InputAction& attackAlt = weapons["AttackAlt"];
    engine::InputAction& recharge = weapons["Recharge"];
    engine::InputAction& scroll = weapons["Scroll"];
    engine::InputAction& inspect = weapons["Inspect"];
    engine::InputAction& weapon1 = weapons["Weapon1"];
    engine::InputAction& weapon2 = weapons["Weapon2"];
    engine::InputAction& weapon3 = weapons["Weapon3"];
    engine::InputAction& weapon4 = weapons["Weapon4"];

    engine::InputActionMap& rotation = asset["Rotation"];
    engine::InputAction& look = rotation["Look"];
    engine::InputAction& lobbyCameraRotation = rotation["Lobby Camera Rotation"];
};
