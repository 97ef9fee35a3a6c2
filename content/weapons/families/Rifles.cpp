// Rifles: automatic, in bursts, and for snipers.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/ScopePicture.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/AWP.h"
#include "game/weapons/kinds/guns/GunStandard.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape ScarShape() {
    // Measures are in centimetres, with z along the barrel and y up. The pairs in a Slab are {z,
    // y}; a Box gives its width, then z from and to, then y from and to. Row counts the first
    // piece too: the four black boxes start at z 23, 26.8, 30.6 and 34.4, so the last ends at
    // 36.9, just inside the accent box that ends at 37. Fields must stay in the order WeaponShape
    // declares them, as C++ demands of designated initialisers.
    return {
        .frame = Solids{
            Slab(body, 4.6f, {{-7, 6}, {37, 6}, {39, 7.5f}, {39, 11}, {-7, 11}}),
            Slab(shaded, 4, {{-5, 6.2f}, {-4, 3.8f}, {9, 3.8f}, {9.5f, 0.5f}, {17, 1.5f}, {17.5f, 6.2f}}),
            Slab(shaded, 3.8f, {{-7, 10.4f}, {-26, 10.4f}, {-27, -1}, {-22, -1}, {-18, 4.5f}, {-7, 5.5f}}),
            Box(black, 4.2f, -28, -26.2f, -1.5f, 10.6f),
            Box(accent, 5.2f, 24, 37, 6.8f, 8.4f), Box(accent, 3, 21, 37, 4.4f, 6.2f),
            Box(black, 4.75f, 23, 25.5f, 9.2f, 10).Row(4, {0, 0, 3.8f}), Box(black, 4.7f, 5, 20, 8.6f, 9.4f),
            Rod(iron, 8.3f, 39, 52, 1.9f), Box(accent, 2.4f, 41, 43.5f, 7, 11.4f),
        } + Muzzle(accent, 8.3f, 51, 56, 2.7f) + PistolGrip(accent) + Rail(-5, 36, 11) + DotSight(5, 11.8f, 15),
        .slide = {{-2.6f, 9, 18}, {Box(iron, 2.4f, 17.2f, 18.8f, 8.4f, 9.6f).Aside(-3.2f)}},
        .magazine = {{0, -5, 14}, {
            Slab(accent, 2.8f, {{10, 3}, {16.5f, 3}, {17, -4}, {19, -11}, {12.8f, -12.6f}, {10.6f, -5}}),
            Slab(body, 3.2f, {{12.4f, -12}, {19.2f, -10.2f}, {19.6f, -11.4f}, {12.8f, -13.2f}})}},
        .muzzle = {0, 8.3f, 56}, .port = {2.5f, 8.5f, 12},
        .left = Supporting(28, 3.4f), .eye = {0, 15, -13},
    };
}

// The line of sight runs level at y 14.6: the centre of the rear ring, the tip of the glowing
// front post and the eye share that height. Move one and the other two must follow, or the sights
// no longer line up.
WeaponShape M16Shape() {
    // The seven rings start 3.4 apart from z 21, so the last spans 41.4 to 43.6 and stays on the
    // sleeve that ends at 45. The muzzle point repeats the front end of the Muzzle piece, z 66.
    return {
        .frame = Solids{
            Slab(accent, 3.6f, {{-6, 10}, {18, 10}, {18, 5}, {16.5f, 0.5f}, {9.5f, 0}, {9, 3.8f}, {-4, 3.8f}, {-6, 6}}),
            Slab(body, 3.8f, {{-6, 9.6f}, {-30, 9.2f}, {-30, -3}, {-26, -3}, {-6, 5}}),
            Box(black, 4, -31.2f, -29.8f, -3.2f, 9.4f),
            Slab(accent, 1.8f, {{-4, 10}, {-4, 13.2f}, {13, 12.9f}, {15.5f, 10}, {13, 10}, {12, 11.8f}, {-1, 11.8f}, {-1, 10}}),
            Tube(black, 14.6f, -3.2f, -2.6f, 2.6f, 0.3f), Box(black, 1.4f, -3.8f, -2, 13, 13.5f),
            Lathe(iron, 7.8f, {{18, 5.6f}, {20, 4.8f}}), Lathe(shaded, 7.8f, {{20, 5.2f}, {45, 4}}),
            Rod(body, 7.8f, 21, 23.2f, 5.7f).Row(7, {0, 0, 3.4f}),
            Rod(iron, 7.8f, 45, 62, 1.7f),
            Slab(black, 1.1f, {{45.5f, 8}, {48.4f, 13.2f}, {50, 13.2f}, {50.6f, 8}}),
            Box(Glow(0xFFB02E), 0.5f, 49, 49.5f, 13.2f, 14.6f),
        } + Muzzle(black, 7.8f, 61, 66, 2.3f) + PistolGrip(body),
        .slide = {{0, 10, -6}, {Box(iron, 4.4f, -7.4f, -6, 9.4f, 10.4f), Box(iron, 1, -6, 2, 9.3f, 9.9f)}},
        .magazine = {{0, -5, 13}, {Slab(iron, 2.6f, {{10, 3}, {16, 3}, {17.4f, -9}, {11.2f, -10.4f}}),
                                   Slab(black, 2.8f, {{12.6f, -1}, {13.4f, -1}, {14.4f, -8.5f}, {13.6f, -8.7f}})}},
        .muzzle = {0, 7.8f, 66}, .port = {2, 8, 10},
        .left = Supporting(29, 4), .eye = {0, 14.6f, -15},
    };
}

// The eye sits at y 14.2, the axis of the scope, 8 behind its rear end at z -6. The two glowing
// discs are the lenses; they lie just outside the tube, from -6.1 to -6 and from 28 to 28.1, as
// they would be hidden inside it.
WeaponShape AwpShape() {
    // The slide's pivot is at y 8.8, on the axis of the bolt, so that a turn about z in AwpMoves
    // rolls the bolt in place and swings only the handle and its knob.
    return {
        .frame = Solids{
            Slab(body, 4.8f, {{-4, 7.5f}, {42, 7.5f}, {42, 4.5f}, {20, 2.5f}, {10, 3.8f}, {-4, 3.8f}}),
            Slab(body, 4, {{-3, 7}, {-14, 6.5f}, {-16, 9}, {-30, 9}, {-30, -5}, {-22, -5}, {-18, -3}, {-2, -5.5f}, {-2, -3}, {-12, -1}, {-11, 3.6f}, {-3, 4}}),
            Box(black, 4.4f, -32, -29.8f, -5.4f, 9.2f),
            Box(accent, 3.6f, -3, 20, 7, 10.4f), Lathe(accent, 8.6f, {{20, 3}, {74, 2}}),
            Box(black, 3.9f, 75, 76.2f, 8, 9.2f).Row(3, {0, 0, 2}),
            Lathe(accent, 14.2f, {{-6, 4.6f}, {0, 4.4f}, {2, 3}, {17, 3}, {22, 5.8f}, {28, 6}}),
            Rod(Glow(0x2C6FA8), 14.2f, -6.1f, -6, 3.7f), Rod(Glow(0x63C8FF), 14.2f, 28, 28.1f, 5),
            Box(iron, 3.7f, 3, 4.8f, 10.2f, 15.8f).Row(2, {0, 0, 11}),
            Bar(iron, {0, 15, 9.5f}, {0, 17.6f, 9.5f}, 2.4f), Bar(iron, {-3.2f, 14.2f, 9.5f}, {3.2f, 14.2f, 9.5f}, 2.4f),
            Rod(black, 3.4f, 38, 56, 1).Pair(1.4f),
        } + Muzzle(iron, 8.6f, 73, 81, 3.4f) + PistolGrip(shaded),
        .slide = {{0, 8.8f, 0}, {Rod(steel, 8.8f, -5, 8, 2), Bar(steel, {0, 8.8f, -1}, {5, 6.6f, -2}, 0.9f), Ball(black, -2, 6.4f, 2.2f).Aside(5.4f)}},
        .magazine = {{0, -1, 14}, {Slab(accent, 3, {{10, 5}, {18, 5}, {18, -2}, {10, -3.4f}})}},
        .muzzle = {0, 8.6f, 81}, .port = {2, 9, 8},
        .left = Supporting(27, 2), .eye = {0, 14.2f, -14}, .hip = {24, -27, 39},
    };
}
// clang-format on

WeaponLooks ScarLooks() {
    // The shape is passed as a function, not called, so no solids are built here.
    return {.shape = ScarShape,
            .moves =
                [](WeaponMoves& moves) {
                    // Key times are fractions of the move. With 0.16 seconds the slide is 8 back
                    // after 0.032 seconds and home again after 0.096, well before the recoil ends.
                    // A key with a time alone means the rest position.
                    moves.OnShot(WeaponMoves::Recoil(2.2f, 1.1f, 0.16f).With({{Slide, {{0.2f, {0, 0, -8}}, {0.6f}}}}));
                    // The vector points down and a little forward, close to the slope of the
                    // magazine in ScarShape, whose front edge goes 2.5 forward while it drops 14.
                    moves.OnMagazineReload({0, -1, 0.15f}, 8);
                },
            .sounds = WithHandling(900, {Sound("Attack", 0.6f, Louder(Blast(0.7f, 95, 0.014f), 0.7f), far)}),
            .effects = {.flash = 24, .casing = 3},
            .grip = Grip::Rifle,
            .firstPerson = FirstPerson<RifleModel>};
}

WeaponLooks M16Looks() {
    // A faint ringing tone that starts just after the shot; it is mixed into "Attack" below, so it
    // needs no cue of its own.
    const Wave spring = Later(Louder(Struck(Tone(1900, 1500, 0.1f), 0.03f), 0.06f), 0.02f);
    return {.shape = M16Shape,
            .moves =
                [](WeaponMoves& moves) {
                    // No Slide track is added here, unlike for the SCAR: the slide of this shape
                    // is the handle at the rear of the gun, not a part beside the barrel.
                    moves.OnShot(WeaponMoves::Recoil(1.6f, 0.8f, 0.13f));
                    // The magazine leans forward by 1.4 over a drop of 12 along its front edge,
                    // and the 0.1 in the vector keeps the path near that slope.
                    moves.OnMagazineReload({0, -1, 0.1f}, 5);
                },
            .sounds = WithHandling(
                1100, {Sound("Attack", 0.5f, Mix({Louder(Blast(0.8f, 130, 0.011f), 0.85f), spring}), far)}),
            .effects = {.flash = 20, .casing = 2.8f},
            .grip = Grip::Rifle,
            .firstPerson = FirstPerson<RifleModel>};
}

// One shot includes the whole working of the bolt: recoil, handle up, bolt back, bolt forward,
// handle down. Slide and RightHand share the times 0.3, 0.38, 0.5, 0.64 and 0.72, which keeps the
// hand on the knob; change them in both tracks together.
void AwpMoves(WeaponMoves& moves) {
    // The turn of the open bolt is in degrees about z, its travel is 8 to the rear, and toBolt
    // leads the right hand from the grip to the handle.
    const Vector3 open{0, 0, 65}, back{0, 0, -8}, toBolt{4, 7, -2};
    // The length is 0.8 of the time between shots, so the bolt is shut and the hand back on the
    // grip before the next shot can come. A change in the rate of fire stretches all the keys
    // alike.
    Move shot = WeaponMoves::Recoil(7, 7, moves.AttackSeconds() * 0.8f)
                    .With({
                        {Slide, {{0.3f}, {0.38f, Zero, open}, {0.5f, back, open}, {0.64f, Zero, open}, {0.72f}}},
                        {RightHand,
                         {{0.2f},
                          {0.3f, toBolt},
                          {0.38f, toBolt + Up * 4.f},
                          {0.5f, toBolt + Up * 4.f + back},
                          {0.64f, toBolt + Up * 4.f},
                          {0.72f, toBolt},
                          {0.88f}}},
                        {Action, {{0.2f}, {0.42f, {-2, 1, 3}, {-5, -6, 16}}, {0.68f, {-2, 1, 3}, {-4, -5, 14}}}},
                    });
    // Added to the events that Recoil may have made, not put in their place. At 0.36 the handle is
    // almost up, as its turn ends at 0.38. The name must match the "Bolt" sound in AwpLooks.
    shot.events.push_back(Cue(0.36f, "Bolt"));
    moves.OnShot(shot);
    // Straight down, because the sides of this magazine are upright.
    moves.OnMagazineReload({0, -1, 0});
}

WeaponLooks AwpLooks() {
    // A second, much quieter blast follows 0.3 later as the tail of the shot. "Attack" also gets
    // twice the range value of the other two rifles. The casing delay below is set apart from the
    // bolt's keys, so look at it too when retiming AwpMoves.
    const Wave shot = Louder(Mix({Blast(0.9f, 70, 0.035f), Later(Louder(Blast(0.1f, 70, 0.05f), 0.15f), 0.3f)}), 0.95f);
    return {
        .shape = AwpShape,
        .moves = AwpMoves,
        .sounds = WithHandling(700, {Sound("Attack", 1.6f, shot, 2 * far), Sound("Bolt", 0.5f, Rack(700, 0.3f))}, 2.4f),
        .effects = {.flash = 40, .casing = 4.5f, .casingDelay = 0.58f},
        .grip = Grip::Rifle,
        .firstPerson = [](const Rig& rig) -> WeaponModelFPS& {
            auto& model = rig.root.Add<SniperRifleModel>();
            // The scope is stored in the model first, since the next line reaches it through that
            // field.
            model._scope = Content::AddScope(rig.root);
            // The list receives the parent of the rig's container, not the container itself.
            model._scope->_models = {*rig.container.Parent()};
            return model;
        }};
}

}  // namespace

// Each call makes the data and the remote designs anew, while looks are handed over as functions
// to be called later. The three entries differ in their data and owner types, and the AWP also in
// its piercing bullets and its remote design.
std::vector<WeaponDesign> WeaponFamilies::Rifles() {
    return {
        {
            .key = WeaponKey::SCAR,
            .category = WeaponCategory::Main,
            .looks = ScarLooks,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::GunStandard>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::M16,
            .category = WeaponCategory::Main,
            .looks = M16Looks,
            .data = MakeData<GunRifleData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::M16>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::AWP,
            .category = WeaponCategory::Main,
            .looks = AwpLooks,
            .data = MakeData<GunAWPData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::AWP>,
            .bullets = {.owner = OwnerBullets::Piercing},
            .remote = RemoteDesigns::SniperRifle(),
        },
    };
}
