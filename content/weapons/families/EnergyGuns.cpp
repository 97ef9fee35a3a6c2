// Guns that shoot plasma, beams and frost.
#include "game/weapons/kinds/guns/EnergyGuns.h"
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/GunBallistic.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape ExoGunShape() {
    constexpr Paint plasma = Glow(0xFF9A3C);
    // Slab outlines give z first, then height. The black rod, the slide and the muzzle share one
    // axis at height 8. The eye is as high as the sight's dot, 15.6: if one is moved, the other
    // must follow, or the dot leaves the middle of the view.
    return {
        .frame = Solids{
            Slab(body, 6, {{-12, 6}, {-6, 3.8f}, {24, 3}, {28, 6}, {28, 10}, {20, 12.4f}, {-4, 12.4f}, {-12, 10}}),
            Slab(accent, 6.6f, {{-8, 7}, {3, 7}, {6, 10.6f}, {-6, 10.6f}}), Box(plasma, 6.2f, 19, 20, 5.5f, 10.5f).Row(3, {0, 0, 2.2f}),
            Rod(black, 8, 28, 40, 3.4f), Tube(plasma, 8, 30, 31, 6.4f, 1).Row(3, {0, 0, 3}),
            Slab(accent, 1.8f, {{26, 11}, {38, 13}, {47, 10.4f}, {38, 11.4f}, {28, 9.6f}}).Turned({0, 0, 60}, {0, 8, 0}).Around(3, 8),
            Box(plasma, 3, -12.1f, -11, 7.2f, 8.8f),
        } + PistolGrip(black) + DotSight(4, 12.3f, 15.6f, 0xFF9A3C),
        .slide = {{0, 8, 41}, {Ball(Glow(0xFFE3A8), 41, 8, 4.2f)}},
        .magazine = {{-3.6f, 7.5f, 12}, {Ball(plasma, 12, 7.5f, 6).Aside(-2.4f), Tube(iron, 7.5f, 11.3f, 12.7f, 7, 0.8f).Aside(-2.4f)}},
        .muzzle = {0, 8, 45},
        .left = Supporting(21, 1.6f), .eye = {0, 15.6f, -16}, .hip = {23, -25, 39},
    };
}

WeaponShape EnergyRifleShape() {
    constexpr Paint beam = Glow(0x5FE3FF);
    // There is no magazine, which goes with the looks having no OnMagazineReload and the design
    // having buttons without reload. The barrel is a ring of four blocks with its pivot on the
    // beam's axis, at height 7.8, so it can slide and spin along the beam without leaving it.
    return {
        .frame = Solids{
            Slab(body, 4.6f, {{-8, 5}, {-4, 3.8f}, {18, 3.8f}, {22, 6}, {22, 11}, {-4, 11.6f}, {-8, 10}}),
            Slab(accent, 3.4f, {{-7, 10}, {-26, 9}, {-28, 0}, {-24, 0}, {-22, 6}, {-7, 6}}),
            Slab(body, 3.6f, {{20, 9.4f}, {60, 9.4f}, {54, 11.2f}, {20, 11.2f}}), Slab(body, 3.6f, {{20, 6.2f}, {56, 6.2f}, {48, 4}, {18, 3.4f}}),
            Rod(beam, 7.8f, 22, 53, 1.5f), Box(accent, 4.3f, 26, 27.6f, 5.2f, 10.4f).Row(4, {0, 0, 6.5f}),
            Slab(accent, 4.9f, {{-3, 6}, {15, 6}, {18, 9.6f}, {0, 9.6f}}), Box(beam, 5.1f, 2, 4, 7, 8.6f).Row(4, {0, 0, 3}),
            Box(beam, 0.6f, 10, 50, 11.1f, 11.45f),
        } + PistolGrip(black) + DotSight(3, 11.4f, 14.8f, 0x5FE3FF),
        .barrel = {{0, 7.8f, 23}, {Box(beam, 1, 22.4f, 24.4f, 9.6f, 10.8f).Around(4, 7.8f)}},
        .muzzle = {0, 7.8f, 58},
        .left = Supporting(29, 2.4f), .eye = {0, 14.8f, -14},
    };
}

WeaponShape FreezeRayShape() {
    constexpr Paint frost = Glow(0xBDF3FF);
    // Lathe turns an outline of z and radius around an axis at the height given first, so {6, 8}
    // makes the tank 8 in radius at z 6. The muzzle, at z 32, is just short of the tip at 33.
    return {
        .frame = Solids{
            Lathe(body, 7.8f, {{-9, 0}, {-7.5f, 4.6f}, {-3, 7.6f}, {6, 8}, {12, 6}, {15, 3.4f}}),
            Slab(accent, 0.7f, {{-10, 13}, {-6, 10}, {1, 11}, {-5, 13.4f}}).Turned({0, 0, 60}, {0, 7.8f, 0}).Around(3, 7.8f),
            Rod(steel, 7.8f, 15, 24, 2), Rod(frost, 7.8f, 15.5f, 16.2f, 5.6f).Row(3, {0, 0, 2.2f}),
            Lathe(accent, 7.8f, {{22, 2.4f}, {25, 6.6f}, {27.5f, 8.4f}}), Lathe(frost, 7.8f, {{27.5f, 6.6f}, {28, 2.4f}, {33, 0}}, 6),
        } + PistolGrip(accent) + DotSight(2, 11.6f, 16.4f, 0x5FE3FF),
        .magazine = {{-5, 8, 4}, {Rod(Glow(0x4FC3F7), 8, 0, 8, 3.2f).Aside(-5), Rod(steel, 8, -1.4f, 0, 3.8f).Aside(-5).Row(2, {0, 0, 9.4f})}},
        .muzzle = {0, 7.8f, 32},
        .left = cupping, .eye = {0, 16.4f, -24}, .hip = {20, -22, 39},
    };
}
// clang-format on

/// A cell that is switched off and on, in place of a magazine's clicks.
List Electric(float hertz, const Wave& shot) {
    // Switching off falls to a quarter of the pitch, and switching on climbs from a third of it:
    // for 600 Hz, down to 150 and up from 200.
    const Wave down = Louder(Zap(hertz, hertz / 4), 0.5f), up = Louder(Zap(hertz / 3, hertz, 0.1f), 0.5f);
    // Reload holds the whole change in one sound: down at once and up after 1.4 s, which leaves
    // 0.5 s of the clip for it. MagazineOut and MagazineIn are the same two steps apart.
    return WithHandling(hertz, {Sound("Attack", 0.7f, shot, far), Sound("Draw", 0.45f, up),
                                Sound("MagazineOut", 0.35f, down), Sound("MagazineIn", 0.45f, Mix({Click(hertz), up})),
                                Sound("Reload", 1.9f, Mix({down, Later(up, 1.4f)}))});
}

WeaponLooks ExoGunLooks() {
    return {
        .shape = ExoGunShape,
        .moves =
            [](WeaponMoves& moves) {
                // Holds the glowing ball 16 back until 0.4, at z 25 instead of 41 and so behind
                // the barrel's start at 28, then lets it return to the front.
                moves.OnShot(WeaponMoves::Recoil(5, 5, 0.55f).With({{Slide, {{0, {0, 0, -16}}, {0.4f, {0, 0, -16}}}}}));
                // The cell sits on the left side, at x -3.6, so it comes out sideways and not
                // downwards.
                moves.OnMagazineReload({-1, 0, 0});
            },
        .sounds = Electric(600, Mix({Louder(Zap(900, 90, 0.1f), 0.8f), Louder(Blast(0.5f, 70, 0.02f), 0.45f)})),
        .effects = {.flash = 30, .flashColor = 0xFF7A2B},
        .grip = Grip::Rifle,
        .firstPerson = FirstPerson<GunStandardModelFPS>};
}

WeaponLooks EnergyRifleLooks() {
    const Wave shot = Mix({Louder(Zap(2400, 300, 0.05f), 0.8f), Louder(Blast(0.7f, 180, 0.02f), 0.4f)});
    // Starts 0.2 s after the shot and climbs for 0.4 s, so it reaches its top before the attack's
    // clip of 0.7 s ends.
    const Wave charge = Later(Louder(Struck(Tone(500, 1900, 0.4f), 0.2f, 0.3f), 0.1f), 0.2f);
    return {.shape = EnergyRifleShape,
            .moves =
                [](WeaponMoves& moves) {
                    // With its single key at 0, the ring starts 28 ahead, at z 51 near the beam's
                    // end at 53, and runs back to 23 while it turns once around.
                    moves.OnShot(WeaponMoves::Recoil(3.5f, 2, 0.7f).With({{Barrel, {{0, {0, 0, 28}, {0, 0, 360}}}}}));
                },
            .sounds = Electric(1400, Mix({shot, charge})),
            .effects = {.flash = 24, .flashColor = 0x4FD2FF},
            .grip = Grip::Rifle,
            .firstPerson = FirstPerson<EnergyRifleModelFPS>};
}

WeaponLooks FreezeRayLooks() {
    // The three chimes follow each other by 0.06 s, each higher and a little softer than the last.
    const Wave frost =
        Mix({Louder(Struck(Noise(14000), 0.1f, 0.02f), 0.25f), Louder(Chime(1760, 0.1f), 0.4f),
             Later(Louder(Chime(2350, 0.1f), 0.35f), 0.06f), Later(Louder(Chime(2960, 0.1f), 0.3f), 0.12f)});
    return {.shape = FreezeRayShape,
            .moves =
                [](WeaponMoves& moves) {
                    moves.OnShot(WeaponMoves::Recoil(3, 8, 0.35f));
                    moves.OnMagazineReload({-0.8f, 0, -0.4f});
                },
            .sounds = Electric(2100, frost),
            .effects = {.flash = 20, .flashColor = 0xBDF3FF},
            .grip = Grip::Pistol,
            .firstPerson = FirstPerson<GunStandardModelFPS>};
}

}  // namespace

// Each call makes new data records, so numbers filled in through one result don't show in another.
std::vector<WeaponDesign> WeaponFamilies::EnergyGuns() {
    // The remote designs are made right here, while the owner's builds are just passed on.
    // WeaponShapes::Looks calls this while it initialises its static map, so nothing called here
    // may ask WeaponShapes for a shape: that would enter the same initialisation again.
    return {
        {
            .key = WeaponKey::ExoGun,
            .category = WeaponCategory::Main,
            .looks = ExoGunLooks,
            .data = MakeData<ExogunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::Exogun>,
            .bullets = {.owner = OwnerBullets::ExoBolt},
            .remote = RemoteDesigns::ExoGun(),
        },
        {
            .key = WeaponKey::EnergyRifle,
            .category = WeaponCategory::Main,
            .looks = EnergyRifleLooks,
            .data = MakeData<GunData>(WeaponButtons::aimsWithoutReload),
            .owner = OwnerWeapons::Plain<WeaponSpace::EnergyRifle>,
            .bullets = {.owner = OwnerBullets::Beam},
            .remote = RemoteDesigns::EnergyRifle(),
        },
        {
            .key = WeaponKey::FreezeRay,
            .category = WeaponCategory::Secondary,
            .looks = FreezeRayLooks,
            .data = MakeData<FreezeRayData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::FreezeRay>,
            .bullets = {.owner = OwnerBullets::FreezeBolt},
            .remote = RemoteDesigns::FreezeRay(),
        },
    };
}
