// The minigun and the launchers.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "engine/render/ParticleSystem.h"
#include "game/character/view/WeaponSway.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/GunBallistic.h"
#include "game/weapons/kinds/guns/MinigunViews.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"
#include "game/world/effects/SceneEffects.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape MinigunShape() {
    // The six barrels are one part that turns about an axis at a height of 1. The red mark at 57.8
    // sits on one side of the middle band, and as nothing else there is uneven, it is what makes a
    // slow turn visible. Near-black discs 0.05 thick pass for the open bores. `eye` is `hip` with
    // its signs reversed, so the two describe the same position: there are no sights to look
    // through, and MinigunInHands sets up the aiming. The cartridges climb from the box to the
    // body in steps of 1.35 and 0.75.
    return {
        .frame = Solids{
            Lathe(body, 1, {{6, 9}, {8, 13}, {30, 13}, {33, 11}}), Rod(accent, 1, 12, 14, 13.8f).Row(2, {0, 0, 13}),
            Rod(shaded, -3, 9, 24, 6.5f).Aside(8), Box(Plain(0xE3B52A), 5, 16, 24, 7, 7.8f),
            Slab(accent, 2.6f, {{-1, 4}, {8, 3}, {8, 6}, {-1, 6.4f}}), Slab(accent, 2.6f, {{-3, -6.6f}, {8, -4}, {8, -1.5f}, {-3, -4.8f}}),
            Slab(black, 3.2f, {{-1.2f, 4.2f}, {3.2f, 4.2f}, {1.4f, -5.2f}, {-3.2f, -5.2f}}), Box(red, 1.4f, 0, 1.6f, 6.3f, 7),
            Slab(accent, 1.2f, {{25, 4}, {29, 4}, {27.6f, 14}, {25, 14}}).Pair(5.4f), Bar(black, {-5.4f, 12.6f, 26.4f}, {5.4f, 12.6f, 26.4f}, 2.8f),
            Bar(black, {-10, -5, 30}, {-10, 6.6f, 30}, 3), Bar(accent, {-10, 5.8f, 30}, {-3, 5, 29}, 1.6f),
        },
        .magazine = {{-11, -6, 18}, {Box(shaded, 10, 10, 26, -15, -2).Aside(-9), Box(accent, 10.6f, 9.7f, 26.3f, -4, -1.6f).Aside(-9),
                                     Rod(brass, -0.8f, 15, 22, 1.5f).Aside(-11.5f).Row(5, {1.35f, 0.75f, 0})}},
        .barrel = {{0, 1, 33}, {Rod(iron, 4.4f, 33, 78, 2.3f).Around(6, 1), Rod(Glow(0x08080A), 4.4f, 78, 78.05f, 1.4f).Around(6, 1),
                                Rod(accent, 1, 44, 46, 10).Row(3, {0, 0, 14}), Box(red, 1.4f, 57.8f, 60.2f, 5.6f, 6.3f)}},
        .muzzle = {0, 1, 79}, .port = {7, 0, 24},
        .left = Hand{{-10, 1, 30}, Identity}, .eye = {-31, 28, -30}, .hip = {31, -28, 30}, .hipTurn = {-1, -6, 0},
    };
}

WeaponShape GrenadeLauncherShape() {
    return {
        .frame = Solids{
            Slab(body, 3.6f, {{-5, 4}, {10, 3.8f}, {10, -4}, {12, -4}, {12, 12.6f}, {6, 12.6f}, {2, 9}, {-5, 9}}),
            Box(body, 3, 10, 30, 11.8f, 13.2f), Box(body, 4, 27, 29.5f, -3, 12.6f),
            Rod(accent, 7, -22, -5, 3), Slab(shaded, 3.8f, {{-14, 9.4f}, {-26, 9.4f}, {-26, -2}, {-22, -2}, {-14, 4.5f}}),
            Rod(body, 8, 29, 42, 7), Box(black, 7.1f, 31, 33, 7.4f, 8.6f).Row(3, {0, 0, 3.4f}), Bar(accent, {0, 5, 36}, {0, -5.5f, 36}, 3.2f),
        } + Muzzle(accent, 8, 42, 51, 5.8f) + PistolGrip(accent) + DotSight(14, 13, 16.6f, 0xFFB02E),
        .magazine = {{0, 4.4f, 20}},
        .barrel = {{0, 4.4f, 20}, {Rod(accent, 8.6f, 13, 27, 5.2f).Around(6, 4.4f), Rod(brass, 8.6f, 12.4f, 13, 4.2f).Around(6, 4.4f), Rod(shaded, 4.4f, 18, 22, 12.6f)}},
        .muzzle = {0, 8, 51},
        .left = Hand{{0, -0.5f, 36}, Identity}, .eye = {0, 16.6f, -9}, .hip = {24, -27, 34},
    };
}

// The rocket is the magazine, so that a reload can carry it and a view can hide it. Its shaft from
// 16 to 36 lies mostly in the tube, which ends at 31, and the warhead stays outside. The sight
// hangs 5.5 to the left at a height of 13.6, and `eye` repeats both numbers to look straight
// through it.
WeaponShape RpgShape() {
    return {
        .frame = Solids{
            Rod(accent, 8, -42, 30, 5), Lathe(body, 8, {{-26, 5}, {-24, 7.4f}, {-2, 7.4f}, {0, 5}}), Rod(body, 8, 8, 22, 6.4f),
            Lathe(accent, 8, {{-54, 10}, {-42, 5}}), Rod(Glow(0x08080A), 8, -54.05f, -54, 8.6f), Rod(iron, 8, -21, -19.5f, 7.8f).Row(2, {0, 0, 13}),
            Box(accent, 2.6f, -1, 10, 3.8f, 6), Slab(shaded, 3, {{16, 6}, {20, 6}, {19.4f, -4}, {15.6f, -4}}),
            Box(black, 4, 9, 13, 10, 11.4f).Aside(-3.5f), Tube(black, 13.6f, 10, 12, 4.8f, 0.3f).Aside(-5.5f), Ball(Glow(0xFF3B30), 11.5f, 13.6f, 0.18f).Aside(-5.5f),
        } + Muzzle(iron, 8, 28, 31, 5.8f) + PistolGrip(shaded),
        .magazine = {{0, 8, 38}, {Rod(iron, 8, 16, 36, 3.2f), Lathe(body, 8, {{35, 3.4f}, {44, 8.8f}, {48, 8.8f}, {61, 2.4f}}),
                                  Rod(Plain(0xE3B52A), 8, 45, 46.5f, 9), Lathe(accent, 8, {{61, 2.2f}, {64, 1.8f}, {65, 0}})}},
        .muzzle = {0, 8, 36},
        .left = Hand{{0, 0.5f, 17.8f}, Identity}, .eye = {-5.5f, 13.6f, -10}, .hip = {25, -24, 32},
    };
}
// clang-format on

WeaponModelFPS& MinigunInHands(const Rig& rig) {
    // The view is put together by hand instead of by FirstPerson, since it needs the barrel, its
    // own shell ejector, its own recoil and its own way of aiming.
    auto& model = rig.root.Add<MinigunModel>();
    model._barrel = rig.barrel;
    // The ejector throws shells through the rig's own casing particles, so `rig.casings` must
    // exist here; MinigunLooks asks for casings in its effects.
    model._shellEjector = rig.root.Add<ShellEjector>();
    model._shellEjector->shellSystem = rig.casings;
    // With no bursts left, the particle system throws out no batch of its own, and the shells are
    // left to the ejector.
    rig.casings->settings.bursts.clear();

    // This stands in for the recoil of a move: MinigunLooks defines a reload but no OnShot.
    model._recoilFromShot = rig.root.Add<RecoilFromShot>();
    // The path has to match the names of the rig's objects from the root down. Rename one of them
    // and the lookup no longer leads to the object that should kick.
    model._recoilFromShot->_recoilObj = rig.root.Find("Aim/Sway/Breath/Action/Kick");
    model._recoilFromShot->_offset = {0.004f, 0.004f, 0.014f};
    model._recoilFromShot->_rotate = {-0.8f, 0, 0};

    // It has no sights: aiming only brings it nearer to the middle.
    model._aiming = rig.root.Add<MinigunAiming>();
    model._aiming->_model = rig.root;
    // Two empty objects serve as the ends of the aiming motion. The normal one is left at the
    // origin of the root and the other is shifted 0.14 to the left. That is in metres already, so
    // it isn't converted.
    model._aiming->_targetNormal = SceneObject::Create("Normal Pose", &rig.root);
    model._aiming->_targetAiming = SceneObject::Create("Aiming Pose", &rig.root);
    model._aiming->_targetAiming->SetLocalPosition({-0.14f, 0, 0});
    return model;
}

WeaponLooks MinigunLooks() {
    // The barrel ends either glide after the balance's WarmingUpTime, and starts the loop up to a frame later.
    const auto whine = [](float from, float to) {
        std::vector<Wave> parts{Louder(Noise(2000), 0.01f)};  // more of it would hide steps
        // Higher overtones are quieter: 1 gets a level of 0.24 / 2 = 0.12 and 3 gets 0.24 / 4 =
        // 0.06. For a whine from 60 to 240, the overtone of 3 glides from 180 to 720.
        for (const float overtone : {1 / 3.f, 1.f, 4 / 3.f, 2.f, 3.f}) {
            parts.push_back(Louder(Tone(from * overtone, to * overtone, 0.7f), 0.24f / (1 + overtone)));
        }
        return Mix(std::move(parts));
    };
    // Start ends at 240, the loop stays at 240 and stop begins there, so the pitch doesn't jump
    // from one sound to the next. A new top speed has to go into all three.
    return {.shape = MinigunShape,
            .moves = [](WeaponMoves& moves) { moves.OnMagazineReload({-0.7f, -0.7f, 0}); },
            .sounds = WithHandling(420,
                                   {Sound("Attack", 0.22f, Louder(Blast(0.4f, 115, 0.008f), 0.6f), far),
                                    Sustained("WarmingUpStart", 0.75f, whine(60, 240)),
                                    Sustained("WarmingUpLoop", 1, Endless(whine(240, 240), 1)),
                                    Sound("WarmingUpStop", 0.7f, Struck(whine(240, 60), 0.5f))},
                                   4.2f),
            .effects = {.flash = 36, .casing = 3.6f},
            .grip = Grip::Heavy,
            .firstPerson = MinigunInHands,
            .thirdPerson = [](const Rig& rig) -> WeaponModelTPS& {
                // The view from outside gets the barrel part too, so that it can turn it.
                return rig.root.Add<MinigunModelTPS>([&](MinigunModelTPS& model) { model._barrel = rig.barrel; });
            }};
}

void GrenadeLauncherMoves(WeaponMoves& moves) {
    // One of the six chambers. Turning the drum by this, or by a multiple of it, leaves it looking
    // the same, and the moves below use that to reset the angle unseen.
    const Vector3 chamber{0, 0, -60};
    // The drum starts one chamber back, waits until 0.35 and has turned to rest at 0.8, so every
    // shot seems to advance it.
    moves.OnShot(
        WeaponMoves::Recoil(6, 7, 0.5f).With({{Barrel, {{0, Zero, chamber}, {0.35f, Zero, chamber}, {0.8f}}}}));

    // Not raised, as rifles are: the drum would hide the enemy.
    const Vector3 held{-3, 0, 5}, tilted{8, -30, -22}, open{-8, -1, 0}, behind = moves.LeftHandTo({-11, 4, 7});
    // The pose of the opened launcher, held still. The opening and the single shells share it, so
    // that one step joins the next without a jerk.
    const Track opened[] = {Held(Action, held, tilted), Held(Barrel, open)};
    // Both the opening and a single shell last this long, taken from the first set of reload
    // times.
    const float one = moves.ReloadTimes(0).preReload;
    // The hand leaves the drum, goes part of the way to the belt, comes back a little behind the
    // drum and pushes forward. It ends where it began, so the track can be played again for the
    // next shell.
    const Track fetch{LeftHand,
                      {{0, behind}, {0.4f, behind + belt * 0.6f}, {0.85f, behind - Forward * 4.f}, {1, behind}}};
    // The launcher blends into the opened pose over 0.25 seconds, and the hand already fetches the
    // first shell.
    moves.On("Recharge_Tactical", {one, {opened[0], opened[1], fetch}, {Cue(0, "MagazineOut")}, Move::Stays, 0.25f});
    // Each shell turns the drum by one chamber during the first half. The next one starts at -60
    // again, which looks like zero. The fade is 0 for that reason: blending would show the drum
    // turning backwards.
    moves.On("Recharge_One", {one,
                              {opened[0], {Barrel, {{0, open, chamber}, {0.5f, open}, {1, open}}}, fetch},
                              {Cue(0, "MagazineIn")},
                              Move::Stays,
                              0});
    // The reload of the whole drum, timed by the second set of reload times. The muzzle is raised
    // at 0.24 to drop the empties, and the hand then brings the new shells. The drum spins three
    // chambers, to -180 degrees, and closes with that angle until 0.86. The key at 0.861 resets it
    // to zero; as 180 is a multiple of 60, this doesn't show.
    moves.On("Recharge_Full",
             {moves.ReloadSeconds(1),
              {{Action,
                {{0.1f, held, tilted}, {0.24f, held, {-40, -20, -10}}, {0.38f, held, tilted}, {0.82f, held, tilted}}},
               {Barrel,
                {{0.05f},
                 {0.14f, open},
                 {0.66f, open},
                 {0.8f, open, chamber * 3.f},
                 {0.86f, Zero, chamber * 3.f},
                 {0.861f}}},
               {LeftHand,
                {{0.12f, behind},
                 {0.3f, behind + belt},
                 {0.42f, behind + belt},
                 {0.56f, behind - Forward * 6.f},
                 {0.63f, behind},
                 {0.82f, behind}}}},
              {Cue(0.08f, "MagazineOut"), Cue(0.61f, "MagazineIn"), Cue(0.8f, "Bolt")}});
    // Without tracks there is nothing to play, so the fade alone brings the launcher back to rest.
    moves.On("Recharge_End", {.seconds = 0.2f, .tracks = {}, .fade = 0.2f});
}

// The late click, 0.36 seconds after the blast, goes with the drum turning on. No casings are
// thrown, as they stay in the drum.
WeaponLooks GrenadeLauncherLooks() {
    return {
        .shape = GrenadeLauncherShape,
        .moves = GrenadeLauncherMoves,
        .sounds = WithHandling(
            520, {Sound("Attack", 0.55f, Mix({Louder(Blast(0.2f, 120, 0.02f), 0.9f), Later(Click(600), 0.36f)}), far)}),
        .effects = {.flash = 22, .flashColor = 0xE8D9C0},
        .grip = Grip::Rifle,
        .firstPerson = FirstPerson<GrenadeLauncherModelFPS>};
}

void RpgMoves(WeaponMoves& moves) {
    moves.OnShot(WeaponMoves::Recoil(8, 5, 0.5f));
    // `ahead` is in front of the tube, in line with it, and `low` is far below, where the rocket
    // begins its way up.
    const Vector3 held{0, -2, -4}, tilted{-22, -14, 6}, ahead{0, 0, 18}, low{-14, -70, -20};
    // The rocket waits at `low` from 0.22 to 0.32, is in front of the tube from 0.55 to 0.6 and is
    // seated at 0.72. The event at 0.3 falls into the wait, so a rocket that appears then does so
    // down there and not in the tube. Its name is plain text: the compiler won't notice if the
    // spelling here and at the receiver differ. Just after the rocket is seated, the launcher
    // gives way by 3.
    moves.On("Recharge",
             Move{moves.ReloadSeconds(),
                  {{Action, {{0.2f, held, tilted}, {0.68f, held, tilted}, {0.74f, held - Forward * 3.f, tilted}}}},
                  {{0.3f, "A_SetActimeBullet", true}, Cue(0.3f, "MagazineOut"), Cue(0.7f, "MagazineIn")}}
                 .With(moves.Carry({{0.22f, low}, {0.32f, low}, {0.55f, ahead}, {0.6f, ahead}, {0.72f}})));
}

WeaponLooks RpgLooks() {
    const Wave roar = Mix({Louder(Blast(0.6f, 60, 0.04f), 0.6f), Louder(Struck(Noise(6000), 0.2f, 0.08f), 0.35f)});
    return {.shape = RpgShape,
            .moves = RpgMoves,
            .sounds = WithHandling(360, {Sound("Attack", 1.3f, roar, far)}, 2.4f),
            .effects = {.flash = 46, .flashColor = 0xFF8A3C},
            .grip = Grip::Shoulder,
            .firstPerson = [](const Rig& rig) -> WeaponModelFPS& {
                // `rig.magazine` is the rocket of RpgShape, so the view can handle it apart from
                // the tube. The view from outside gets the same part.
                return rig.root.Add<RPGModel>([&](RPGModel& model) { model._bulletModel = rig.magazine; });
            },
            .thirdPerson = [](const Rig& rig) -> WeaponModelTPS& {
                return rig.root.Add<RPGModelTPS>([&](RPGModelTPS& model) { model._bulletModel = rig.magazine; });
            }};
}

}  // namespace

// The minigun has an owner function of its own, where the launchers use the plain one with their
// type. Each of the three names a different bullet, and the looks must suit the data beside them:
// the launcher's moves read two sets of reload times.
std::vector<WeaponDesign> WeaponFamilies::HeavyGuns() {
    return {
        {
            .key = WeaponKey::Minigun,
            .category = WeaponCategory::Main,
            .looks = MinigunLooks,
            .data = MakeData<GunMinigunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Minigun,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::Minigun(),
        },
        {
            .key = WeaponKey::GrenadeLauncher,
            .category = WeaponCategory::Main,
            .looks = GrenadeLauncherLooks,
            .data = MakeData<GrenadeLauncherData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::GrenadeLauncher>,
            .bullets = {.owner = OwnerBullets::Shell},
            .remote = RemoteDesigns::GrenadeLauncher(),
        },
        {
            .key = WeaponKey::RPG,
            .category = WeaponCategory::Main,
            .looks = RpgLooks,
            .data = MakeData<RPGData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::RPG>,
            .bullets = {.owner = OwnerBullets::Rocket},
            .remote = RemoteDesigns::RocketLauncher(),
        },
    };
}
