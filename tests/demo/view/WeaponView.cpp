// Each weapon in the player's own hands as it is used, and in the hands of an opponent.
#include "content/characters/CharacterFigure.h"
#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/places/Blocks.h"
#include "content/places/Dummies.h"
#include "content/places/Paints.h"
#include "content/places/Sky.h"
#include "content/scenes/MainCamera.h"
#include "content/scenes/MatchBasics.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"
#include "tests/demo/view/Viewer.h"

using namespace engine;
using namespace engine::test;

namespace {

// The wall at z 25 gives the views along positive z a background, behind the target at z 10.
void AddYard() {
    Content::AddSky();
    SceneObject& yard = SceneObject::Create("Yard");
    Content::Add(yard, Content::Colors().sand, {{0, -1, 0}, {80, 1, 80}});
    Content::Add(yard, Content::Colors().stone, {{0, 0, 25}, {40, 5, 1}});
}

// Counts in frames of a sixtieth of a second and drops the fraction: 0.8 seconds are 48 frames,
// 0.42 are 25 and 0.02 is a single one.
void Wait(Viewer& viewer, double seconds) { viewer.stage.frames.Run(int(seconds * 60), 1.0 / 60); }

// Takes one weapon through rest, inspection, running, attack, reload and aiming in a single scene.
// Each step starts from what the last one left, so the waits without a picture are there to let an
// action finish.
void DrawInOwnHands(Viewer& viewer, WeaponKey key) {
    viewer.stage.Load([] {
        AddYard();
        Content::AddDummy(SceneObject::Create("Target"), Forward * 10.f, 180);  // the sights must not hide it
        Content::AddMatchBasics();
        Content::AddShooterHud();
    });
    auto player = Content::MatchOwnCharacter.Instantiate(Zero, Identity).GetInChildren<OwnerShooterController>();
    player->Init(nullptr);
    WeaponsController& weapons = *player->_weaponsController;
    weapons.SetNewWeapons(std::vector<WeaponId>{{key, "Standard"}});
    // Taken only after the weapon has been given, since it refers to the one now in hand.
    WeaponOwner& weapon = *weapons.CurrentWeapon();

    // A button's press or release lasts for exactly one frame. After that the second state stays
    // in force: empty lets go of everything, held keeps the button down.
    const auto press = [&](const InputWeapons& first, const InputWeapons& then = {}) {
        weapons.UpdateInput(first);
        viewer.stage.frames.Run(1, 1.0 / 60);
        weapons.UpdateInput(then);
    };
    const auto save = [&](double after, const char* moment) {
        Wait(viewer, after);
        viewer.Save(fmt::format("{}-{}", key, moment));
    };
    constexpr InputButton down{.pressDown = true, .pressed = true}, held{.pressed = true}, up{.pressUp = true};

    save(1.2, "rest");
    press({.inspect = true});
    save(0.8, "inspect");
    Wait(viewer, 2);
    player->OwnerController().SetInputMotion({.move = {0, 1}, .sprint = held});
    save(0.8, "run");
    player->OwnerController().SetInputMotion({});
    Wait(viewer, 0.8);

    // Set by the weapon's own event, so the pictures follow the real moment of the attack,
    // whatever delay the weapon has.
    bool hasAttacked = false;
    const Subscription attack = weapon.OnAttackEvent.Subscribe([&] { hasAttacked = true; });
    press({.attack = down}, {.attack = held});
    // Holds the button for up to 1.2 seconds. A weapon that has not attacked by then is drawn as
    // prepared and released, and gets another half second to attack.
    viewer.stage.frames.RunUntil([&] { return hasAttacked; }, 1.2, 1.0 / 60);
    if (!hasAttacked) viewer.Save(fmt::format("{}-prepare", key));  // it attacks when the button is let go
    if (!hasAttacked) press({.attack = up});
    viewer.stage.frames.RunUntil([&] { return hasAttacked; }, 0.5, 1.0 / 60);
    // One frame after the wait for the attack ends.
    save(0.02, "fire");
    save(0.1, "follow");
    // Lets go for the weapons that attacked while the button was held.
    press({.attack = up});
    Wait(viewer, 1.6);

    press({.recharge = true});
    for (const char* moment : {"reload1", "reload2", "reload3"}) {
        // Asked anew before each picture, so a short reload gives fewer than three and a weapon
        // that does not start one gives none.
        if (weapon.State() == WeaponState::Recharge) save(0.42, moment);
    }
    // Lets a long reload end before aiming.
    Wait(viewer, 4);
    press({.altAction = down}, {.altAction = held});
    save(0.5, "aim");
}

// Draws two figures with the same weapon in one picture, so that it is seen from two sides: the
// left one stands at x -0.9 with a yaw of 205, the right one at x 0.5 with a yaw of 100.
void DrawInOpponentsHands(Viewer& viewer, WeaponKey key) {
    viewer.stage.Load([key] {
        AddYard();
        Content::AddMainCamera();
        for (float side : {-1.f, 1.f}) {
            SceneObject& place = SceneObject::Create("Opponent");
            place.SetPose({side * 0.7f - 0.2f, 0, 0}, Euler(0, side < 0 ? 205 : 100, 0));
            const Content::CharacterFigure figure = Content::AddCharacterFigure(place);
            figure.skin.SetSkin("Standard");
            auto& animation = place.Add<AnimationOutsideWeapons>();
            animation._animator = figure.animator;
            animation.SetWeaponAnimationSet(
                WeaponModelTPS::Create(key, figure.LeftHand(), figure.RightHand())->animationSet);
        }
    });
    // A narrow angle brings the figures close although the camera stands 3.8 away.
    Camera::Main()->fieldOfView = 35;
    Camera::Main()->Object().SetPose({0, 1.5f, -3.8f}, Euler(4, 0, 0));
    for (auto& animation : Scenes::FindAll<AnimationOutsideWeapons>()) animation->SetUseGun(true);
    Wait(viewer, 1);
    viewer.Save(fmt::format("{}-opponent", key));
}

const View weapons("weapon", [](Viewer& viewer) {
    for (auto& item : DataBase::StaticData().weaponStorege->Weapons().All()) {
        // The filter is compared with the weapon's name alone, so a match draws all its moments.
        if (!viewer.Wants(EnumName(item->key))) continue;
        DrawInOwnHands(viewer, item->key);
        DrawInOpponentsHands(viewer, item->key);
    }
});

}  // namespace
