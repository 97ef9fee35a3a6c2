/*
 * Checks how motion and weapon clips reach an animator. Tests call the body component of a small
 * figure, run frames where values are smoothed, and read the animator's parameters and clip
 * replacements. Triggers are read like switches, so a trigger that was fired stays visible until
 * it is reset.
 */
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "tests/support/Frames.h"

namespace engine::test {
namespace {

using Weapons = AnimationOutsideWeapons;

/// A figure with every animator parameter, and clips for two weapon actions.
struct Figure {
    // The controller has to be complete before the animator takes it, and the animator before the
    // body. The order of the two states also fixes the clip numbers: 0 is the idle clip, 1 the
    // reload clip.
    Figure() {
        using enum AnimationParameterType;
        auto controller = std::make_shared<AnimationController>();
        for (const char* name : {"Move_H", "Move_V", "Speed_Horizontal", "Speed_Smooth"})
            controller->parameters.push_back({name, Float});
        for (const char* name : {"Climbing_Start", "ChangeWeapon"}) controller->parameters.push_back({name, Trigger});
        controller->parameters.push_back({"isClimbing", Bool});
        controller->layers = {
            {.states = {{"Hold", MakeClip({.name = "Weapon_Idle"})}, {"Reload", MakeClip({.name = "Weapon_Reload"})}}}};
        SceneObject& object = SceneObject::Create("Figure");
        animator = object.Add<Animator>([&](Animator& animator) { animator.controller = controller; });
        body = object.Add<Weapons>([&](Weapons& body) { body._animator = animator; });
    }

    Vector2 Shown() const { return {animator->GetFloat("Move_H"), animator->GetFloat("Move_V")}; }
    // Gives an empty name when the clip is not replaced, and throws for a number that the
    // controller does not have.
    std::string Replacement(size_t clip) const {
        auto replacement = animator->Overrides().at(clip).replacement;
        return replacement ? replacement->name : "";
    }

    Frames frames;
    Ref<Animator> animator;
    Ref<Weapons> body;
};

TEST(AnimationOutside, ShowsDirectionsOnASquare) {
    const std::pair<Vector2, Vector2> cases[] = {
        {{0.5f, 0.5f}, {1, 1}}, {{0.2f, -0.8f}, {0.25f, -1}}, {{0, 0}, {0, 0}}, {{0, 7}, {0, 1}}};
    Figure figure;
    for (auto [given, shown] : cases) {
        figure.body->SetMotion(given);
        // Six frames of 0.05 seconds give the smoothing time to arrive. The larger part is scaled
        // to 1 and the other with it: (0.2, -0.8) / 0.8 = (0.25, -1).
        figure.frames.Run(6, 0.05);
        EXPECT_TRUE(Same(figure.Shown(), shown)) << given.x << " " << given.y;
    }
    figure.body->SetMotion({0, -1});
    figure.frames.Run(1, 0.05);
    // Starts from the (0, 1) of the last case. One frame moves it by 0.5, so the full way to -1
    // takes four.
    EXPECT_TRUE(Same(figure.Shown(), {0, 0.5f})) << "it takes its time";
}

TEST(AnimationOutside, TakesWhatIsSlowForStanding) {
    Figure figure;
    // 0.01 in 0.05 seconds is a speed of 0.2, too slow to count. The direction is zero, and the
    // speed parameter rests at 1, not 0.
    figure.body->SetMovement({0.01f, 0, 0}, 0.05f);
    figure.frames.Run(4, 0.05);
    EXPECT_TRUE(Same(figure.Shown(), {0, 0}));
    EXPECT_EQ(figure.animator->GetFloat("Speed_Horizontal"), 1);
    figure.body->SetMovement({0, 5, 0.2f}, 0.05f);
    figure.frames.Run(4, 0.05);
    EXPECT_TRUE(Same(figure.Shown(), {0, 1}));
    // 0.2 / 0.05 = 4: the 5 upwards has no part in the horizontal speed.
    EXPECT_NEAR(figure.animator->GetFloat("Speed_Horizontal"), 4, 1e-4f);
}

TEST(AnimationOutside, StartsToClimbOnce) {
    Figure figure;
    figure.body->ChangeClimbing(true);
    EXPECT_TRUE(figure.animator->GetBool("Climbing_Start"));
    figure.animator->ResetTrigger("Climbing_Start");
    // Repeats the state it is already in, which must not fire the trigger again.
    figure.body->ChangeClimbing(true);
    EXPECT_FALSE(figure.animator->GetBool("Climbing_Start"));
}

TEST(AnimationOutsideWeapons, PutsTheClipsOfAWeaponInPlace) {
    Figure figure;
    LogRecorder log;
    using enum Weapons::AnimationKey;
    figure.body->SetWeaponAnimationSet({{Attack2, MakeClip({.name = "Slash"})}, {Reload, MakeClip({.name = "Pump"})}});
    // A clip without a place in the figure is reported and skipped, and the rest of the set still
    // goes in.
    EXPECT_TRUE(log.Contains("The clip with the name Attack2 is not processed!"));
    EXPECT_EQ(figure.Replacement(1), "Pump");
    EXPECT_TRUE(figure.animator->GetBool("ChangeWeapon"));
    figure.body->SetWeaponAnimationSet({{Idle, MakeClip({.name = "Aim"})}});
    EXPECT_EQ(figure.Replacement(0), "Aim");
    EXPECT_EQ(figure.Replacement(1), "") << "nothing stays of the last weapon";
}

}  // namespace
}  // namespace engine::test
