// Melee weapons.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/modelling/WeaponRig.h"
#include "engine/frame/Time.h"
#include "engine/render/Renderer.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/kinds/melee/Melee.h"
#include "game/weapons/views/firstperson/HandModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
WeaponShape FistsShape() {
    // The left hand mirrors the right: the angles about y and z change sign. With the hip at 24,
    // an offset of -47 puts the left fist at -23, about as far from the middle as the right one.
    // `hipTurn` is zero, as a turn would swing the left fist out of line.
    return {.frame = Fist(1) + Solids{Rod(body, -1, -10, -4, 5.6f).Aside(1), Rod(accent, -1, -16, -9, 7.4f).Aside(1)},
            .right = {Zero, Euler(-15, -15, 35)}, .left = Hand{{-47, 1, 4}, Euler(-15, 15, -35)}, .hip = {24, -23, 40}, .hipTurn = Zero};
}

// The handle runs along z, so the hand is turned by 90 degrees about x to close around it; the
// upright grips of the guns need no such turn. The dark strip is 0.86 wide on a blade of 0.8, so
// it shows on both sides.
WeaponShape KnifeShape() {
    return {
        .frame = {Slab(body, 2.4f, {{-6.4f, -1.8f}, {5, -1.5f}, {5, 1.6f}, {-6, 1.5f}}), Box(shaded, 2.7f, -4.4f, -3.8f, -1.9f, 1.8f).Row(4, {0, 0, 2.3f}),
                  Box(dark, 2.6f, -7.6f, -6.2f, -2.1f, 1.7f), Box(dark, 2.2f, 5, 6.2f, -3.4f, 3),
                  Blade(accent, 0.8f, 1, {{5.5f, -2}, {17, -2.2f}, {22, -1}, {26, 1.4f}, {19, 1.3f}, {17, 2}, {5.5f, 2}}),
                  Box(shaded, 0.86f, 8, 16, 0.1f, 0.7f)},
        .muzzle = {0, 0, 10},
        .right = {Zero, Euler(90, 0, 0)}, .hip = {25, -23, 40}, .hipTurn = {-52, -32, -10},
    };
}

// The wrappings lie at 0 and -22 along the pole, exactly where the right and the left hand hold
// it. Move a hand and its wrapping together.
WeaponShape ScytheShape() {
    return {
        .frame = {Rod(body, 0, -46, 62, 3), Rod(black, 0, -6, 6, 3.5f).Row(2, {0, 0, -22}), Lathe(dark, 0, {{-52, 0}, {-46, 4}, {-44, 3.4f}}),
                  Lathe(dark, 0, {{52, 3.4f}, {54, 4.8f}, {63, 4.8f}, {70, 0}}),
                  Blade(accent, 1.2f, 1.8f, {{63, 5}, {64, -10}, {61, -26}, {53, -40}, {40, -52}, {48, -37}, {53, -24}, {54.5f, -10}, {54, 0}}),
                  Slab(shaded, 1.6f, {{63.4f, 2}, {64.4f, -10}, {61.4f, -26}, {60, -25.4f}, {62.4f, -10}, {61.4f, 2}}), Ball(Glow(0xB45CFF), 58, 0, 2.4f).Pair(1.8f)},
        .muzzle = {0, 0, 20},
        .right = {Zero, Euler(90, 0, 0)}, .left = Hand{{0, 0, -22}, Euler(90, 0, 0)}, .hip = {31, -29, 48}, .hipTurn = {-42, 14, -62},
    };
}

// The distance from tooth to tooth, in the units of the shape. ChainTeeth shifts a row by it and
// WithChain spaces the teeth by it; were the two to differ, the chain would jerk at each repeat.
constexpr float toothPitch = 4;

// The black chain is thinner than the bar but reaches 0.8 beyond its edge, to 4.8. The teeth
// aren't part of this shape: WithChain sets them on that edge from 4.6 up, so a change to the bar
// must be carried over there. The left hand is on the side tube of the handle, which at a height
// of 4 has come to about 24.2 along z.
WeaponShape ChainsawShape() {
    return {
        .frame = {Slab(body, 11, {{6, -7}, {27, -7}, {30, -3}, {30, 6}, {25, 9}, {10, 9}, {6, 5}}), Slab(black, 9, {{9, 8.6f}, {11, 11}, {20, 11}, {22, 8.6f}}),
                  Bar(black, {-6.6f, 0.5f, 17}, {0, 0.5f, 17}, 10), Bar(shaded, {-7, 0.5f, 17}, {0, 0.5f, 17}, 5), Box(black, 11.2f, 24, 24.8f, -3, 4).Row(3, {0, 0, 1.6f}),
                  Slab(shaded, 2.8f, {{-1.5f, 4}, {7, 3}, {8, 6}, {-1, 6.4f}}), Box(shaded, 4, -4, 7, -7, -5), Slab(black, 3.2f, {{-1.2f, 4.2f}, {3.2f, 4.2f}, {1.4f, -5.2f}, {-3.2f, -5.2f}}),
                  Bar(iron, {0, -4, 25}, {0, 15, 23}, 2).Pair(7), Bar(black, {-8, 15, 23}, {8, 15, 23}, 2.8f), Slab(black, 10, {{28, 7}, {29, 7}, {32, 16}, {31, 16}}),
                  Slab(accent, 1.2f, {{29, -4}, {69, -4}, {72, -2.4f}, {73, 0}, {72, 2.4f}, {69, 4}, {29, 4}}), Box(body, 1.3f, 38, 60, -1, 1),
                  Slab(black, 0.8f, {{29, -4.8f}, {69.4f, -4.8f}, {72.8f, -2.9f}, {74, 0}, {72.8f, 2.9f}, {69.4f, 4.8f}, {29, 4.8f}})},
        .muzzle = {0, 0, 30},
        .left = Hand{{-7.4f, 4, 24.2f}, Identity}, .hip = {39, -34, 32}, .hipTurn = {-20, -27, 0},
    };
}
// clang-format on

/// The shape is only for pictures: in a match the fists are the character's own, and nothing is dropped.
template <class Base, class Model>
Base& EmptyHanded(const Rig& rig) {
    // `Base` is the kind of view that the looks expect and `Model` the one that is added, so one
    // template serves both the first and the third person.
    rig.weapon.SetActive(false);
    return rig.root.Add<Model>();
}

WeaponLooks FistsLooks() {
    return {.shape = FistsShape,
            .moves = [](WeaponMoves&) {},
            .sounds = {Sound("Draw", 0.25f, Louder(Swish(900), 0.5f))},
            .grip = Grip::Fists,
            .firstPerson = EmptyHanded<WeaponModelFPS, MeleeModelFPS>,
            .thirdPerson = EmptyHanded<WeaponModelTPS, FistsModelOutside>};
}

/// A blade that rings as it is drawn.
List BladeSounds(float swish, float ring) {
    // A swish with a faint ring 0.06 seconds later. The second attack and the drawing both use it.
    const Wave drawn = Mix({Louder(Swish(9000), 0.3f), Later(Louder(Struck(Tone(ring), 0.1f, 0.03f), 0.14f), 0.06f)});
    return WithHandling(
        ring,
        {Sound("Attack", 0.35f, Mix({Louder(Swish(swish), 0.85f), Louder(Struck(Tone(ring), 0.05f, 0.05f), 0.08f)})),
         Sound("Ability", 0.5f, Mix({Louder(Swish(swish / 2), 0.7f), drawn})), Sound("Draw", 0.6f, drawn)});
}

void KnifeMoves(WeaponMoves& moves) {
    moves.OnSwings(0.8f);
    // A cast of a reference throws std::bad_cast if the data is of another type, so these moves
    // work only with KnifeData, as MeleeWeapons pairs them.
    const AltAttackSettings& stab = dynamic_cast<const KnifeData&>(moves.data).altAttack;
    // `hit` is the moment of damage as a fraction of the whole stab, so the motion follows the
    // balance. A delay of 0.3 and an end of 0.6 give 0.9 seconds and a hit at 1/3. The last key is
    // then at 0.5; it stays within the move as long as the delay is at most twice the end. The sum
    // must not be zero.
    const float seconds = stab.timeAttackDelay + stab.timeAttackEnd, hit = stab.timeAttackDelay / seconds;
    const Vector3 thrust{-12, 9, 26}, level{50, 22, 0};
    // The knife is drawn back until 0.7 of the way to the hit, thrust forward exactly at the hit
    // and then twisted by 30 degrees. The view leans along slightly, and the sound starts a little
    // early so that its swish leads into the hit.
    moves.On(
        "Ability",
        {seconds,
         {{Action,
           {{hit * 0.7f, {6, 6, -10}, level}, {hit, thrust, level}, {hit * 1.5f, thrust, level + Vector3(0, 0, 30)}}},
          {View, {{hit * 0.7f, Zero, {-0.8f, 0.8f, 0}}, {hit, Zero, {1.5f, -1, 0}}}}},
         {Cue(hit * 0.6f, "Ability")}});
}

WeaponLooks KnifeLooks() {
    return {.shape = KnifeShape,
            .moves = KnifeMoves,
            .sounds = BladeSounds(6500, 3100),
            .grip = Grip::Melee,
            .firstPerson = FirstPerson<MeleeStandardAbilityModelFPS>,
            .thirdPerson = ThirdPerson<WeaponModelTPS>};
}

void ScytheMoves(WeaponMoves& moves) {
    moves.OnSwings(1.1f);
    const Vector3 trailing{10, -6, -8}, low{25, 45, -20};
    // The scythe is swept back and low by 0.15 and held there until 0.5 of the 0.6 seconds.
    moves.On("Ability", {0.6f, {{Action, {{0.15f, trailing, low}, {0.5f, trailing, low}}}}, {Cue(0, "Ability")}});
    // At a run, the blade would cover the crosshair and the enemy.
    moves.SetStance([](Pose& pose, const Animator& animator) {
        // The turn grows with the run: a blend of 0.5 gives 12 and 7 degrees, and standing still
        // gives none.
        pose.Turn(Kick, Vector3(24, 14, 0) * animator.GetFloat("RunBlend"));
    });
}

WeaponLooks ScytheLooks() {
    return {.shape = ScytheShape,
            .moves = ScytheMoves,
            .sounds = BladeSounds(2400, 1150),
            .grip = Grip::Melee,
            .firstPerson = FirstPerson<MeleeStandardAbilityModelFPS>,
            .thirdPerson = [](const Rig& rig) -> WeaponModelTPS& {
                rig.container.SetLocalRotation(Euler(-45, 0, 0));  // carried upright
                return ThirdPerson<WeaponModelTPS>(rig);
            }};
}

/// A row of teeth, whose one blend shape slides it along by a tooth.
class ChainTeeth : public SkinnedMeshRenderer {
public:
    // The weight of the blend shape, 0 to 100, becomes a shift along the row: 25 moves it by 1 of
    // the 4 units. At 100 a tooth stands where the next one was, so falling back to 0 can't be
    // seen. The row's own rotation is applied, which reverses the shift for the lower row. The
    // position is set outright, not added to, so any lasting offset belongs on the parent.
    void OnLateUpdate() override {
        Object().SetLocalPosition(Object().LocalRotation() * Metres(Forward * toothPitch) * BlendShapeWeight(0) /
                                  100.f);
    }
};

template <class Base, class Model>
Base& WithChain(const Rig& rig) {
    // Built on the first call and kept for good, then shared by the rows of later chainsaws; the
    // first-person and third-person versions of the template have one each. The ten teeth run from
    // -22 to 16.6.
    static const auto& teeth = *new MeshRef(
        MakeMesh({Slab(steel, 1, {{-22, 4.6f}, {-19.4f, 4.6f}, {-19.4f, 6.2f}}).Row(10, Forward * toothPitch)},
                 {{Paint::Plain}}));
    SceneObject& bar = SceneObject::Create("Chain", &rig.shape);
    // With this offset the upper teeth span 26 to 64.6. A full shift takes them to 68.6, still on
    // the straight edge of the chain, which bends at 69.4. The hindmost tooth starts out inside
    // the body, which hides where the row begins.
    bar.SetLocalPosition(Metres({0, 0, 48}));
    // The lower row is the upper one turned over, and so runs back.
    for (float turn : {0.f, 180.f}) {
        SceneObject& row = SceneObject::Create("Teeth", &bar);
        row.SetLocalRotation(Euler(turn, 0, 0));
        auto& renderer = row.Add<ChainTeeth>();
        renderer.mesh = teeth;
        renderer.sharedMaterials = {TrimMaterials().front()};
        // The mesh is never deformed: the name merely gives the renderer a weight to be driven,
        // and ChainTeeth reads it as number 0.
        renderer.blendShapes = {"SawRotate"};
    }
    // The view comes last, when the rows are already in place for it to find.
    return rig.root.Add<Model>();
}

void ChainsawMoves(WeaponMoves& moves) {
    moves.OnSwings(0.55f);
    const Vector3 ahead{-8, 3, 10}, level{8, 8, -12}, shake{0.3f, 0.5f, 0};
    // One shake takes 0.07 seconds. The last key equals the first, so the repeats join without a
    // jump.
    moves.On("StartAttackRun",
             {0.07f,
              {{Action, {{0, ahead, level}, {0.5f, ahead + shake, level + shake}, {1, ahead, level}}}},
              {},
              Move::Repeats,
              0.25f});
    // No tracks: the fade of 0.3 seconds leads back to rest by itself.
    moves.On("EndAttackRun", {.seconds = 0.3f, .tracks = {}, .fade = 0.3f});
    // The idling motor trembles by 0.0008 metres up and down. The 140 is in radians per second,
    // about 22 shakes a second.
    moves.SetStance(
        [](Pose& pose, const Animator&) { pose.Move(Kick, Up * 0.0008f * float(std::sin(Time::Now() * 140))); });
}

// The motor's pitch tells its state: 45 idling, 70 starting, 110 running, and 60 as it winds down.
// Idle, start and active are sustained, the rest are single sounds.
WeaponLooks ChainsawLooks() {
    const Wave tug = Louder(Struck(Motor(34), 0.2f, 0.1f), 1.2f);
    return {.shape = ChainsawShape,
            .moves = ChainsawMoves,
            .sounds = WithHandling(
                300, {Sound("Attack", 0.55f, Struck(Louder(Motor(125), 1.8f), 0.25f, 0.08f)), Sound("Draw", 0.5f, tug),
                      Sustained("Idle", 1, Louder(Motor(45), 0.5f)), Sustained("Start", 0.45f, Motor(70)),
                      Sustained("Active", 1, Motor(110)), Sound("End", 0.4f, Louder(Motor(60), 0.7f))}),
            .grip = Grip::Saw,
            .firstPerson = WithChain<WeaponModelFPS, ChainsawModelFPS>,
            .thirdPerson = WithChain<WeaponModelTPS, WeaponModelTPS>};
}

}  // namespace

// None of these has bullets. The chainsaw has its own owner and remote design, where the others
// share the plain owner and the common melee remote. The knife must keep KnifeData, since
// KnifeMoves casts to it.
std::vector<WeaponDesign> WeaponFamilies::MeleeWeapons() {
    return {
        {
            .key = WeaponKey::Knife,
            .category = WeaponCategory::CloseCombat,
            .looks = KnifeLooks,
            .data = MakeData<KnifeData>(WeaponButtons::TwoAttacks(Icon::Knife)),
            .owner = OwnerWeapons::Plain<WeaponSpace::Knife>,
            .bullets = {},
            .remote = RemoteDesigns::Melee(),
        },
        {
            .key = WeaponKey::Scythe,
            .category = WeaponCategory::CloseCombat,
            .looks = ScytheLooks,
            .data = MakeData<ScytheData>(WeaponButtons::TwoAttacks(Icon::Knife)),
            .owner = OwnerWeapons::Plain<WeaponSpace::Scythe>,
            .bullets = {},
            .remote = RemoteDesigns::Melee(),
        },
        {
            .key = WeaponKey::Chainsaw,
            .category = WeaponCategory::CloseCombat,
            .looks = ChainsawLooks,
            .data = MakeData<ChainsawData>(WeaponButtons::TwoAttacks(Icon::Knife)),
            .owner = OwnerWeapons::Chainsaw,
            .bullets = {},
            .remote = RemoteDesigns::Chainsaw(),
        },
        // Last, since a new loadout takes the first weapon that the player owns, and fists do not attack.
        {
            .key = WeaponKey::Fists,
            .category = WeaponCategory::CloseCombat,
            .looks = FistsLooks,
            .data = MakeData<MeleeStandardData>(WeaponButtons::OneAttack(Icon::Hand)),
            .owner = OwnerWeapons::Plain<WeaponSpace::Fists>,
            .bullets = {},
            .remote = RemoteDesigns::Melee(),
        },
    };
}
