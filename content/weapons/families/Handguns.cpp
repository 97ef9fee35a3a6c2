// Pistols and their like.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/GunStandard.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape P226Shape() {
    // A moving part first gives the point it turns about, then its solids, still in the
    // coordinates of the whole weapon. The sights belong to the slide, so they travel with it. The
    // steel port cover stands out by 0.05 at the side and 0.08 on top, enough to show on the faces
    // of the slide. `muzzle` lies just in front of the barrel's end at 16.3.
    return {
        .frame = Solids{
            Slab(accent, 2.9f, {{-4.6f, 5.6f}, {15, 5.6f}, {15, 3.8f}, {-1, 3.6f}}),
            Slab(iron, 0.8f, {{-4.2f, 5.6f}, {-5.4f, 7.8f}, {-4.8f, 8.2f}, {-3.4f, 6.4f}}),
        } + Muzzle(steel, 7.2f, 8, 16.3f, 1.6f) + PistolGrip(accent),
        .slide = {{0, 7.2f, -1}, Solids{
            Slab(body, 3, {{-4, 5.6f}, {16, 5.6f}, {16, 8.4f}, {15, 9}, {-3.2f, 9}}),
            Box(black, 3.1f, -2.6f, -2.2f, 6.1f, 8.4f).Row(5, {0, 0, 0.9f}), Box(steel, 2, 4.5f, 8, 7.8f, 9.08f).Aside(0.55f),
        } + OpenSights(-2.8f, 14.8f, 9, 10)},
        .magazine = {{0, -5, -1}, {Slab(iron, 2.2f, {{-0.4f, 4}, {2.6f, 4}, {1, -5.8f}, {-2.6f, -5.4f}}),
                                   Slab(black, 3.3f, {{-3.3f, -5.2f}, {1.8f, -5.8f}, {1.8f, -6.8f}, {-3.3f, -6.2f}})}},
        .muzzle = {0, 7.2f, 16.5f}, .port = {1.5f, 8.5f, 6},
        .left = cupping, .eye = {0, 11.8f, -29}, .hip = {19, -20, 38},
    };
}

// The slots are reused: the slide is the hammer and the magazine is the drum. Its black flutes are
// turned by 30 degrees before being repeated six times, so they fall midway between the chambers,
// which sit at multiples of 60. The uppermost chamber, at 8.8, lines up with the barrel at 8.7.
// The drum turns about its own axis at a height of 7.1, and RevolverMoves relies on both that
// point and the count of six.
WeaponShape RevolverShape() {
    return {
        .frame = Solids{
            Slab(accent, 3.4f, {{-2, 5}, {2.6f, 4.2f}, {1, 0}, {1, -5.6f}, {-4.6f, -5.6f}, {-4, 0}}),
            Slab(body, 2.4f, {{-2.6f, 4}, {11.5f, 3.6f}, {12, 10.6f}, {2, 10.6f}, {0, 8}, {-2, 7}}),
            Box(body, 2, 11, 27, 5.6f, 8), Box(shaded, 1, 11, 27, 9.4f, 10.6f), Box(black, 1.1f, 13, 15.5f, 9.8f, 10.2f).Row(4, {0, 0, 3.4f}),
        } + Muzzle(body, 8.7f, 11, 27.4f, 2.5f) + Trigger() + OpenSights(2.2f, 26, 10.6f, 11.8f, 0xFF5A3C),
        .slide = {{0, 6.5f, -0.5f}, {Slab(iron, 0.9f, {{-1.5f, 6.5f}, {-1.4f, 8.8f}, {-3, 9.8f}, {-2.6f, 10.4f}, {1.2f, 9.2f}, {0.8f, 6.5f}})}},
        .magazine = {{0, 7.1f, 6.5f}, {Rod(shaded, 7.1f, 3.6f, 9.8f, 5.6f), Rod(black, 9.45f, 6, 9.9f, 1.1f).Turned({0, 0, 30}, {0, 7.1f, 0}).Around(6, 7.1f),
                                       Rod(brass, 8.8f, 3.3f, 3.7f, 1.4f).Around(6, 7.1f)}},
        .muzzle = {0, 8.7f, 27.5f},
        .left = cupping, .eye = {0, 13.6f, -27}, .hip = {19, -22, 36},
    };
}

// The slide is just the cocking handle on top, sunk 0.1 into the body. The eye is at 13.2, the
// height given to the dot sight, so the dot stays in the middle when aiming: change both together.
// The left hand holds at 13, within the front grip that runs from 9.5 to 16.
WeaponShape UziShape() {
    return {
        .frame = Solids{
            Box(body, 4.4f, -10, 15, 4, 9.6f), Box(shaded, 4.7f, -8, 2, 6.6f, 7.6f),
            Box(accent, 5, 9.5f, 16, 2.8f, 7.2f), Box(black, 5.2f, 10.6f, 11.1f, 3.2f, 6.8f).Row(4, {0, 0, 1.3f}),
            Slab(accent, 3.3f, {{-2.3f, 4.2f}, {2.4f, 4.2f}, {2.2f, -5.8f}, {-2.5f, -5.8f}}),
            Rod(iron, 7, 15, 17.5f, 3.2f), Rod(iron, 4.8f, -13, 6, 0.8f).Pair(2.6f), Box(iron, 6, -13.8f, -12.8f, 0, 5.6f),
        } + Muzzle(black, 7, 17, 23, 1.7f) + Trigger() + DotSight(0, 9.6f, 13.2f, 0xFFE14A),
        .slide = {{0, 10, 7}, {Box(steel, 2.2f, 6, 8, 9.5f, 10.7f)}},
        .magazine = {{0, -9, 0}, {Box(iron, 2.3f, -1.7f, 1.7f, -16, 3), Box(black, 2.7f, -2, 2, -16.8f, -15.8f)}},
        .muzzle = {0, 7, 23}, .port = {2.2f, 8, 3},
        .right = {Zero, Identity}, .left = Supporting(13, 1.6f), .eye = {0, 13.2f, -23}, .hip = {20, -22, 39},
    };
}
// clang-format on

void P226Moves(WeaponMoves& moves) {
    // How far the slide opens, in the units of the shape. The shot and the empty stance share it,
    // so that the slide stops at the same place in both.
    const Vector3 back{0, 0, -4};
    // Keys are given as fractions of the move, and a key with only a time means the rest pose. The
    // slide is fully back from the very start, waits there until 0.15 and is shut at 0.45.
    moves.OnShot(WeaponMoves::Recoil(2.4f, 7, 0.2f).With({{Slide, {{0, back}, {0.15f, back}, {0.45f}}}}));
    moves.OnMagazineReload({0, -1, -0.2f}, 4);
    // The slide stays open after the last shot.
    moves.SetStance([back](Pose& pose, const Animator& animator) {
        // A pose is moved in metres, unlike the keys of a move, hence the conversion. `back` is
        // captured by value because the stance runs long after P226Moves has returned.
        if (animator.GetInt("Ammo") == 0) pose.Move(Slide, Metres(back));
    });
}

// The click 0.06 seconds after the blast is the slide closing. No third-person view is named, so
// that field keeps its default.
WeaponLooks P226Looks() {
    return {.shape = P226Shape,
            .moves = P226Moves,
            .sounds = WithHandling(
                1500,
                {Sound("Attack", 0.4f, Mix({Louder(Blast(0.5f, 180, 0.006f), 0.85f), Later(Click(1800), 0.06f)}), far)},
                1.3f),
            .effects = {.flash = 14, .casing = 2},
            .grip = Grip::Pistol,
            .firstPerson = FirstPerson<GunStandardModelFPS>};
}

// The drum jumps to -60 degrees at the start of a shot and turns back to zero between 0.2 and 0.6.
// With six chambers, -60 looks just like zero, so the jump can't be seen and each shot seems to
// bring up the next chamber, though the rest pose never changes. The hammer cocks over the same
// stretch.
void RevolverMoves(WeaponMoves& moves) {
    moves.OnShot(WeaponMoves::Recoil(4, 17, 0.34f)
                     .With({
                         {Slide, {{0.2f}, {0.6f, Zero, {-35, 0, 0}}}},
                         {Magazine, {{0, Zero, {0, 0, -60}}, {0.2f, Zero, {0, 0, -60}}, {0.6f}}},
                     }));
    // `open` swings the drum out to the left, and `held` is where the gun stays during the reload.
    // `behind` comes from LeftHandTo, which turns a place on the weapon into a key for the left
    // hand.
    const Vector3 open{-4.6f, -1.2f, 0}, held{-4, 5, 2}, behind = moves.LeftHandTo({-6.5f, 4, -2});
    // The muzzle goes up at 0.28 to empty the drum and down at 0.45 to fill it, while the hand
    // goes to the belt and back. The drum then spins to 300 degrees in the open and to 360 as it
    // shuts. The key at 0.821 drops that to zero, which looks the same; without it the drum would
    // visibly unwind. The cues follow the motion: "Bolt" at 0.7 falls within the spin from 0.68 to
    // 0.78.
    moves.On(
        "Recharge",
        {moves.ReloadSeconds(),
         {{Action,
           {{0.12f, held, {-10, -15, 30}},
            {0.28f, held, {-62, -10, 20}},
            {0.45f, held, {22, -22, 30}},
            {0.74f, held, {20, -22, 32}},
            {0.82f, held, {0, -5, -22}}}},
          {Magazine,
           {{0.08f}, {0.16f, open}, {0.68f, open}, {0.78f, open, {0, 0, 300}}, {0.82f, Zero, {0, 0, 360}}, {0.821f}}},
          {LeftHand,
           {{0.14f, behind},
            {0.32f, belt},
            {0.42f, belt},
            {0.58f, behind - Forward * 4.f},
            {0.64f, behind},
            {0.76f, {-9, -4, 0}}}}},
         {Cue(0.1f, "MagazineOut"), Cue(0.62f, "MagazineIn"), Cue(0.7f, "Bolt")}});
}

WeaponLooks RevolverLooks() {
    const Wave ring = Louder(Struck(Tone(1250), 0.12f), 0.05f);
    std::vector<Wave> ratchet;
    // Seven clicks, 0.038 seconds apart. The last starts at 6 * 0.038 = 0.228, inside the 0.35
    // seconds of the "Bolt" sound that RevolverMoves cues while the drum spins. More clicks need a
    // longer sound.
    for (float tick = 0; tick < 7; ++tick) ratchet.push_back(Later(Louder(Click(2200), 0.7f), tick * 0.038f));
    // No casing among the effects: the empties stay in the drum until the reload.
    return {.shape = RevolverShape,
            .moves = RevolverMoves,
            .sounds = WithHandling(1300,
                                   {Sound("Attack", 0.9f, Mix({Louder(Blast(0.7f, 105, 0.02f), 0.9f), ring}), far),
                                    Sound("Bolt", 0.35f, Mix(ratchet))},
                                   2.3f),
            .effects = {.flash = 24},
            .grip = Grip::Pistol,
            .firstPerson = FirstPerson<RevolverModel>};
}

WeaponLooks UziLooks() {
    return {.shape = UziShape,
            .moves =
                [](WeaponMoves& moves) {
                    // The handle starts from rest and is 6 back at 0.3, where the slide of the
                    // P226 starts open.
                    moves.OnShot(WeaponMoves::Recoil(1.5f, 1.8f, 0.1f).With({{Slide, {{0.3f, {0, 0, -6}}}}}));
                    // The 6 repeats the travel of the handle in the shot above, as the 4 does for
                    // the P226.
                    moves.OnMagazineReload({0, -1.5f, 0}, 6);
                },
            .sounds = WithHandling(
                1700, {Sound("Attack", 0.25f, Mix({Louder(Blast(0.4f, 210, 0.005f), 0.65f), Click(950)}), far)}, 1.5f),
            .effects = {.flash = 15, .casing = 2},
            .grip = Grip::Pistol,
            .firstPerson = FirstPerson<GunStandardModelFPS>};
}

}  // namespace

// The three share standard bullets and the standard remote gun. What sets them apart is the looks,
// the data, where the revolver needs GunRevolverData, and the owner's type, which for the Uzi is
// GunStandard.
std::vector<WeaponDesign> WeaponFamilies::Handguns() {
    return {
        {
            .key = WeaponKey::P226,
            .category = WeaponCategory::Secondary,
            .looks = P226Looks,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::P226>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::Revolver,
            .category = WeaponCategory::Secondary,
            .looks = RevolverLooks,
            .data = MakeData<GunRevolverData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::Revolver>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::Uzi,
            .category = WeaponCategory::Secondary,
            .looks = UziLooks,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::GunStandard>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::StandardGun(),
        },
    };
}
