/*
 * Feeds one RemoteShooterController the calls that would come from the server (samples of motion,
 * health, loadout, states) and checks what the local player gets to see and hit. Each test runs on
 * a fresh stage with a local player and one replica five units in front of the origin. SI_ calls
 * put data in, Hit plays the part of a local weapon, and fight.Run lets simulated time pass.
 * Several checks stand on purpose before the next Run, because a jump shows at once while a glide
 * needs frames.
 */
#include "content/characters/OwnBody.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/remoteweapons/MeleeRemote.h"
#include "game/weapons/views/remoteweapons/WeaponControllerRemote.h"
#include "tests/game/character/Fight.h"

#include <gmock/gmock.h>

namespace engine::test {
namespace {

// Members are initialized in the order of their declaration: fight needs the stage, and the
// replica is placed at start, so neither may move above what it uses.
class RemoteShooter : public testing::Test {
protected:
    // Goes through the hit boxes as a local weapon would, so the damage is only a prediction until
    // an SI_ call confirms it. The result tells whether the hit was accepted; a dead or immortal
    // replica refuses it.
    bool Hit(float damage) { return replica._hitBoxesOwner->Hit({{damage}, {0, 1, 0}}); }
    Animator& animator() { return *replica._model->GetInChildren<Animator>(); }
    const SceneObject& head() { return *animator().Object().Find("Hips/Spine/Torso/Neck/Head"); }

    Stage stage;
    Fight fight{stage};
    const Vector3 start{0, 0, 5};
    RemoteShooterController& replica = Fight::AddReplica(start);
};

TEST_F(RemoteShooter, GlidesToNearSamplesJumpsToFarOnesAndTurnsTheShortWay) {
    replica.SI_ForceSetPosition(start, 0, 10);
    replica.SI_ChangePlayerData({.position = start}, {.position = start + Right * 0.69f, .xRotation = 350});
    // A glide takes 0.1 s, so 0.02 s cover a fifth of it. The head turns from 10 to 350 degrees
    // through zero: a fifth of those 20 degrees is 4, which leaves 6. The long way round would
    // have given 78.
    fight.Run(0.02);
    EXPECT_NEAR(replica.Object().Position().x, 0.69f * 0.2f, 1e-3f);
    EXPECT_NEAR(replica._rotateHead->LocalEulerAngles().x, 6, 1e-2f);

    replica.SI_ForceSetPosition(start, 0, 0);
    replica.SI_ChangePlayerData({.position = start}, {.position = start + Right * 0.71f});
    // No frame has run since the sample, so only a jump can have brought it here. The limit lies
    // between 0.69 and 0.71.
    EXPECT_FLOAT_EQ(replica.Object().Position().x, 0.71f);
    replica.SI_ChangePlayerData({}, {.position = Vector3(std::nanf(""))});
    // The call is dropped as a whole: had only the infinite angle been ignored, the position would
    // be back at start with x = 0.
    replica.SI_ForceSetPosition(start, std::numeric_limits<float>::infinity(), 0);
    fight.Run(0.1);
    EXPECT_FLOAT_EQ(replica.Object().Position().x, 0.71f);
}

TEST_F(RemoteShooter, GlidesToALateSampleThatARunnerCouldReach) {
    fight.Run(0.2);
    replica.SI_ChangePlayerData({.position = start}, {.position = start + Right * 0.1f});
    // A step of 0.9 would be a jump between prompt samples, but 0.2 s of silence before them make
    // it a distance that can be run. The position is still exactly start because no frame has run.
    replica.SI_ChangePlayerData({.position = start + Right * 0.1f}, {.position = start + Right});
    EXPECT_EQ(replica.Object().Position(), start);

    // The allowance for silence has an upper bound: even after 10 s a step of 5 is jumped.
    fight.Run(10);
    replica.SI_ChangePlayerData({.position = start + Right}, {.position = start + Right * 6.f});
    EXPECT_EQ(replica.Object().Position().x, 6);
}

TEST_F(RemoteShooter, GlidesToASampleThatStandsForTwoOfAFlight) {
    replica.SI_ChangePlayerData({.position = start}, {.position = start + Up * 0.6f});
    // The step of 1.2 is twice the one before it, as when one sample of a steady flight is lost.
    // It is above the limit for a jump and still has to be glided.
    replica.SI_ChangePlayerData({.position = start + Up * 0.6f}, {.position = start + Up * 1.8f});
    EXPECT_EQ(replica.Object().Position(), start);
}

TEST_F(RemoteShooter, FallsAtAPredictedDeathAndStaysDownOnlyWhenTheServerAgrees) {
    int deaths = 0;
    replica.OnDieEvent.SubscribeForever([&] { ++deaths; });
    Hit(90);
    replica.SI_SetServerHealth(80);  // older than the prediction
    // The earlier 90 must still count. If the reported 80 had replaced the prediction, 60 more
    // would leave 20 and the replica would live.
    Hit(60);
    EXPECT_FALSE(replica.IsAlive() || Hit(1) || replica._autoCombatTarget->IsActive());
    // No SI_Die arrives in this time, so the predicted death lapses and the body stands up again.
    fight.Run(0.6);
    EXPECT_TRUE(replica.IsAlive());
    EXPECT_NEAR(head().Position().y, 1.3f, 0.05f);

    replica.SI_SetServerHealth(40);
    Hit(40);
    fight.Run(0.2);
    // Confirms the death that the hit of 40 out of 40 has already shown. OnDieEvent is not raised
    // again, so the count stays at one for each fall.
    replica.SI_Die();
    fight.Run(3);
    EXPECT_FALSE(replica.IsAlive());
    EXPECT_EQ(deaths, 2);
    EXPECT_LT(head().Position().y, 0.5f);

    // Showing a dead replica again must neither raise the event once more nor let the body stand
    // up.
    replica.SI_SetVisible(true);  // with each change of the loadout
    replica.SI_SetVisible(false);
    replica.SI_SetVisible(true);
    EXPECT_EQ(deaths, 2);
    fight.Run(1);
    EXPECT_LT(head().Position().y, 0.5f);
}

TEST_F(RemoteShooter, ForgetsHitsThatTheLocalPlayerDealtAfterDying) {
    Hit(100);  // the server ignores it
    fight.player->SI_Die();
    // Full health is above 100 and at most 150. Were the first hit still counted, 200 would kill
    // here; as it was dropped with the player's death, only this 100 counts, and the 50 that
    // follow complete the kill.
    Hit(100);
    EXPECT_TRUE(replica.IsAlive());
    Hit(50);  // by a grenade that still flew
    EXPECT_FALSE(replica.IsAlive());
}

TEST_F(RemoteShooter, HasItsNameAboveItWhileItsHeadIsInSight) {
    replica.SI_SetActivePlayerInfo(true);
    const auto isNamed = [&] {
        // The name is switched in the course of frames, so some have to pass before the canvas is
        // read.
        fight.Run(0.1);
        return replica._playerInfo->_canvas->IsEnabled();
    };
    EXPECT_TRUE(isNamed());
    SceneObject& wall = Fight::AddBlock(start + Vector3(0, 1, -1), {1, 1.8f, 0.2f});  // lower than the name
    EXPECT_FALSE(isNamed());
    // The wall now spans x from 0.2 to 1.2 and leaves the line to the head at x = 0 open. The head
    // decides, not the name.
    wall.SetPosition(start + Vector3(0.7f, 2, -1));  // before half of the name
    EXPECT_TRUE(isNamed());
}

TEST_F(RemoteShooter, WatchedWithAWallBehindItHidesItsHead) {
    // The replica looks along +z, so this wall stands at its back, where a camera that follows it
    // would have its place.
    Fight::AddBlock(start + Vector3(0, 2, -0.6f), {4, 4, 0.2f});
    replica.SwitchCameraView(true);
    fight.Run(0.2);
    EXPECT_FALSE(head().IsActive());
    replica.SwitchCameraView(false);
    EXPECT_TRUE(head().IsActive());
}

TEST_F(RemoteShooter, CannotBeHitOrAimedAtWhileImmortal) {
    replica.SI_SetImmortal(true);
    EXPECT_FALSE(Hit(500) || replica._autoCombatTarget->IsActive());
    replica.SI_SetImmortal(false);
    // Being accepted also shows that the 500 were not stored: a replica that they had killed would
    // refuse this hit.
    EXPECT_TRUE(Hit(1) && replica._autoCombatTarget->IsActive());
}

TEST_F(RemoteShooter, IsHurtMostAtItsHead) {
    fight.Arm(WeaponKey::P226);
    float damage = 0;
    replica._hitBoxesOwner->OnAttackedEvent.SubscribeForever([&](const auto& hit) { damage = hit.damage.value; });
    const auto shoot = [&](float pitch) {
        // The target is 5 away, so 6 degrees downwards lower the aim by about 0.53, from the head
        // to the chest.
        fight.player->ForceSetPositionFromGame(Zero, 0, pitch);
        fight.Run(0.5);
        fight.weapons().UpdateInput({.attack = {.pressDown = true, .pressed = true}});
        fight.Run(0.1);
        fight.weapons().UpdateInput({});
        // Takes the damage and resets it, so a shot that misses returns 0 and not the result of
        // the shot before.
        return std::exchange(damage, 0.f);
    };
    const float atItsChest = shoot(6);
    EXPECT_GT(atItsChest, 0);
    EXPECT_GT(shoot(0), atItsChest);
}

TEST_F(RemoteShooter, KeepsItsWeaponWhereItLooks) {
    replica.SI_SetWeaponSet(std::vector<NetworkWeaponId>{{WeaponKey::M16, 0}});
    const SceneObject& hand = *animator().Object().Find("Hips/Spine/Torso/Shoulders/Right Arm/Forearm/Hand");
    for (const bool isCrouch : {false, true}) {
        replica.SI_ChangePlayerData({.position = start}, {isCrouch, start, -40, 70});
        // Time for the pose to settle, since the hand follows the look through the animation and
        // not at once.
        fight.Run(1.5);
        EXPECT_LT(Angle(hand.Forward(), Euler(-40, 70, 0) * Forward), 2);
    }
}

TEST_F(RemoteShooter, DucksAsLowAsItsPlayerSees) {
    const float eyes = Content::EyeHeight * fight.body()._motionController._crouchMultiplyScaleY;
    PlayerMotionData last{.isCrouch = true, .position = start};
    // Standing, walking ahead and walking sideways may each use another animation, and all have to
    // keep the head at the same height. A step of 0.07 in 0.04 s is a speed of 1.75.
    for (const Vector3& step : {Zero, Forward * 0.07f, Right * 0.07f}) {
        for (int sample = 0; sample < 30; ++sample) {
            PlayerMotionData now = last;
            now.position += step;
            // std::exchange returns the previous sample and keeps this one for the next round. It
            // copies now, which therefore stays intact as the second argument.
            replica.SI_ChangePlayerData(std::exchange(last, now), now);
            fight.Run(0.04);
        }
        EXPECT_NEAR(head().PointToWorld(Up * 0.19f).y, eyes, 0.07f) << "behind cover, it would be shot";
    }
}

TEST_F(RemoteShooter, ClimbsALadderWithoutAJump) {
    PlayerMotionData last{.position = start, .isClimbing = true};
    for (int sample = 0; sample < 40; ++sample) {
        PlayerMotionData now = last;
        now.position.y = std::min(now.position.y + 0.1f, 3.f);
        // The height reaches 3 with sample 29, so the last ten samples hang there without the
        // climbing flag. Leaving the ladder must not look like a jump either.
        now.isClimbing = sample < 30;
        replica.SI_ChangePlayerData(std::exchange(last, now), now);
        fight.Run(0.04);
        EXPECT_NE(animator().CurrentState(), "Jump");
        if (sample == 20) EXPECT_EQ(animator().CurrentState(), "Climb");
    }
}

TEST_F(RemoteShooter, JumpsWithItsPlayerAndNotAtAKerb) {
    // A kerb 0.25 high from z = 2 to z = 6. The first round walks up onto it without jumping.
    Fight::AddBlock({0, 0.125f, 4}, {4, 0.25f, 4});
    int jumps = 0;
    fight.body().MotionIndicators().OnJumpEvent.SubscribeForever([&] { ++jumps; });
    for (const bool isJumping : {false, true}) {
        fight.body().Respawn(Zero, 0, 0);
        replica.SI_ForceSetPosition(Zero, 0, 0);
        fight.body().SetInputMotion({.move = {0, 1}, .jump = {.pressed = isJumping}});
        PlayerMotionData last;
        std::string state;
        int seen = 0;
        for (int sample = 0; sample < 60; ++sample) {
            const PlayerMotionData now = fight.body().MotionIndicators().PositionData();
            replica.SI_ChangePlayerData(std::exchange(last, now), now);
            fight.Run(0.04);
            // Counts entries into the state, not samples spent in it: the left side yields the old
            // state and stores the new one before the right side reads it.
            seen += std::exchange(state, animator().CurrentState()) != "Jump" && state == "Jump";
        }
        EXPECT_GT(replica.Object().Position().z, 3);
        // jumps is not reset between the rounds, while seen is. They can be compared because the
        // round without the key has to leave jumps at 0.
        EXPECT_EQ(seen, jumps);
        EXPECT_EQ(jumps > 1, isJumping) << "with the key held";
    }
}

TEST_F(RemoteShooter, BuildsTwoLoadoutsASecondAndKeepsTheWeaponInHand) {
    const SceneObject& weapons = *replica._weaponController->_weaponContainer;
    for (int change = 0; change < 50; ++change) {
        replica.SI_SetWeaponSet(std::vector<NetworkWeaponId>{{WeaponKey::M16}, {WeaponKey::P226}});
        replica.SI_ChangeWeapon(1, true);
    }
    // Fifty changes within one frame have built nothing yet; the next frame builds only the last
    // one.
    EXPECT_TRUE(weapons.Children().empty());
    fight.Run(0.02);
    std::vector<bool> isInHand;
    for (const SceneObject* weapon : weapons.Children()) isInHand.push_back(weapon->IsActive());
    EXPECT_THAT(isInHand, testing::ElementsAre(false, true, false)) << "with the fists";

    for (const WeaponKey weapon : {WeaponKey::AWP, WeaponKey::Knife}) {
        replica.SI_SetWeaponSet(std::vector<NetworkWeaponId>{{weapon}});
        fight.Run(0.2);
        // One weapon and the fists would make two children. Three show that the loadout of the
        // first build is still there, as less than half a second has passed since.
        EXPECT_EQ(weapons.Children().size(), 3u);
    }
    // Now 0.54 s have passed, and the latest request is built. The AWP that was asked for in
    // between is skipped.
    fight.Run(0.12);
    EXPECT_TRUE(weapons.GetInChildren<MeleeStandardRemote>()) << "the last one";
}

TEST_F(RemoteShooter, StandsStillInIceWhileItsPlayerIsFrozen) {
    const SceneObject& ice = *replica._model->Get<IceBlockEffectRemote>()->_iceBlockModel;
    // Each call replaces the whole list of states. Frozen has to be found behind another state,
    // and a list without it thaws the replica at once, with no frame in between.
    replica.SetUpPlayerState(std::vector<PlayerState>{{7}, {PlayerState::Frozen, {Right}}});
    EXPECT_TRUE(ice.IsActive() && animator().speed == 0);
    replica.SetUpPlayerState(std::vector<PlayerState>{{7}});
    EXPECT_TRUE(!ice.IsActive() && animator().speed == 1);
}

}  // namespace
}  // namespace engine::test
