// Weapons whose shots can be seen to fly: bow, slingshot and paintball gun.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/DrawnGuns.h"
#include "game/weapons/kinds/guns/GunBallistic.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape BowShape() {
    // Only the upper limb is drawn. Half a turn about z makes the lower one, which works because
    // the outline is centred on x 0 and keeps its z.
    const Solid limb = Slab(body, 3, {{2, 13}, {4, 22}, {0, 33}, {-9, 43}, {-12, 49}, {-10.5f, 53}, {-13.2f, 49.4f}, {-10.6f, 42}, {-2.2f, 32}, {1, 22}, {-1.4f, 13}});
    const Solid band = Box(accent, 3.6f, -1.8f, 3.2f, 13, 15);
    // The slide has a place but no solids: it marks the nock, where the arrow's rear end lies too,
    // at z -13. Around turns the three feathers about an axis given by height alone, so Aside must
    // come after it to shift them onto the shaft at x 1.6. Ring, bead and eye share x 4.7 and y 12
    // for aiming.
    return {
        .frame = {limb, limb.Turned({0, 0, 180}), band, band.Turned({0, 0, 180}),
                  Slab(shaded, 2.4f, {{-1.4f, 14}, {2.6f, 14}, {3.6f, 6}, {2, 0}, {3.6f, -6}, {2.6f, -14}, {-1.4f, -14}, {-0.4f, -6}, {-1.8f, 0}, {-0.4f, 6}}),
                  Bar(black, {0, -4.6f, 0}, {0, 4.6f, 0}, 3.6f),
                  Bar(black, {0, 12, 2}, {3, 12, 2}, 0.5f), Tube(black, 12, 1.6f, 2.4f, 3.6f, 0.2f).Aside(4.7f), Ball(Glow(0x7CFF6B), 2, 12, 0.35f).Aside(4.7f)},
        .slide = {{1.6f, 6, -13}},
        .magazine = {{1.6f, 6, -13}, {Rod(accent, 6, -13, 46, 0.8f).Aside(1.6f), Blade(steel, 0.7f, 0.7f, {{45, 4.3f}, {53, 6}, {45, 7.7f}}).Aside(1.6f),
                                      Slab(body, 0.15f, {{-11, 6}, {-11.6f, 8}, {-7, 8}, {-3, 6}}).Around(3, 6).Aside(1.6f)}},
        .cords = {{accent, {0, 49, -12.8f}, 0.35f}, {accent, {0, -49, -12.8f}, 0.35f}},
        .muzzle = {1.6f, 6, 14},
        .right = {{4, 2, -15}, Identity}, .left = Hand{Zero, Identity}, .eye = {4.7f, 12, -54}, .hip = {16, -23, 58}, .hipTurn = {0, -6, -28},
    };
}

// The cords start on the prongs, 5 to either side. The ball is 2.4 wide around z -9.8, so its back
// touches the front of the pouch at z -11; both have the same pivot and move together.
WeaponShape SlingshotShape() {
    return {
        .frame = {Bar(body, {0, -7, 0}, {0, 7, 0}, 3), Bar(black, {0, -5.5f, 0}, {0, 4.5f, 0}, 3.4f), Ball(body, 0, 6.8f, 3.4f),
                  Bar(body, {0, 6.5f, 0}, {5, 11, 0}, 2.5f), Bar(body, {0, 6.5f, 0}, {-5, 11, 0}, 2.5f), Ball(body, 0, 11, 2.5f).Pair(5),
                  Bar(body, {0, 11, 0}, {0, 18, 0}, 2.2f).Pair(5), Bar(accent, {0, 15.6f, 0}, {0, 17, 0}, 2.7f).Pair(5)},
        .slide = {{0, 14, -11}, {Box(accent, 3.6f, -11.8f, -11, 12.8f, 15.2f)}},
        .magazine = {{0, 14, -11}, {Ball(steel, -9.8f, 14, 2.4f)}},
        .cords = {{accent, {5, 16.3f, 0}, 0.6f}, {accent, {-5, 16.3f, 0}, 0.6f}},
        .muzzle = {0, 16, 2},
        .right = {{2, 10, -14}, Identity}, .left = Hand{Zero, Identity}, .eye = {0, 20, -50}, .hip = {15, -31, 54}, .hipTurn = {0, -14, -14},
    };
}

WeaponShape PaintballShape() {
    // Sizes of a Lathe are diameters: the hopper is 8.2 wide around y 5.5 and reaches y 9.6. The
    // highest ball in it ends at 10.3, still under the 11.2 of the sights.
    return {
        .frame = Solids{
            Slab(body, 3.6f, {{-6, 4}, {17, 4}, {19, 6}, {19, 9.6f}, {-3, 9.6f}, {-6, 8}}),
            Slab(Plain(0xF0438C), 3.8f, {{1, 6.2f}, {14, 6.2f}, {16, 7.6f}, {3, 7.6f}}), Bar(accent, {0, 4.4f, 15}, {0, -5, 15}, 3),
            Rod(accent, 7.6f, 19, 34, 2.4f), Bar(iron, {0, 6, 9}, {4, 6, 9}, 2.4f),
            Lathe(steel, -7.6f, {{-24, 0}, {-23, 4.6f}, {-20, 6.6f}, {-10, 6.6f}, {-6.5f, 2.6f}, {1, 2.6f}}),
        } + Muzzle(body, 7.6f, 33, 42, 3) + PistolGrip(accent) + OpenSights(-2.5f, 17.5f, 9.6f, 11.2f, 0xFF5AD1),
        // Beside the barrel and below the sights, so that the target stays in view.
        .magazine = {{7, 5.5f, 8}, {
            Lathe(accent, 5.5f, {{-1, 0}, {0, 4.6f}, {3, 7.6f}, {10, 8.2f}, {15, 6}, {17, 0}}).Aside(7),
            Ball(Plain(0x36D97B), 4, 8.7f, 2.4f).Aside(6.5f), Ball(Plain(0xF0438C), 6.6f, 9, 2.4f).Aside(7.7f),
            Ball(Plain(0x35B6FF), 9, 9.1f, 2.4f).Aside(6.3f), Ball(Plain(0xFFD93B), 6.4f, 8.3f, 2.4f).Aside(4.9f)}},
        .muzzle = {0, 7.6f, 42},
        .left = Hand{{0, -0.5f, 15}, Identity}, .eye = {0, 14.5f, -20}, .hip = {21, -24, 38},
    };
}
// clang-format on

constexpr Vector3 quiver{26, -46, -50};

/// The string is drawn by `pull` centimetres within `delay` seconds and let go, and the right hand fetches the next
/// shot. Until it is back, the string hangs `slack` away from its place.
Move Loose(const WeaponMoves& moves, float pull, float delay, const Vector3& slack = Zero) {
    // Key times are fractions, so the moment of release is the delay's share of the whole: 0.1
    // seconds of delay and 0.9 between shots give 0.1. The sum must be above zero, and the share
    // below 0.55, or the keys for the way to the quiver fall out of order.
    const float seconds = delay + moves.data.settings.timeBetweenAttack, loosed = delay / seconds;
    const Vector3 back{0, 0, -pull};
    // After the release the string overshoots by 4, swings back by 2 and settles. The shot in the
    // hand jumps to the quiver within 0.001, so that it vanishes as the real one leaves; the hand
    // follows at its own pace, and from 0.55 both return together.
    return {.seconds = seconds,
            .tracks = {{Slide,
                        {{loosed, back},
                         {loosed + 0.05f, slack + Forward * 4.f},
                         {loosed + 0.12f, slack - Forward * 2.f},
                         {loosed + 0.2f, slack},
                         {0.9f, slack}}},
                       {Magazine, {{loosed, back}, {loosed + 0.001f, quiver}, {0.55f, quiver}}},
                       {RightHand, {{loosed, back}, {0.55f, quiver}}},
                       {Kick, {{loosed}, {loosed + 0.1f, {0, -0.5f, 3}, {5, 0, 0}}, {0.8f}}}},
            .events = {Cue(loosed, "Attack")},
            .fade = delay};
}

/// For bow and slingshot: a full draw is `pull` centimetres.
void DrawnMoves(WeaponMoves& moves, float pull, const Vector3& slack = Zero) {
    // `pull` is captured by value because the stance runs long after this function has returned.
    moves.SetStance([pull](Pose& pose, const Animator& animator) {
        const float progress = animator.GetFloat("PullProgress");
        // Quick at first and slower towards full draw: at half progress the bow's string is
        // already at 0.75 of 22, or 16.5. Past 1 the formula would let the string go forward
        // again. String, shot and hand get the same offset and stay together.
        for (Bone bone : {Slide, Magazine, RightHand})
            pose.Move(bone, Metres({0, 0, -pull * progress * (2 - progress)}));
    });

    // A plain shot is drawn to 0.8 of the full pull, 17.6 for the bow and 11.2 for the slingshot.
    moves.OnShot(Loose(moves, pull * 0.8f, moves.data.settings.timeAttackDelay, slack));
    // The shot waits in the quiver from time 0, the hand gets there at 0.25 with the "Reload" cue,
    // and both leave at 0.62. String, shot and hand reach their places together at 0.86.
    moves.On("Recharge", Move{moves.ReloadSeconds(),
                              {{Action, {{0.2f, {-3, -3, 0}, {14, -10, -20}}, {0.8f, {-3, -3, 0}, {14, -10, -20}}}}},
                              {Cue(0.25f, "Reload")}}
                             .With({{Slide, {{0.06f, slack}, {0.8f, slack}, {0.86f}}},
                                    {Magazine, {{0, quiver}, {0.62f, quiver}, {0.86f}}},
                                    {RightHand, {{0.25f, quiver}, {0.62f, quiver}, {0.86f}}}}));
}

void BowMoves(WeaponMoves& moves) {
    DrawnMoves(moves, 22);
    // Has no tracks, as the stance already draws the string by PullProgress; the move only starts
    // the creak and stays until the flag drops.
    moves.On("PreparingAttack", {0.1f, {}, {Cue(0, "Pull")}, Move::Stays});
    // Runs once IsPreparingAttack is no longer set. The pull is the same 22 as in DrawnMoves and
    // the delay 0, so the string is let go at once from where a full draw left it.
    moves.After("PreparingAttack", Loose(moves, 22, 0), std::not_fn(Is("IsPreparingAttack")));
}

// Model must derive from WeaponModelFPS and have an `_ammo` whose `_main` can take the rig's
// magazine with a 1, here the single arrow or stone.
template <class Model>
WeaponModelFPS& LoadedByHand(const Rig& rig) {
    return rig.root.Add<Model>([&](Model& model) { model._ammo._main = {{rig.magazine, 1}}; });
}

/// Wood and leather in place of a gun's metal.
List QuietHandling(float hertz, List own) {
    // One knock serves both sounds, and the swish is tuned from the same pitch: 420 gives 2520,
    // 760 gives 4560.
    const Wave knock = Louder(Chime(hertz, 0.02f), 0.5f);
    own.push_back(Sound("Draw", 0.3f, Mix({Louder(Swish(hertz * 6), 0.4f), Later(knock, 0.15f)})));
    // The last knock comes at 0.62 and still fits into the sound's length of 0.8.
    own.push_back(Sound("Reload", 0.8f, Mix({knock, Later(knock, 0.11f), Later(knock, 0.18f), Later(knock, 0.62f)})));
    return WithHandling(hertz, std::move(own));
}

WeaponLooks BowLooks() {
    const Wave twang = Mix({Louder(Struck(Buzz(170), 0.06f), 0.5f), Louder(Swish(5200), 0.5f)});
    const Wave creak = Louder(Struck(Buzz(38), 0.2f, 0.25f), 0.3f);
    // "Attack" is cued by Loose and "Pull" by BowMoves, so the names must agree with theirs.
    return {.shape = BowShape,
            .moves = BowMoves,
            .sounds = QuietHandling(420, {Sound("Attack", 0.45f, twang), Sound("Pull", 0.7f, creak)}),
            .grip = Grip::Bow,
            .firstPerson = LoadedByHand<BowModelFPS>,
            .thirdPerson = ThirdPerson<WeaponModelTPS>};
}

WeaponLooks SlingshotLooks() {
    // Static, so that the two lambdas below can use it without a capture.
    static constexpr Vector3 slack{0, -3, 9.5f};  // of the pouch, in the fork
    const Wave snap = Mix({Zap(620, 210, 0.03f), Louder(Struck(Noise(7000), 0.01f), 0.3f)});
    return {.shape = SlingshotShape,
            .moves = [](WeaponMoves& moves) { DrawnMoves(moves, 14, slack); },
            .sounds = QuietHandling(760, {Sound("Attack", 0.25f, snap)}),
            .grip = Grip::Bow,
            .firstPerson = LoadedByHand<SlingshotModelFPS>,
            .thirdPerson = [](const Rig& rig) -> WeaponModelTPS& {
                // In first person the moves apply the slack; here pouch and stone are shifted
                // themselves, before the model is made from the rig. Their pivot goes from z -11
                // to -1.5 and from y 14 to 11, between the prongs.
                for (SceneObject* part : {&rig.slide, &rig.magazine}) {
                    // Shapes are given in centimetres but scene objects in metres, hence the
                    // conversion.
                    part->SetLocalPosition(part->LocalPosition() + Metres(slack));
                }
                return ThirdPerson<WeaponModelTPS>(rig);
            }};
}

WeaponLooks PaintballLooks() {
    // Two short bursts, a falling tone and noise, make a dry pop in place of a blast; its range is
    // built on `near`, not `far`.
    const Wave pop =
        Mix({Louder(Struck(Tone(520, 240, 0.04f), 0.02f), 0.5f), Louder(Struck(Noise(9000), 0.025f), 0.25f)});
    return {
        .shape = PaintballShape,
        .moves =
            [](WeaponMoves& moves) {
                // The hopper gives a small hop at 0.3 of the shot, as if the balls in it were
                // shaken.
                moves.OnShot(WeaponMoves::Recoil(1, 0.8f, 0.1f).With({{Magazine, {{0.3f, {0, 0.3f, 0}, {2, 0, 0}}}}}));
                // The hopper sits on the right side, so it leaves forward and to the right instead
                // of down like a rifle's magazine.
                moves.OnMagazineReload({0.5f, 0, 1.6f});
            },
        .sounds = WithHandling(2000, {Sound("Attack", 0.2f, pop, 2 * near)}),
        .effects = {.flash = 8, .flashColor = 0xE8F4FF},
        .grip = Grip::Rifle,
        .firstPerson = FirstPerson<GunStandardModelFPS>};
}

/// The balls take their colours from one end of the rainbow to the other.
std::shared_ptr<WeaponData> PaintballData() {
    std::vector<Gradient::ColorKey> colors;
    // Seven keys, from 0 to 6, so that dividing by 6 puts the first at 0 and the last at 1. The
    // casts keep the divisions from being done in whole numbers.
    for (int i = 0; i <= 6; ++i) {
        // Divided by 7, not 6: hue 1 is the same red as hue 0, so the last key stops at 6/7 and
        // the ends differ. The middle key, 3, sits at 0.5 with a hue of about 0.43.
        Color color = Color::Hsv(float(i) / 7, 0.85f, 1);
        colors.push_back({float(i) / 6, {color.r, color.g, color.b}});
    }
    // Kept in its own type until the colour is set; only the return turns it into a pointer to
    // WeaponData.
    auto data = MakeData<GunPaintballData>(WeaponButtons::aims);
    // The colour keys are moved out, so `colors` must not be used after this.
    data->color = {std::move(colors), {{0, 1}}};
    return data;
}

}  // namespace

// Bow and slingshot differ in their button sets as well as in data and bullets. The paintball
// gun's data comes from a function of its own, called here, because its colours must be filled in
// first.
std::vector<WeaponDesign> WeaponFamilies::SportingGuns() {
    return {
        {
            .key = WeaponKey::Bow,
            .category = WeaponCategory::Main,
            .looks = BowLooks,
            .data = MakeData<GunBowData>(WeaponButtons::drawsWithoutReload),
            .owner = OwnerWeapons::Plain<WeaponSpace::Bow>,
            .bullets = {.owner = OwnerBullets::Arrow},
            .remote = RemoteDesigns::Bow(),
        },
        {
            .key = WeaponKey::Slingshot,
            .category = WeaponCategory::Secondary,
            .looks = SlingshotLooks,
            .data = MakeData<GunSlingshotData>(WeaponButtons::draws),
            .owner = OwnerWeapons::Plain<WeaponSpace::Slingshot>,
            .bullets = {.owner = OwnerBullets::Stone},
            .remote = RemoteDesigns::Slingshot(),
        },
        {
            .key = WeaponKey::PaintballGun,
            .category = WeaponCategory::Secondary,
            .looks = PaintballLooks,
            .data = PaintballData(),
            .owner = OwnerWeapons::Plain<WeaponSpace::PaintballGun>,
            .bullets = {.owner = OwnerBullets::Paintball},
            .remote = RemoteDesigns::PaintballGun(),
        },
    };
}
