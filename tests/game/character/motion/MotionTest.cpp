/*
 * Moves a Walker through small worlds built of boxes and compares its speed, height and state with
 * figures worked out by hand. Input given by Press acts on the body while frames run, and the
 * state is read back through now(), Feet() and motion(). Most tests first run a moment without
 * input so that the body comes to rest on the floor. Some repeat the same movement at several
 * frame rates, since the result must not depend on the length of a frame.
 */
#include "engine/device/DeviceProfile.h"
#include "tests/game/character/Walker.h"

namespace engine::test {
namespace {

const InputMotion forward{.move = {0, 1}};

TEST(Motion, WalksRunsAndCrouchesAtItsSpeeds) {
    MakeFloor();
    Walker player;
    player.Run(0.5);
    EXPECT_TRUE(player.now().IsGrounded());
    // A body at rest on the ground keeps a small downward speed, not 0.
    EXPECT_EQ(player.now().SpeedVertical(), -1);

    struct Case {
        const char* name;
        InputMotion input;
        float speed;
    };
    // Running multiplies 3.3 by 1.35, to about 4.46, and crouching by 0.7, to 2.31. A held sprint
    // key adds nothing to walking backwards or crouching, and a slanted input, though longer than
    // 1, gives no extra speed.
    const Case cases[] = {
        {"walk", forward, 3.3f},
        {"aslant no faster", {.move = {1, 1}}, 3.3f},
        {"run", {.move = {0, 1}, .sprint = Walker::held}, 3.3f * 1.35f},
        {"never backwards", {.move = {0, -1}, .sprint = Walker::held}, 3.3f},
        {"crouch", {.move = {0, 1}, .sprint = Walker::held, .crouch = Walker::held}, 3.3f * 0.7f},
    };
    for (const Case& c : cases) {
        // Press with a time lets go of the input at its end, which is why the body stands after
        // the next half second. Without a time the input stays until the next Press.
        player.Press(c.input, 0.5);
        EXPECT_NEAR(player.now().SpeedMove(), c.speed, 0.01f) << c.name;
        player.Run(0.5);
        EXPECT_EQ(player.now().SpeedMove(), 0) << c.name;
    }
    player.motion().Move.SetRunEnabled(false);  // as a weapon does in use
    player.Press({.move = {0, 1}, .sprint = Walker::held}, 0.5);
    EXPECT_NEAR(player.now().SpeedMove(), 3.3f, 0.01f) << "nobody runs and fires";
}

TEST(Motion, RunsAtTheTouchOfAKeyAndTellsIt) {
    MakeFloor();
    Walker player;
    DataBase::PlayerData().settings.controlSettings.isToggleRun = true;
    std::vector<bool> told;
    auto subscription = player.now().OnChangeRunEvent.Subscribe([&](bool isRun) { told.push_back(isRun); });
    player.Run(0.2);

    // The key goes down once and is up again in the next Press, yet the run goes on. The blend
    // needs 0.2 s to reach 1, so it is at a half after 0.1 s.
    player.Press({.move = {0, 1}, .sprint = Walker::down});
    player.Run(0.1);
    player.Press(forward);
    EXPECT_NEAR(player.now().RunBlend(), 0.5f, 0.01f);
    player.Run(0.2);
    EXPECT_EQ(player.now().RunBlend(), 1);
    player.Press({});
    player.Run(0.2);
    player.Press(forward, 0.25);
    EXPECT_EQ(player.now().RunBlend(), 0) << "standing still ends it";
    // One message for the start and one for the end, with no repeats while the state stays the
    // same.
    EXPECT_EQ(told, (std::vector{true, false}));
}

TEST(Motion, MultipliesWhatChangesTheSpeed) {
    MoveAction move;
    // The call returns the number by which the factor is removed later. A number set free is given
    // out again, as 2 is below.
    EXPECT_EQ(move.AddSpeedCorrectionParameter(0.5f), 0);
    EXPECT_EQ(move.AddSpeedCorrectionParameter(0.6f), 1);
    EXPECT_EQ(move.AddSpeedCorrectionParameter(1), 2);
    move.RemoveSpeedCorrectionParameter(2);
    EXPECT_EQ(move.AddSpeedCorrectionParameter(1), 2);
    DeviceProfile::Current().kind = DeviceKind::Pc;
    // 3.3 * 0.5 * 0.6 * 1 = 0.99; without the factor 0.5 it is 1.98.
    EXPECT_NEAR(move.Speed(false), 0.99f, 1e-5f);
    move.RemoveSpeedCorrectionParameter(0);
    EXPECT_NEAR(move.Speed(false), 1.98f, 1e-5f);
}

TEST(Motion, JumpsAsHighAsItShouldAndAgainWhileTheKeyIsHeld) {
    MakeFloor();
    Walker player;
    int jumps = 0;
    float top = 0, fall = 0;
    auto jump = player.now().OnJumpEvent.Subscribe([&] { ++jumps; });
    auto land = player.now().OnLandingWithDistanceEvent.Subscribe([&](float height) { fall = height; });
    player.Run(0.2);
    player.Press({.jump = Walker::held});
    // Long enough for a second take-off but not a third, with the key held all the time.
    for (int i = 0; i < 80; ++i) {
        player.Run(Walker::frame);
        top = std::max(top, player.Feet().y);
    }
    EXPECT_EQ(jumps, 2);
    EXPECT_NEAR(top, 1, 0.08f);
    // The landing reports the height fallen from the top of the jump.
    EXPECT_NEAR(fall, top, 0.08f);
}

TEST(Motion, JumpsEquallyHighAtAnyFrameRate) {
    MakeFloor();
    // Frames from 0.125 s down to 0.004 s must all lead to the same height.
    for (const double rate : {8, 30, 250}) {
        Walker player;
        player.Run(0.5, 1 / rate);
        // The height is measured from where the feet rest, which need not be exactly 0.
        const float floor = player.Feet().y;
        player.Press({.jump = Walker::down});
        // The key is down for a single frame, however long that is, so that one jump is measured.
        player.Run(1 / rate, 1 / rate);
        player.Press({});
        float top = 0;
        // A jump of 1 m reaches its top after about 0.45 s, well within this time.
        for (double time = 0; time < 0.8; time += 1 / rate) {
            player.Run(1 / rate, 1 / rate);
            top = std::max(top, player.Feet().y - floor);
        }
        EXPECT_NEAR(top, 1, 0.03f) << rate;
    }
}

TEST(Motion, StandsStillInVeryShortFrames) {
    MakeFloor();
    Walker player;
    player.Run(0.5);
    const Vector3 feet = player.Feet();
    for (int i = 0; i < 100; ++i) {
        player.Run(5e-5, 5e-5);
        // Compared exactly and after every frame: even the smallest creep would add up over many
        // short frames.
        ASSERT_EQ(player.Feet(), feet) << i;
    }
}

TEST(Motion, FallsAtOnceWhenItHitsItsHead) {
    MakeFloor();
    MakeBox({0, 2.5f, 0}, {4, 0.8f, 4});  // the ceiling is at 2.1
    Walker player;
    player.Run(0.2);
    player.Press({.jump = Walker::down}, 0.1);
    player.Run(0.05);
    // A free jump would still be rising after 0.15 s. The body is 1.8 tall under a ceiling at 2.1,
    // so its feet cannot rise by more than 0.3.
    EXPECT_LT(player.now().SpeedVertical(), 0);
    EXPECT_LT(player.Feet().y, 0.3f);
}

TEST(Motion, WalksUpSlopesAndStepsButNotWalls) {
    MakeFloor();
    // The centre is turned along with the box, so the upper face passes through the origin and the
    // ramp starts at z = 0, level with the floor.
    MakeBox(Euler(-30, 0, 0) * Vector3(0, -0.5f, 10), {2, 1, 20}, Euler(-30, 0, 0));               // a ramp
    // The top of step i is at 0.25 * (i + 1), so the eighth ends at 2, level with the box behind
    // it.
    for (int i = 0; i < 8; ++i) MakeBox({5, 0.125f + 0.25f * i, 1 + 0.4f * i}, {2, 0.25f, 0.4f});  // stairs
    MakeBox({5, 1, 5.2f}, {2, 2, 2});
    MakeBox(Euler(-60, 0, 0) * Vector3(10, -0.5f, 10), {2, 1, 20}, Euler(-60, 0, 0));  // too steep

    struct Case {
        const char* name;
        float x, height;
    };
    // On the ramp the horizontal speed stays 3.3, so 1.5 s lead 4.95 m forward and 4.95 * tan(30),
    // about 2.86 m, up.
    for (const Case& c : {Case{"ramp", 0, 3.3f * 1.5f * std::tan(glm::radians(30.f))}, Case{"stairs", 5, 2}}) {
        Walker player({c.x, 0, -0.1f});
        player.Run(0.2);
        player.Press(forward, 1.5);
        EXPECT_NEAR(player.Feet().y, c.height, 0.15f) << c.name;
        EXPECT_TRUE(player.now().IsGrounded()) << c.name;
        const Vector3 stopped = player.Feet();
        // Without input the body must not slide back down the ramp.
        player.Run(1);
        ExpectNear(player.Feet(), stopped, 0.03f);
    }
    Walker player({10, 0, -0.1f});
    player.Press(forward, 2);
    EXPECT_LT(player.Feet().y, 0.3f);
}

TEST(Motion, SlidesDownWhatIsTooSteep) {
    MakeFloor();
    const Quaternion tilt = Euler(-60, 0, 0);
    MakeBox(tilt * Vector3(0, -0.5f, 5), {4, 1, 10}, tilt);
    // At z = 2.5 the slope is 2.5 * tan(60), about 4.3, high, so the body starts just above it. It
    // has to end at the foot, where slope and floor meet at z = 0.
    Walker player({0, 5, 2.5f});
    player.Run(6);
    EXPECT_LT(player.Feet().y, 0.1f);
    EXPECT_LT(player.Feet().z, 0.1f);
}

TEST(Motion, StaysDownUnderALowCeiling) {
    MakeFloor();
    MakeBox({0, 1.7f, 3}, {4, 1, 4});  // leaves 1.2 below it
    Walker player;
    player.Run(0.2);
    // Crouching at 2.31 m/s for 1.4 s leads about 3.2 m forward, under the box that spans z = 1 to
    // 5. The key is up after that, but 1.8 m of body do not fit into 1.2.
    player.Press({.move = {0, 1}, .crouch = Walker::held}, 1.4);
    player.Run(0.5);
    EXPECT_TRUE(player.now().IsCrouch());
    EXPECT_NEAR(player.motion().Capsule().Height(), 0.9f, 0.01f);

    SceneObject& around = *player.motion().RotateHorizontal;
    SceneObject& head = SceneObject::Create("Other head", &around);
    head.SetLocalPosition({0, 1.6f, 0});
    // The new head comes in at standing height while the body is crouched, and has to be brought
    // down to 0.8 as well.
    player.motion().SetMotionObjects(around, head, around);
    player.Run(0.8);
    EXPECT_NEAR(head.LocalPosition().y, 0.8f, 0.01f) << "another view is as low";
    // Another 3.5 m or so at crouching speed leads out beyond z = 5, where there is room to stand
    // up.
    player.Press(forward, 1.5);
    player.Run(0.8);
    EXPECT_FALSE(player.now().IsCrouch());
    EXPECT_NEAR(player.motion().Capsule().Height(), 1.8f, 0.01f);
    EXPECT_NEAR(player.motion().RotateVertical->LocalPosition().y, 1.6f, 0.01f);
}

/// In front of a ladder three metres high, on a roof.
struct Ladder {
    // The roof block starts at z = 1 and the ladder is a thin box right in front of it. The tag is
    // what makes it climbable.
    Ladder() {
        MakeFloor();
        MakeBox({0, 1.5f, 3}, {6, 3, 4});
        MakeBox({0, 1.5f, 0.95f}, {1, 3, 0.1f}).Object().tag = "Climbing Zone";
    }
};

TEST(Motion, ClimbsALadderOntoTheRoofAndDownAgain) {
    Ladder ladder;
    Walker player;
    player.Run(0.2);
    player.Press(forward, 0.5);
    EXPECT_EQ(player.now().State(), MotionState::Climbing);
    const float hanging = player.Feet().y;
    player.Run(1);
    // Exactly equal, as no gravity may act on a body that hangs on the ladder.
    EXPECT_EQ(player.Feet().y, hanging) << "it holds on";

    player.Press({.move = {0, -1}}, 0.2);
    EXPECT_LT(player.Feet().y, hanging);
    // Climbing on past the upper end has to put the body on the roof, behind its front edge at z =
    // 1, and back into walking.
    player.Press(forward, 2);
    EXPECT_EQ(player.now().State(), MotionState::Walking);
    EXPECT_NEAR(player.Feet().y, 3, 0.05f);
    EXPECT_GT(player.Feet().z, 1);
}

TEST(Motion, JumpsOffALadderAtAnyFrameRate) {
    for (double frame : {1 / 30.0, 1 / 60.0, 1 / 144.0}) {
        Ladder ladder;
        Walker player;
        player.Run(0.2, frame);
        player.Press(forward);
        player.Run(0.9, frame);
        ASSERT_EQ(player.now().State(), MotionState::Climbing);
        const Vector3 hanging = player.Feet();
        // Jump is down for just one frame of the tested length. It has to carry the body both up
        // and away from the ladder by more than 0.8 m in the 0.4 s that follow.
        player.Press({.jump = Walker::down});
        player.Run(frame, frame);
        player.Press({});
        player.Run(0.4, frame);
        EXPECT_EQ(player.now().State(), MotionState::Walking) << frame;
        EXPECT_GT(player.Feet().y, hanging.y + 0.8f) << frame;
        EXPECT_LT(player.Feet().z, hanging.z - 0.8f) << frame;
    }
}

TEST(Motion, WalkingAgainstAPushEatsIntoIt) {
    MakeFloor();
    Walker player;
    player.Run(0.2);
    player.motion().KnockBack({5, 0, 0});
    player.Press({.move = {-1, 0}});
    const float start = player.Feet().x;
    player.Run(Walker::frame);
    // In the first frame the push of 5 and the walk of 3.3 against it leave 1.7.
    EXPECT_NEAR((player.Feet().x - start) / Walker::frame, 1.7f, 0.01f);
    player.Run(Walker::frame);
    // Less than one frame's way after two frames means that the second one already led back.
    EXPECT_LT(player.Feet().x - start, 1.7f * Walker::frame) << "then it is used up";
}

TEST(Motion, APushUpLiftsARestingBody) {
    MakeFloor();
    Walker player;
    player.Run(0.2);
    player.motion().KnockBack({0, 6, 0});
    player.Run(0.6);
    // The height v * v / 2g is 36 / 19.62, about 1.83 m, and is reached after 6 / 9.81 = 0.61 s,
    // which is about when it is measured.
    EXPECT_NEAR(player.Feet().y, 6 * 6 / (2 * 9.81f), 0.15f);
    // Replaces the motion at once, so the speed is read without running a frame.
    player.motion().KnockBackOverride({0, 0, 2});
    EXPECT_FLOAT_EQ(player.now().SpeedHorizontal(), 2);
}

TEST(Motion, ADashEndsInTimeAndWhenSomethingElseBegins) {
    MakeFloor();
    Walker player;
    player.Run(0.2);
    player.motion().Dash(Forward, 3, 0.2f);
    EXPECT_TRUE(player.now().IsDashing());
    player.Run(0.4);
    EXPECT_FALSE(player.now().IsDashing());
    EXPECT_NEAR(player.Feet().z, 3, 0.3f);
    player.motion().Dash(Forward, 3, 0.2f);
    // The dash has just begun, and Reset has to end it without waiting for a frame.
    player.motion().Reset();
    EXPECT_FALSE(player.now().IsDashing());
}

TEST(Motion, LooksAroundWithinTheReachOfTheHead) {
    MakeFloor();
    Walker player;
    // A pitch of 100 is held at 85, while the yaw takes its 30 in full.
    player.motion().Rotate.SetInput({.rotate = {100, 30}});
    player.Run(Walker::frame);
    player.motion().Rotate.SetInput({});
    EXPECT_EQ(player.now().PositionData().xRotation, 85);
    EXPECT_EQ(player.now().PositionData().yRotation, 30);
    player.motion().Rotate.SetSensitivityMultiplier(0.25f);
    // A quarter of the input counts: the pitch goes from 85 to 84, the yaw from 30 to 31.
    player.motion().Rotate.SetInput({.rotate = {-4, 4}});
    player.Run(Walker::frame);
    EXPECT_EQ(player.now().PositionData().xRotation, 84);
    EXPECT_EQ(player.now().PositionData().yRotation, 31);

    // The view follows a finger smoothly, and all the way even if it is lifted at once.
    DeviceProfile::Current().kind = DeviceKind::Phone;
    player.motion().Rotate.SetSensitivityMultiplier(1);
    // Input is given for one frame only, and the view is still on its way after it. On the phone
    // an input of 10 turns the view by 20 in the end, from 31 to 51.
    player.motion().Rotate.SetInput({.rotate = {0, 10}, .isActiveRotationMobile = true});
    player.Run(Walker::frame);
    player.motion().Rotate.SetInput({});
    EXPECT_GT(player.now().PositionData().yRotation, 31);
    EXPECT_LT(player.now().PositionData().yRotation, 50);
    player.Run(0.5);
    EXPECT_NEAR(player.now().PositionData().yRotation, 51, 0.01f);
}

TEST(Motion, TeleportsAndResets) {
    MakeFloor();
    Walker player;
    // Crouching, a push and the static state are all in force when the teleport comes. The
    // teleport leaves the body static; Reset then clears all three but keeps the new place and
    // view.
    player.Press({.crouch = Walker::held}, 0.5);
    player.motion().KnockBack({5, 5, 0});
    player.motion().SetStatic(true);
    player.motion().Teleport({3, 0, 4}, 90, -10);
    EXPECT_EQ(player.now().State(), MotionState::Static);
    player.motion().Reset();
    ExpectNear(player.now().BodyDirection(), Right);
    // A negative pitch looks up.
    EXPECT_GT(player.now().LookDirection().y, 0);
    player.Run(0.3);
    ExpectNear(player.Feet(), {3, 0.02f, 4});
    EXPECT_FALSE(player.now().IsCrouch());
}

}  // namespace
}  // namespace engine::test
