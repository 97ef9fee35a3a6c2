/*
 * Checks how an Animator moves between states, poses bones, blends layers and calls operations by
 * name. The tests share a small figure with a body and an arm, and a controller with a base layer
 * that turns the body and a weapon layer that turns the arm. Clips turn a bone evenly over one
 * second and frames last a quarter of one, so each expected angle can be worked out by hand. State
 * entries, animation calls and log lines are collected and compared with what should have
 * happened.
 */
#include "engine/animation/Animator.h"

#include "tests/support/Allocations.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The values are indexes into the controller's list of bones, so both must keep the same order.
enum Bone { Body, Arm };

// Makes a clip of one second that turns one bone about x in step with its phase: with 80 degrees,
// phase 0.5 gives 40.
AnimationClipPtr Turning(std::string name, Bone bone, float degrees, std::vector<AnimationEvent> events = {},
                         bool loop = true) {
    return MakeClip(
        {.name = std::move(name),
         .length = 1,
         .loop = loop,
         .pose = [=](Pose& pose, float phase, const Animator&) { pose.Turn(bone, {degrees * phase, 0, 0}); },
         .events = std::move(events)});
}

struct Recorder : Component, AnimationEventHandler {
    std::vector<std::string> calls;
    bool OnAnimationEvent(std::string_view name, const AnimationArgument& argument) override {
        // Refuses all other names, which lets a test see what happens to a call that nobody takes.
        if (!name.starts_with("A_")) return false;
        auto* text = std::get_if<std::string>(&argument);
        calls.push_back(std::string(name) + (text ? " " + *text : ""));
        return true;
    }
};

// The order of the members matters: the controller uses the clips above it, and the animator's
// setup uses the controller.
struct AnimatorTest : testing::Test {
    test::Frames frames;
    test::LogRecorder log;
    std::vector<std::string> entered;
    AnimationClipPtr idle = Turning("Idle", Body, 0);
    AnimationClipPtr weaponIdle = Turning("Weapon_Idle", Arm, 10);

    // By default Speed is 1 and the figure is on the ground, so it stays in Idle, which needs a
    // Speed above 1 to leave. Run and Fall have no transitions of their own, and Jump goes to Idle
    // at its end without a fade. The weapon layer starts with no weight.
    std::shared_ptr<AnimationController> controller = std::make_shared<AnimationController>(AnimationController{
        .bones = {"Body", "Body/Arm"},
        .parameters = {{"Speed", AnimationParameterType::Float, 1},
                       {"IsGround", AnimationParameterType::Bool, 1},
                       {"Jump", AnimationParameterType::Trigger}},
        .layers = {
            {.name = "Base",
             .states = {{.name = "Idle",
                         .clip = idle,
                         .transitions = {{.to = "Run", .when = [](auto& a) { return a.GetFloat("Speed") > 1; }}}},
                        {.name = "Run",
                         .clip = Turning("Run", Body, 80, {{0, "A_Step", "left"}, {0.5f, "A_Step", "right"}}),
                         .speedParameter = "Speed"},
                        {.name = "Jump",
                         .clip = Turning("Jump", Body, 40, {{1, "A_Land"}}, false),
                         .transitions = {{.to = "Idle", .atEnd = true, .seconds = 0}}},
                        {.name = "Fall", .clip = idle}},
             .fromAnyState = {{.to = "Jump", .trigger = "Jump", .seconds = 0.5f},
                              {.to = "Fall", .when = [](auto& a) { return !a.GetBool("IsGround"); }}}},
            {.name = "Weapon", .states = {{.name = "Hold", .clip = weaponIdle}}, .weight = 0}}});

    SceneObject& figure = SceneObject::Create("Figure");
    SceneObject& body = SceneObject::Create("Body", &figure);
    SceneObject& arm = SceneObject::Create("Arm", &body);
    Recorder& recorder = figure.Add<Recorder>();
    Animator& animator = figure.Add<Animator>([this](Animator& a) {
        for (auto& state : controller->layers[0].states) {
            // Only states of the base layer report here, so the weapon layer's Hold does not
            // appear in the list.
            state.onEnter = [this, name = state.name](Animator&, int) { entered.push_back(name); };
        }
        a.controller = controller;
    });

    // Four frames make one pass through a clip at normal speed.
    void Run(int count) { frames.Run(count, 0.25); }
};

TEST_F(AnimatorTest, StatesFollowParametersAndUseTriggersUp) {
    Run(2);
    animator.SetFloat("Speed", 2);
    Run(3);
    animator.SetTrigger("Jump");
    // A trigger reads as true until a frame uses it for a transition.
    EXPECT_TRUE(animator.GetBool("Jump"));
    Run(1);
    EXPECT_FALSE(animator.GetBool("Jump"));
    EXPECT_EQ(animator.CurrentState(), "Jump");
    // Back to the default, or the figure would go on from Idle to Run after landing.
    animator.SetFloat("Speed", 1);
    Run(4);
    EXPECT_EQ(animator.CurrentState(), "Idle");
    animator.SetBool("IsGround", false);
    // The condition for Fall stays true in all four frames, yet the state is entered once: a state
    // does not lead to itself from here.
    Run(4);
    EXPECT_THAT(entered, ElementsAre("Idle", "Run", "Jump", "Idle", "Fall"));
}

TEST_F(AnimatorTest, ClipsCallOperationsByName) {
    animator.Play("Run");
    Run(2);
    // Two frames reach phase 0.5, but the event that lies there is called only by the next step.
    EXPECT_THAT(recorder.calls, ElementsAre("A_Step left"));
    // Seven frames in all reach 1.75, which passes 0 and 0.5 twice each, the second time in the
    // next loop.
    Run(5);
    EXPECT_THAT(recorder.calls, ElementsAre("A_Step left", "A_Step right", "A_Step left", "A_Step right"));
    recorder.calls.clear();
    animator.Play("Jump");
    Run(8);
    // An event at the very end of a clip that does not loop is still called, and just once.
    EXPECT_THAT(recorder.calls, ElementsAre("A_Land"));
    animator.Call("Explode");
    EXPECT_TRUE(log.Contains("Nothing on Figure takes the animation call Explode"));
}

TEST_F(AnimatorTest, PosesFadeAndLayersCoverEachOther) {
    // Set before the animator first runs, so it is the rest pose on top of which the clips turn
    // the body.
    body.SetLocalRotation(Euler(0, 90, 0));
    animator.Play("Run");
    Run(2);
    EXPECT_TRUE(Same(body.LocalRotation(), Euler(0, 90, 0) * Euler(40, 0, 0)));
    animator.SetTrigger("Jump");
    Run(1);  // the jump begins from the pose of the run
    EXPECT_TRUE(Same(body.LocalRotation(), Euler(0, 90, 0) * Euler(40, 0, 0)));
    // The pose of the run stays at 40 during the fade and does not move on. A quarter of a second
    // is half of the fade's 0.5.
    Run(1);  // half-way from 40 to the 10 of the jump
    EXPECT_TRUE(Same(body.LocalRotation(), Euler(0, 90, 0) * Euler(25, 0, 0)));

    arm.SetLocalRotation(Euler(0, 0, 5));  // no other layer moves the arm yet
    Run(1);
    EXPECT_TRUE(Same(arm.LocalRotation(), Euler(0, 0, 5)));
    animator.SetLayerWeight(1, 0.5f);
    // The layer's clock also ran while it had no weight: seven frames since the start are 1.75
    // seconds, so phase 0.75.
    Run(2);  // three quarters through its 10 degrees, at half the weight
    EXPECT_TRUE(Same(arm.LocalRotation(), Euler(3.75f, 0, 0)));
    animator.SetLayerWeight(1, 0);
    Run(1);
    // Without weight the arm goes back to its rest pose, not to the rotation set by hand above.
    EXPECT_TRUE(Same(arm.LocalRotation(), Identity));
}

TEST_F(AnimatorTest, WeaponsBringTheirOwnClips) {
    auto overrides = animator.Overrides();
    auto hold = std::ranges::find(overrides, "Weapon_Idle", [](auto& pair) { return pair.original->name; });
    ASSERT_NE(hold, overrides.end());
    // The clip is replaced under the original's name, and the state Hold itself does not change.
    // Two frames then give half of 90 degrees.
    hold->replacement = Turning("Rifle", Arm, 90);
    animator.SetOverrides(overrides);
    animator.SetLayerWeight(1, 1);
    Run(2);
    EXPECT_TRUE(Same(arm.LocalRotation(), Euler(45, 0, 0)));
    EXPECT_EQ(animator.Overrides().size(), overrides.size());
    // An empty list brings the original clips back. Advancing by 0 poses the figure anew without
    // moving time, so the phase is still 0.5 and the arm turns by half of 10.
    animator.SetOverrides({});
    animator.Advance(0);
    EXPECT_TRUE(Same(arm.LocalRotation(), Euler(5, 0, 0)));
}

TEST_F(AnimatorTest, StartsAnewWithItsObjectAndStandsStillAlone) {
    animator.SetFloat("Speed", 2);
    Run(2);
    // Disabling the component keeps its state and parameters, whereas switching the whole object
    // off and on below resets both.
    animator.SetEnabled(false);
    Run(2);
    animator.SetEnabled(true);
    EXPECT_EQ(animator.CurrentState(), "Run");
    EXPECT_EQ(animator.GetFloat("Speed"), 2);

    figure.SetActive(false);
    figure.SetActive(true);
    EXPECT_EQ(animator.GetFloat("Speed"), 1);
    Run(1);
    EXPECT_EQ(animator.CurrentState(), "Idle");

    // This stops the animator's own clock, so Run stays at the phase given to Play: half of 80
    // degrees.
    animator.speed = 0;
    animator.Play("Run", 0, 0.5f);
    Run(3);
    EXPECT_TRUE(Same(body.LocalRotation(), Euler(40, 0, 0)));
}

TEST_F(AnimatorTest, StatesAndCallsGoOnWhereNobodyLooks) {
    Animator::ShowPoses(false);
    animator.Play("Run");
    Run(4);
    // The calls come as usual although the body is not turned. The step at the start of the next
    // loop is not due yet after four frames.
    EXPECT_THAT(recorder.calls, ElementsAre("A_Step left", "A_Step right"));
    EXPECT_TRUE(Same(body.LocalRotation(), Identity));
}

TEST_F(AnimatorTest, AStatesCallbackMayBeginAllAnew) {
    int begun = 0;
    controller->layers[0].states[0].onEnter = [&](Animator& figure, int) {
        // Rebinds from within the callback on the first entry only. Doing it each time would never
        // end.
        if (++begun == 1) figure.Rebind();
    };
    Run(2);
    EXPECT_EQ(begun, 2);
    EXPECT_EQ(animator.CurrentState(), "Idle");
}

TEST_F(AnimatorTest, StayingInAStateAllocatesNothing) {
    AnimationLayer& base = controller->layers[0];
    // A longer name than std::string can hold in place makes a copy of it allocate and so show up
    // in the count. The state and the transition that leads to it must be renamed together.
    base.states[3].name = base.fromAnyState[1].to = "Too long for a small string";
    animator.SetBool("IsGround", false);
    // Gets entering the state and its fade out of the way before counting. IsGround stays false,
    // so the transition's condition holds in each counted step too.
    Run(4);
    const size_t before = test::allocations;
    for (int frame = 0; frame < 8; ++frame) animator.Advance(0.25f);
    EXPECT_EQ(test::allocations, before);
}

TEST_F(AnimatorTest, ToleratesWhatIsMissing) {
    animator.SetBool("IsAim", true);
    animator.SetBool("IsAim", false);
    // An unknown parameter is logged once, not at each use.
    EXPECT_EQ(log.lines.size(), 1u);
    EXPECT_FALSE(animator.HasParameter("IsAim"));
    animator.Play("Swim");
    EXPECT_TRUE(log.Contains("There is no animation state Swim in layer 0 of Figure"));

    log.lines.clear();
    // An animator without a controller ignores triggers and logs nothing.
    Animator& empty = SceneObject::Create("Empty").Add<Animator>();
    empty.SetTrigger("Open");
    Run(1);
    EXPECT_FALSE(empty.GetBool("Open"));
    EXPECT_THAT(log.lines, IsEmpty());
}

}  // namespace
}  // namespace engine
