// Guns that fire a spray of pellets.
#include "game/weapons/kinds/guns/Shotguns.h"
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// Builds one shell that points forward, from its rear end at z `back`. For Shell(5, 12) the brass
// spans 12 to 13.2 and the red case 13.2 to 18, which puts the middle at z 15, the pivot of the
// Remington's magazine. The brass is a little wider, as a rim.
Solids Shell(float y, float back) {
    return {Rod(red, y, back + 1.2f, back + 6, 2), Rod(brass, y, back, back + 1.2f, 2.2f)};
}

// clang-format off
WeaponShape RemingtonShape() {
    // The "magazine" is a single shell at y 5, the height of the tube under the barrel, so it can
    // slide forward into it. The slide is the pump. In the holder on the left side, the red and
    // brass bars use the same Row, which keeps each base on its case.
    return {
        .frame = Solids{
            Slab(accent, 3.8f, {{0, 3.8f}, {21, 3.4f}, {21, 9.6f}, {4, 9.6f}, {0, 7.5f}}),
            Slab(body, 3.7f, {{0.5f, 7.6f}, {-6, 4.5f}, {-9, 5.6f}, {-30, 4.4f}, {-30, -5}, {-9, 1}, {-6, 2.5f}, {-4, -4.5f}, {-0.5f, -3}, {2.5f, 4}}),
            Box(black, 4, -31.6f, -29.8f, -5.2f, 4.6f), Box(steel, 0.3f, 10, 17, 6.4f, 8.4f).Aside(1.85f),
            Rod(iron, 5, 21, 56, 2.4f), Box(black, 2.8f, 53, 54.6f, 3.6f, 9), Box(black, 0.9f, 21, 63, 9.2f, 9.8f),
            Ball(Glow(0xFFD27A), 62, 10.4f, 0.9f),
            Bar(red, {-2.8f, 4.6f, 7}, {-2.8f, 8.4f, 7}, 1.8f).Row(4, {0, 0, 2.3f}), Bar(brass, {-2.8f, 8.4f, 7}, {-2.8f, 9.3f, 7}, 2).Row(4, {0, 0, 2.3f}),
        } + Muzzle(accent, 8, 21, 64, 2.7f) + Trigger(),
        .slide = {{0, 4.6f, 37}, {Lathe(shaded, 4.6f, {{29, 3.6f}, {30, 4.7f}, {45, 4.7f}, {46, 3.6f}}), Rod(body, 4.6f, 31, 32.4f, 5.3f).Row(6, {0, 0, 2.3f})}},
        .magazine = {{0, 5, 15}, Shell(5, 12)},
        .muzzle = {0, 8, 64}, .port = {2, 7.5f, 13},
        .right = {{0, 0.5f, -1.5f}, Euler(10, 0, 0)}, .left = Supporting(35, 2.4f), .eye = {0, 17, -14}, .hip = {21, -23, 32},
    };
}

// The numbers of a Rod end in its diameter: barrels 3.1 wide, paired 1.55 to either side, just
// touch. The dark bores stick out by 0.05 at both ends, so that their faces do not coincide with
// those of the barrels. The barrel is a part of its own, as it tips about its pivot at {0, 5, 13}
// for reloading.
WeaponShape SawedOffShape() {
    return {
        .frame = Solids{
            Slab(body, 3.6f, {{1, 8}, {-3.5f, 5}, {-6.5f, -2}, {-6, -5}, {-1.5f, -5.5f}, {0, -1}, {3, 4}}),
            Slab(steel, 5, {{0, 4}, {13, 4}, {13, 6.2f}, {8, 6.2f}, {8, 9.6f}, {3, 9.6f}, {0, 7.6f}}),
            Slab(iron, 0.8f, {{1, 8}, {-0.6f, 10.6f}, {0.4f, 11}, {3, 9}}).Pair(1.6f),
        } + Trigger(),
        .magazine = {{0, 7.8f, 11}, {Rod(red, 7.8f, 9, 14, 2).Pair(1.55f), Rod(brass, 7.8f, 7.8f, 9, 2.3f).Pair(1.55f)}},
        .barrel = {{0, 5, 13}, {
            Rod(accent, 7.8f, 8, 35, 3.1f).Pair(1.55f), Rod(Glow(0x08080A), 7.8f, 7.95f, 35.05f, 2.2f).Pair(1.55f),
            Box(iron, 1, 8, 35, 8, 9.5f), Ball(Glow(0xFFD27A), 34, 10, 0.8f),
            Slab(body, 5.2f, {{13.2f, 3.6f}, {25, 4.4f}, {27, 7}, {13.2f, 7}})}},
        .muzzle = {0, 7.8f, 35},
        .right = {{0, 0, -1.5f}, Euler(25, 0, 0)}, .left = Supporting(20, 2.6f), .eye = {0, 16, -20}, .hip = {20, -22, 34},
    };
}
// clang-format on

void RemingtonMoves(WeaponMoves& moves) {
    // Slide and left hand get the very same keys, so the hand stays on the pump through its 8 of
    // travel.
    const std::vector<Key> pump{{0.36f}, {0.54f, {0, 0, -8}}, {0.76f}};
    // Pumping is part of the shot and ends at 0.76 of a move that lasts 0.9 of the time between
    // shots, so the pump is home before the next one.
    Move shot = WeaponMoves::Recoil(7, 9, moves.AttackSeconds() * 0.9f)
                    .With({{Slide, pump}, {LeftHand, pump}, {Action, {{0.3f}, {0.54f, {0, 1, -1.5f}, {-5, 0, 6}}}}});
    // Sounds while the pump goes back, between 0.36 and 0.54.
    shot.events.push_back(Cue(0.44f, "Bolt"));
    moves.OnShot(shot);

    // The gun lies on its side from the first shell to the last.
    const Track onItsSide = Held(Action, {-3, 7, 3}, {-20, -16, -48});
    // `grab` brings the left hand to the shell in its rest position. Adding an offset of the shell
    // to it gives the hand's place for that offset, which is how hand and shell move as one below.
    const Vector3 grab = moves.LeftHandTo({-1, 0, 13}), below{0, -5, -3};
    // The last shell stays in the gun until the hand is out of sight, at the belt, and fetches the next.
    const auto shell = [&](float seconds, float fetched, float in) {
        // Two keys only 0.001 apart make the shell jump to the belt instead of flying there. Keys
        // must rise in time, so `fetched` has to stay below `in` * 0.65. For the first shell these
        // are 0.2 and 0.41.
        const Track path{Magazine,
                         {{fetched}, {fetched + 0.001f, belt}, {in * 0.65f, below, {-25, 0, 0}}, {in, {0, 0, 3}}}};
        // Reaches the belt at `fetched`, just when the shell jumps there, and goes back to it at
        // the end, where the next shell begins.
        const Track hand{
            LeftHand,
            {{fetched, grab + belt}, {in * 0.65f, grab + below}, {in, grab + Forward * 3.f}, {1, grab + belt}}};
        // `fetched` is a fraction of the move, so it is multiplied by the length to give seconds;
        // for Recharge_One that is 0. The lambda holds references to locals and must not outlive
        // this function, but the moves it returns may.
        return Move{seconds, {onItsSide, path, hand}, {Cue(in * 0.9f, "MagazineIn")}, Move::Stays, fetched * seconds};
    };
    // Lays the gun over and takes the hand to the belt, the pose in which Recharge_One starts.
    // Move::Stays keeps it there between the stages.
    moves.On("Recharge_Tactical",
             {1, {onItsSide, Held(LeftHand, grab + belt)}, {}, Move::Stays, moves.ReloadTimes(1).start});
    // Only the first shell allows time for the hand to get from the pump to the belt, 0.2 of the
    // move; later ones start at the belt.
    moves.On("Recharge_First", shell(moves.ReloadSeconds(0), 0.2f, 0.63f));
    moves.On("Recharge_One", shell(moves.ReloadSeconds(1), 0, 0.7f));
    // A shell that is still in the hand goes along, and vanishes in the pump.
    const float end = moves.ReloadTimes(1).end;
    // The shell spans z 12 to 18 at rest, so 22 forward puts it at 34 to 40, inside the pump,
    // which covers 29 to 46. The gun is no longer held on its side here and so comes upright.
    moves.On("Recharge_End", {end, {Held(Magazine, {0, 0, 22})}, {Cue(0.3f, "Scope")}, Move::Returns, end});
}

WeaponLooks RemingtonLooks() {
    return {.shape = RemingtonShape,
            .moves = RemingtonMoves,
            .sounds = WithHandling(600, {Sound("Attack", 1, Louder(Blast(0.6f, 65, 0.035f), 0.95f), far),
                                         Sound("Bolt", 0.35f, Louder(Rack(520, 0.17f), 1.5f))}),
            .effects = {.flash = 38, .casing = 5, .casingColor = 0xE0453A, .casingDelay = 0.42f},
            .grip = Grip::Rifle,
            .firstPerson = FirstPerson<Remington870Model>};
}

// The same two shells play both the spent and the fresh pair: they tip with the barrel, are thrown
// out, drop from view, and come back from the belt in the hand.
void SawedOffMoves(WeaponMoves& moves) {
    moves.OnShot(WeaponMoves::Recoil(7, 20, 0.4f));
    // `seated` is how far the shells' pivot travels when the barrel tips by 38 degrees about its
    // hinge: from 2.8 above and 2 behind it to about 3.4 above and 0.1 ahead. Work it out again if
    // a pivot or the angle changes. `out` lies 8.2 further back along the tipped barrel, more than
    // the 6.2 length of a shell, so the shells are clear of it.
    const Vector3 held{-4, 5, 3}, open{38, 0, 0}, seated{0, 0.7f, 2.1f}, out = seated + Vector3(0, 5, -6.5f);
    const Vector3 grab = moves.LeftHandTo({-3, 8, 7});
    // Barrel and shells share the times 0.06, 0.16, 0.74 and 0.81, or the shells would slip
    // through the barrel as it opens and shuts. Hand and shells share 0.4, 0.56 and 0.65, from the
    // belt into the chambers; then the hand lets go and pushes the barrel shut.
    moves.On("Recharge",
             {moves.ReloadSeconds(),
              {{Action, {{0.14f, held, {-18, -24, 10}}, {0.72f, held, {-12, -26, 12}}, {0.82f, held, {-28, -10, 0}}}},
               {Barrel, {{0.06f}, {0.16f, Zero, open}, {0.74f, Zero, open}, {0.81f}}},
               {Magazine,
                {{0.06f},
                 {0.16f, seated, open},
                 {0.24f, {6, 14, -16}, {-90, 0, 0}},
                 {0.32f, {14, -30, -34}},
                 {0.4f, belt},
                 {0.56f, out, open},
                 {0.65f, seated, open},
                 {0.74f, seated, open},
                 {0.81f}}},
               {LeftHand,
                {{0.14f, {0, -4, -1}},
                 {0.3f, grab + belt},
                 {0.4f, grab + belt},
                 {0.56f, grab + out},
                 {0.65f, grab + seated},
                 {0.74f, {0, -5, -1}},
                 {0.81f}}}},
              {Cue(0.1f, "MagazineOut"), Cue(0.62f, "MagazineIn"), Cue(0.79f, "Bolt")}});
}

WeaponLooks SawedOffLooks() {
    // "Bolt" is the click of the barrel locking, cued at 0.79 of the reload. No casing is named in
    // the effects, since the spent shells leave in SawedOffMoves.
    return {.shape = SawedOffShape,
            .moves = SawedOffMoves,
            .sounds = WithHandling(750, {Sound("Attack", 0.9f, Louder(Blast(0.6f, 52, 0.04f), 0.8f), far),
                                         Sound("Bolt", 0.15f, Louder(Click(480), 1.8f))}),
            .effects = {.flash = 42, .flashColor = 0xFF9F45},
            .grip = Grip::Pistol,
            .firstPerson = FirstPerson<SawnOffModel>};
}

}  // namespace

// Both guns share bullets and remote design. The Remington takes pump data and the main slot, the
// sawed-off plain gun data and the secondary slot.
std::vector<WeaponDesign> WeaponFamilies::Shotguns() {
    return {
        {
            .key = WeaponKey::Remington870,
            .category = WeaponCategory::Main,
            .looks = RemingtonLooks,
            .data = MakeData<GunPumpData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::Remington870>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::Shotgun(),
        },
        {
            .key = WeaponKey::SawedOff,
            .category = WeaponCategory::Secondary,
            .looks = SawedOffLooks,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = OwnerWeapons::Plain<WeaponSpace::SawnOff>,
            .bullets = {.owner = OwnerBullets::Standard},
            .remote = RemoteDesigns::Shotgun(),
        },
    };
}
