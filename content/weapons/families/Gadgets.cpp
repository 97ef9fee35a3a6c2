// Weapons that place objects: mines, jump pads and portals.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/throwables/Throwables.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"
#include "game/weapons/views/firstperson/HandModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape TripmineShape() {
    // Parts are modelled along z and then stood up. Upright comes last because Turned and Around
    // work about z. The outline from -2.5 to 3 so becomes the mine's height, 5.5, and the four
    // boxes stand on its diagonals.
    return {
        .frame = {Lathe(body, 0, {{-2.5f, 17}, {-1, 20}, {1, 20}, {3, 13}}, 8).Upright(), Tube(accent, 0, 2.6f, 3.8f, 10, 1.2f).Upright(),
                  Ball(Glow(0xFF6BEA), 0, 3.2f, 6.4f), Box(accent, 3, -2.6f, 1.8f, 8.4f, 11.4f).Turned({0, 0, 45}).Around(4).Upright()},
        .right = {{8, -2.5f, -3}, Euler(70, 0, 0)}, .hip = {21, -25, 48}, .hipTurn = {-28, -6, 0},
    };
}

WeaponShape JumpPadShape() {
    // The outline lies in z and height. The turn by 90 lays it flat, so the arrow is 0.4 thick, 8
    // wide and points ahead.
    const Solid arrow = Slab(Glow(0xC8FAFF), 0.4f, {{-1.5f, -4}, {2, 0}, {-1.5f, 4}, {-3.5f, 4}, {0, 0}, {-3.5f, -4}}).Turned({0, 0, 90});
    // The steel rings are repeated before they are stood up, so they stack upwards from 0.3 to 2.8
    // and fill the gap below the plate, which starts at 3. The plate is the slide and holds the
    // arrows on its top, at 4.6, so that they move with it.
    return {
        .frame = {Lathe(body, 0, {{-3, 23}, {-1.4f, 24}, {0, 21}}, 16).Upright(), Tube(steel, 0, 0.3f, 0.8f, 12, 1).Row(3, {0, 0, 1}).Upright()},
        .slide = {{0, 3, 0}, {Lathe(accent, 0, {{3, 18}, {4, 19}, {4.6f, 17}}, 16).Upright(), arrow.Moved({0, 4.6f, -1.5f}).Row(2, {0, 0, 4.4f})}},
        .right = {{10, -3, -3}, Euler(70, 0, 0)}, .left = Hand{{-10, -3, -3}, Euler(70, 0, 0)}, .hip = {15, -29, 48}, .hipTurn = {-28, -6, 0},
    };
}

WeaponShape PortalGunShape() {
    constexpr Paint first = Glow(0x4FA8FF), second = Glow(0xFF9A3C);
    // The ring has the first colour above and below and the second at its sides, so it looks the
    // same after half a turn. The move in PortalGunLooks relies on that, and on the pivot being at
    // the ring's centre, at height 8.4.
    return {
        .frame = Solids{
            Slab(body, 7, {{-9, 6}, {-5, 3.8f}, {20, 3.8f}, {24, 6}, {24, 11}, {18, 13}, {-5, 13}, {-9, 11}}),
            Box(accent, 7.6f, -3, 16, 7, 10.6f), Box(accent, 3, -6, 15, 12.8f, 13.8f),
            Rod(first, 13, -2, 12, 2.2f).Aside(-2.6f), Rod(second, 13, -2, 12, 2.2f).Aside(2.6f),
            Lathe(accent, 8.4f, {{24, 7}, {29, 4}}), Ball(Glow(0xE8F6FF), 30, 8.4f, 3.6f), Box(body, 1.6f, 22, 37, 7.4f, 9.4f).Pair(5.4f), Box(body, 11, 21, 23.5f, 7.2f, 9.6f),
        } + PistolGrip(accent),
        .barrel = {{0, 8.4f, 35}, {Tube(accent, 8.4f, 34, 36, 10, 1), Box(first, 2.6f, 33.7f, 36.3f, 12.2f, 13.7f).Around(2, 8.4f),
                                   Box(second, 2.6f, 33.7f, 36.3f, 12.2f, 13.7f).Around(2, 8.4f).Turned({0, 0, 90}, {0, 8.4f, 0})}},
        .muzzle = {0, 8.4f, 37},
        .left = Supporting(18, 2.2f), .hip = {24, -28, 39},
    };
}

WeaponShape PortalGemShape() {
    return {
        .frame = {Lathe(body, 0, {{-7, 0}, {0, 8.6f}, {2, 8.6f}, {8, 0}}, 5).Upright(), Tube(accent, 0, 0.4f, 1.6f, 9.4f, 0.7f).Upright(),
                  Ball(Glow(0xF3D9FF), 0, 5.6f, 0.9f).Moved({0, -4.6f, 4.7f}).Turned({90, 0, 0}).Around(5).Upright()},
        .right = {{1.2f, -5.5f, 0}, Identity}, .hip = {25, -17, 39}, .hipTurn = {8, -10, 8},
    };
}
// clang-format on

/// Pushed away with both hands; the next one comes up from below.
Move PutDown(const WeaponMoves& moves) {
    // Lasts as long as an attack. The pad is 16 ahead at 0.2 and 30 below at 0.45. The last key
    // keeps it down there but draws it back to z -8, so the next one starts its way up closer to
    // the player. The cue names a sound, so the weapon needs one with the key "Attack".
    return {moves.AttackSeconds(),
            {{Action,
              {{0.2f, {-4, 2, 16}, {24, 0, 0}}, {0.45f, {0, -30, 4}, {50, 0, 0}}, {0.55f, {0, -30, -8}, {20, 0, 0}}}}},
            {Cue(0, "Attack")}};
}

WeaponModelFPS& ThrownGadget(const Rig& rig) {
    // The model has to be told which object is the gadget in the hand: here, the rig's whole
    // shape.
    return rig.root.Add<ThrowableProjectileModelFPS>([&](auto& model) { model._heldModel = rig.shape; });
}

WeaponLooks TripmineLooks() {
    // Serves all three sounds: alone for Draw and Pin, and twice, 0.12 s apart, over the swish of
    // the throw.
    const Wave beep = Louder(Struck(Tone(1500), 0.03f), 0.3f);
    return {
        .shape = TripmineShape,
        .moves = [](WeaponMoves& moves) { moves.OnThrows(); },
        .sounds = WithHandling(800, {Sound("Attack", 0.45f, Mix({Louder(Swish(1800), 0.6f), beep, Later(beep, 0.12f)})),
                                     Sound("Draw", 0.25f, beep), Sound("Pin", 0.25f, beep)}),
        .grip = Grip::Throw,
        .firstPerson = ThrownGadget,
        .thirdPerson = ThirdPerson<ThrowableModelTPS>};
}

WeaponLooks JumpPadPlacerLooks() {
    return {.shape = JumpPadShape,
            .moves =
                [](WeaponMoves& moves) {
                    // The plate is pressed down by 2, springs to 3 above its place and is at rest
                    // again by 0.4, just before the pad is at its lowest at 0.45.
                    moves.On("Attack", PutDown(moves).With({{Slide, {{0.1f, {0, -2, 0}}, {0.2f, {0, 3, 0}}, {0.4f}}}}));
                },
            .sounds = WithHandling(560, {Sound("Attack", 0.45f, Mix({Click(400), Zap(160, 480, 0.09f)}))}),
            .grip = Grip::Throw,
            .firstPerson = FirstPerson<PlaceModelFPS>,
            .thirdPerson = ThirdPerson<ThrowableModelTPS>};
}

WeaponLooks PortalGunLooks() {
    // The second zap starts at 880, the pitch the first one climbs to, so together they make one
    // rise and fall: 220, 880, 330.
    const Wave warp = Mix({Zap(220, 880, 0.11f), Later(Louder(Zap(880, 330), 0.5f), 0.1f),
                           Louder(Struck(Noise(5000), 0.07f, 0.05f), 0.25f)});
    return {.shape = PortalGunShape,
            .moves =
                [](WeaponMoves& moves) {
                    // Starts half a turn away and turns back to rest. As the ring looks the same
                    // both ways, the jump at the start can't be seen.
                    moves.OnShot(WeaponMoves::Recoil(4, 5, 0.4f).With({{Barrel, {{0, Zero, {0, 0, 180}}}}}));
                },
            .sounds = WithHandling(
                1000, {Sound("Attack", 0.6f, warp, 2 * near), Sound("Draw", 0.45f, Louder(Zap(110, 440, 0.1f), 0.6f))}),
            .effects = {.flash = 22, .flashColor = 0x9FB8FF},
            .grip = Grip::Rifle,
            .firstPerson = [](const Rig& rig) -> WeaponModelFPS& {
                // The lambda's return type has to be spelled out, or it would return a copy and
                // not the component that was added.
                return rig.root.Add<PortalGunModelFPS>([&](PortalGunModelFPS& model) { model._shotVFX = rig.flash; });
            }};
}

WeaponLooks PortalGemLooks() {
    const auto chimes = [](float hertz) {
        // The second chime is half again as high as the first. The three uses climb from one to
        // the next: 660 and 990 for Draw, 990 and 1485 for Pin, 1320 and 1980 for Attack.
        return Mix({Louder(Chime(hertz, 0.12f), 0.35f), Later(Louder(Chime(hertz * 1.5f, 0.12f), 0.35f), 0.08f)});
    };
    return {.shape = PortalGemShape,
            .moves = [](WeaponMoves& moves) { moves.OnThrows(); },
            .sounds = WithHandling(2600, {Sound("Attack", 0.7f, Mix({Louder(Swish(3000), 0.5f), chimes(1320)})),
                                          Sound("Pin", 0.6f, chimes(990)), Sound("Draw", 0.6f, chimes(660))}),
            .grip = Grip::Throw,
            .firstPerson = ThrownGadget,
            .thirdPerson = ThirdPerson<ThrowableModelTPS>};
}

}  // namespace

// As in the other families, each call makes new data records, and WeaponShapes::Looks calls this
// during its own initialisation, so the same limits hold.
std::vector<WeaponDesign> WeaponFamilies::Gadgets() {
    // What a record leaves out stays an empty Build: just the jump pad placer fills bullets.pad,
    // and none of these fills bullets.flame. The portal gun and the gem have two attack buttons
    // with the same icon, the other two have one.
    return {
        {
            .key = WeaponKey::SubspaceTripmine,
            .category = WeaponCategory::Utility,
            .looks = TripmineLooks,
            .data = MakeData<SubspaceTripmineData>(WeaponButtons::OneAttack(Icon::Hand)),
            .owner = OwnerWeapons::Plain<WeaponSpace::SubspaceTripmine>,
            .bullets = {.owner = OwnerBullets::Tripmine},
            .remote = RemoteDesigns::Tripmine(),
        },
        {
            .key = WeaponKey::JumpPadPlacer,
            .category = WeaponCategory::Utility,
            .looks = JumpPadPlacerLooks,
            .data = MakeData<JumpPadPlacerData>(WeaponButtons::OneAttack(Icon::Hand)),
            .owner = OwnerWeapons::JumpPadPlacer,
            .bullets = {.owner = OwnerBullets::PadShot, .pad = OwnerBullets::Pad},
            .remote = RemoteDesigns::JumpPadPlacer(),
        },
        {
            .key = WeaponKey::PortalGun,
            .category = WeaponCategory::Utility,
            .looks = PortalGunLooks,
            .data = MakeData<GunData>(WeaponButtons::TwoAttacks(Icon::Attack)),
            .owner = OwnerWeapons::PortalGun,
            .bullets = {.owner = OwnerBullets::PortalShot},
            .remote = RemoteDesigns::PortalGun(),
        },
        {
            .key = WeaponKey::PortalGem,
            .category = WeaponCategory::Utility,
            .looks = PortalGemLooks,
            .data = MakeData<ThrowableProjectileData>(WeaponButtons::TwoAttacks(Icon::Hand)),
            .owner = OwnerWeapons::Plain<WeaponSpace::PortalGem>,
            .bullets = {.owner = OwnerBullets::PortalGem},
            .remote = RemoteDesigns::PortalGem(),
        },
    };
}
