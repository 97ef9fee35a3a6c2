// Weapon visuals other than the models: the scope, the jump pad's indicator, portals, and smoke from within.
#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/places/Blocks.h"
#include "content/places/Dummies.h"
#include "content/places/Sky.h"
#include "content/scenes/MatchBasics.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "tests/demo/view/Viewer.h"

using namespace engine;
using namespace engine::test;

// Plays through the aiming visuals with a real player in a small yard and saves a picture after
// each. One player is kept throughout: equip swaps the weapon, play aims and feeds input, and Save
// captures what is on screen. The steps build on each other, since the last picture needs the
// smoke thrown before it.
static const View aiming("aiming", [](Viewer& viewer) {
    viewer.stage.Load([] {
        Content::AddMatchBasics();
        Content::AddShooterHud();
        SceneObject& place = SceneObject::Create("Place");
        Content::AddSky();
        Content::Add(place, Material::Make(Color::Rgb(0x8A9380)), {{0, -1, 0}, {200, 1, 200}});
        Content::Add(place, Material::Make(Color::Rgb(0xC9C2B4)), {{0, 0, -6}, {12, 4, 1}});
        Content::AddDummy(place, {0.5f, 0, 25}, 180);
    });
    const auto player = Content::MatchOwnCharacter.Instantiate(Zero, Identity).GetInChildren<OwnerShooterController>();
    player->Init(nullptr);

    auto play = [&](float yaw, float pitch, InputWeapons input) {
        player->OwnerController().ForceSetPosition(Zero, yaw, pitch);
        // Gives the weapon and the view time to settle before the input arrives.
        viewer.stage.frames.Run(50);
        player->_weaponsController->UpdateInput(input);
        viewer.stage.frames.Run(1);
        // A press lasts one frame, while a held button stays held for the 30 frames after it. That
        // is why the scope is still up when it is saved.
        input.attack.pressDown = input.altAction.pressDown = false;
        player->_weaponsController->UpdateInput(input);
        viewer.stage.frames.Run(30);
    };
    auto equip = [&](WeaponKey key) { player->_weaponsController->SetNewWeapons({{key, "Standard"}}); };

    equip(WeaponKey::AWP);
    play(0, 0, {.altAction = {.pressed = true}});
    viewer.Save("Scope");

    equip(WeaponKey::JumpPadPlacer);
    play(-20, 22, {.attack = {.pressDown = true}});
    // Turns away from the placed pad with no buttons down.
    play(15, 22, {});
    viewer.Save("Pad");

    equip(WeaponKey::PortalGun);
    play(160, 2, {.attack = {.pressDown = true}});
    play(200, 2, {.altAction = {.pressDown = true}});
    // Looks midway between 160 and 200, so both portals on the wall behind the start are in view.
    play(180, 0, {});
    viewer.Save("Portals");

    equip(WeaponKey::SmokeGrenade);
    play(0, 80, {.attack = {.pressDown = true, .pressed = true}});
    play(0, 0, {});
    viewer.stage.frames.Run(120);
    viewer.Save("Smoke");
    // Needs a live smoke zone, so it must come after the frames that let the grenade go off.
    player->OwnerController().ForceSetPosition(Scenes::FindFirst<SmokeZone>()->Object().Position(), 0, 0);
    viewer.stage.frames.Run(60);
    viewer.Save("Smoke-within");
});
