/*
 * Puts a complete shooter on the flat floor of a fight and checks what the player sees and can do,
 * from damage, death and respawn to changes of view, aiming, freezing and effects on the screen.
 * Tests act through input, damage calls or messages, run some frames and then read the scene, the
 * camera or the controllers' own fields. Where a test checks without running frames, the change
 * has to come at once. All tests share the rule that an error in the log fails them at the end.
 */
#include "engine/render/cameras/Camera.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "game/character/death/HitFeedback.h"
#include "game/character/death/PlayerDeath.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/character/health/DamageDirectionIndicator.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/character/view/ViewChanger.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/character/view/WeaponSway.h"
#include "game/input/InputListeneer.h"
#include "game/weapons/core/modules/AttackModule.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "tests/game/character/Fight.h"

#include <gtest/gtest.h>

namespace engine::test {
namespace {

class Shooter : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(log.Errors(), std::vector<std::string>{}); }

    PlayerFreezeController& freezer() { return *PlayerShooterComponents::Instance()->_playerFreezeController; }
    ViewShooterVFXController& effects() { return *PlayerShooterComponents::Instance()->_viewShooterVFXController; }
    /// The player's visible models.
    size_t Figures() { return player.Object().GetAllInChildren<CharacterSkinSetterTPS>().size(); }
    // The live camera may be a child of the death camera's object, so the test asks for the branch
    // and not for the object itself.
    bool IsOnDeathCamera() {
        return VirtualCamera::Live()->Object().IsBelow(player._ownerDieCameraHandler->_dieCamera->Object());
    }

    Stage stage;
    // Declared before the fight, so that errors while the fight loads its scene are recorded as
    // well.
    LogRecorder log;
    Fight fight{stage};
    OwnerShooterController& player = *fight.player;
};

TEST_F(Shooter, TakesDamageOnlyAliveAndMortalThenFallsAndRespawns) {
    player.SetImmortal(true);
    // 200 is enough to kill, so only the immortality can have refused it.
    EXPECT_FALSE(player.ApplayDamage({{200}}, 5));
    player.SetImmortal(false);
    EXPECT_TRUE(player.ApplayDamage({{200}, {10, 0, 0}, WeaponKey::M16}, 7));
    // A dead player refuses further damage, and the refused hit must not overwrite who dealt the
    // last one: the ID stays 7, not 9.
    EXPECT_FALSE(player.ApplayDamage({{1}}, 9));
    EXPECT_EQ(player.LastDamageinfo().damageDillerNetcodeID, 7);

    fight.Run(3);
    EXPECT_FALSE(player._interface->IsActive());
    EXPECT_TRUE(IsOnDeathCamera());
    const auto head = player.Object().GetInChildren<Animator>()->Object().Find("Hips/Spine/Torso/Neck/Head");
    // The shot came from x = 10, so the body has to fall towards negative x.
    EXPECT_LT(head->Position().x, -0.5f) << "away from the shot";
    EXPECT_NEAR(head->Position().y, 0.25f, 0.25f) << "on the floor";

    player.Respawn({5, 0.05f, 5}, 90, 0);
    fight.Run(0.2);
    EXPECT_TRUE(player.IsAlive() && player._interface->IsActive());
    EXPECT_FALSE(IsOnDeathCamera());
    EXPECT_EQ(Figures(), 0);
    // The camera is back at the eyes, 1.64 above the floor at the new place. A view that still
    // glides over from the death camera would be too far off after 0.2 seconds.
    EXPECT_LT(Distance(Camera::Main()->Object().Position(), {5, 1.64f, 5}), 0.05f);
}

TEST_F(Shooter, ACorpseDoesNotClimb) {
    // Its face stands at 0.85 - 0.5 = 0.35 before the player, close enough to be climbed by
    // walking forward.
    Fight::AddBlock({0, 3, 0.85f}, {2, 6, 1}).tag = "Climbing Zone";
    player.SI_Die();
    fight.body().SetInputMotion({.move = {0, 1}});
    fight.Run(1);
    EXPECT_LT(player.Object().Position().y, 0.1f);
}

TEST_F(Shooter, KeepsWeaponAndPostureThroughChangesOfView) {
    fight.Arm(WeaponKey::M16);
    int hits = 0;
    // Its top is at 0.7 + 0.7 = 1.4, below the eyes at 1.64 but high enough to stand in the way of
    // anything lower.
    Fight::AddBlock({0, 0.7f, 1}, {4, 1.4f, 0.2f});  // the eyes see over it
    // One before each view's crosshair
    for (const Vector3& feet : {Vector3(0, 0.5f, 6), Vector3(0.85f, 0.9f, 6)}) {
        Fight::AddEnemy(feet).hitBoxes.OnAttackedEvent.SubscribeForever([&](auto&) { ++hits; });
    }
    for (ViewType view : {ViewType::TPS, ViewType::FPS}) {
        ViewChanger::SetView(view);
        fight.Run(1.5);
        // The comparison gives 1 for the third person and 0 for the first: one visible figure, or
        // none.
        EXPECT_EQ(Figures(), view == ViewType::TPS);
        const SceneObject& muzzle = fight.weapons().CurrentWeapon()->AttackOriginPoint();
        // The muzzle has to move to the model of the current view. One left on the hidden model
        // would place shots and their effects wrongly.
        EXPECT_TRUE(muzzle.IsBelow(*player._viewChanger->CurrentSettings().modelObj) && muzzle.IsActiveInHierarchy());
        // Hits of the view before must not count for this one.
        hits = 0;
        fight.weapons().UpdateInput({.attack = {.pressDown = true, .pressed = true}});
        fight.Run(0.4);
        fight.weapons().UpdateInput({});
        EXPECT_GT(hits, 0);
    }

    // The crouch begins in one view and ends in the other. If each view kept a posture of its own,
    // the first person would still be low when it returns.
    fight.body().SetInputMotion({.crouch = {.pressDown = true, .pressed = true}});
    fight.Run(1);
    ViewChanger::SetView(ViewType::TPS);
    fight.body().SetInputMotion({.crouch = {.pressUp = true}});
    fight.Run(1);
    ViewChanger::SetView(ViewType::FPS);
    fight.Run(1);
    EXPECT_NEAR(Camera::Main()->Object().Position().y, 1.64f, 0.03f);
}

TEST_F(Shooter, WhoTurnsShootsFromWhereThePictureLooks) {
    fight.Arm(WeaponKey::P226);
    // Fills x from -0.8 to -0.6 and runs along the whole scene, close to the player's left side.
    Fight::AddBlock({-0.7f, 5, 0}, {0.2f, 10, 40});  // the turn swings the third person's camera into it
    const SceneObject& eye = Camera::Main()->Object();
    std::optional<std::pair<Vector3, Vector3>> aim;
    const Subscription shots =
        fight.weapons().CurrentWeapon()->GetModule<AttackModule>()->OnCreateAttackEvent.Subscribe(
            [&](auto&) { aim = {eye.Position(), eye.Forward()}; });
    for (ViewType view : {ViewType::FPS, ViewType::TPS}) {
        ViewChanger::SetView(view);
        // Puts the yaw back to 0, so that both views make the same turn of 48 degrees.
        fight.body().ForceSetPosition(Up * 0.02f, 0, 0);
        fight.Run(1);
        // Without this the second round could pass on the shot of the first.
        aim.reset();
        fight.body().SetInputRotation({.rotate = {0, 48}});
        fight.weapons().UpdateInput({.attack = {.pressDown = true, .pressed = true}});
        // Turn and trigger fall into one single frame. A shot fired before the camera has followed
        // the turn, or been pushed out of the wall, would leave from the old place.
        fight.Run(0.02);
        ASSERT_TRUE(aim);
        EXPECT_LT(Distance(aim->first, eye.Position()), 0.01f);
        // A dot product of 0.9999 allows less than one degree between the two directions.
        EXPECT_GT(glm::dot(aim->second, eye.Forward()), 0.9999f);
        fight.body().SetInputRotation({});
        fight.weapons().UpdateInput({});
    }
}

TEST_F(Shooter, NeitherViewNorFigureHopsAtAKerb) {
    constexpr float kerb = 0.25f;
    // The block spans z from 1 to 11 with its top at 0.25, so the player walks against its edge
    // and then stays on it.
    Fight::AddBlock({0, kerb / 2, 6}, {4, kerb, 10});
    ViewChanger::SetView(ViewType::TPS);
    fight.Run(1);
    const SceneObject& eye = Camera::Main()->Object();
    const SceneObject& figure = player.Object().GetInChildren<Animator>()->Object();
    // The height of the eye above the figure, taken at rest. It has to stay the same on the way
    // up, so both must be smoothed alike.
    const float below = eye.Position().y - figure.Position().y;
    fight.body().SetInputMotion({.move = {0, 1}});
    for (int i = 0; i < 100; ++i) {
        const float height = eye.Position().y;
        fight.Run(0.02);
        // The step is 0.25 high, so a limit of 0.1 a frame forces the rise to be spread over at
        // least three frames.
        EXPECT_LT(eye.Position().y - height, 0.1f);
        EXPECT_NEAR(eye.Position().y - figure.Position().y, below, 0.01f);
    }
    EXPECT_NEAR(figure.Position().y, kerb, 0.03f);
}

// The death starts in the first person, and the third person's figure appears only while the
// player is dead. The respawn has to revive that figure too, and the way back has to hide it.
TEST_F(Shooter, AChangeOfViewWhileDeadLeavesNoCorpseBehind) {
    player.SI_Die();
    fight.Run(0.5);
    ViewChanger::SetView(ViewType::TPS);
    fight.Run(0.5);
    player.Respawn(Up * 0.05f, 0, 0);
    // Checked without a frame in between, so the respawn itself has to give the body back to the
    // animator.
    EXPECT_TRUE(player.Object().GetInChildren<Animator>()->IsEnabled());
    ViewChanger::SetView(ViewType::FPS);
    EXPECT_EQ(Figures(), 0);
}

TEST_F(Shooter, IgnoresMessagesThatWouldBreakIt) {
    const float endless = std::numeric_limits<float>::infinity(), nan = std::nanf("");
    // Message 0 needs two finite vectors and moves the player; message 1 needs a finite time above
    // zero in x and freezes. The list breaks each of these rules in turn, with a vector too few,
    // no data, or NaN, infinite, zero and negative values. The last entry has an ID that the
    // player does not know.
    const std::pair<int32_t, std::vector<Vector3>> messages[] = {
        {0, {{nan, 0, 0}, Zero}}, {0, {{endless, 0, 0}, Zero}}, {0, {{9, 0, 0}}}, {1, {}},
        {1, {{nan, 0, 0}}},       {1, {{endless, 0, 0}}},       {1, {{0, 0, 0}}}, {1, {{-1, 0, 0}}},
        {2, {One, One}}};
    for (const auto& [id, data] : messages) {
        player.ReceiveMessage(id, data);
        EXPECT_FALSE(freezer().IsFrozen());
    }
    fight.Run(0.5);
    // The place is checked after some frames, since a bad position might only take effect with the
    // next motion.
    EXPECT_LT(Length(player.Object().Position()), 0.1f);

    player.ReceiveMessage(0, std::vector<Vector3>{{4, 0, 0}, Zero});
    // Huge but finite, so it is accepted, yet its length is limited: the skip below is enough to
    // thaw the player.
    player.ReceiveMessage(1, std::vector<Vector3>{{1e15f, 0, 0}});
    fight.Run(0.5);
    EXPECT_GT(player.Object().Position().x, 1);
    EXPECT_TRUE(freezer().IsFrozen());
    fight.frames.Skip(60);
    fight.Run(0.1);
    EXPECT_FALSE(freezer().IsFrozen());
}

TEST_F(Shooter, AFreezeHoldsTheControlsUntilItsTimeOrDeath) {
    const auto state = [] { return GameStateController::Instance()->State(); };
    freezer().FreezeIntoIceBlock(1);
    // The longer time does not replace the running one. After 0.9 seconds the freeze still holds,
    // after 0.9 + 0.2 = 1.1 it is over.
    freezer().FreezeIntoIceBlock(9);
    freezer().SetFreezeProgress(0.2f);
    fight.Run(0.9);
    EXPECT_EQ(state(), ControlState::DontMoveAndRotate);
    EXPECT_TRUE(Input::IsCursorLocked()) << "there is nothing to click on";
    {
        // Asks for the same control state as the freeze, but this request frees the cursor. It
        // ends with the block, and the cursor is locked again although the freeze goes on.
        const ControlStateRequest menu(ControlState::DontMoveAndRotate);
        EXPECT_FALSE(Input::IsCursorLocked());
    }
    EXPECT_TRUE(Input::IsCursorLocked());
    // The full block of ice wins over the partial progress of 0.2 that was set after it.
    EXPECT_EQ(effects().Freeze()._freezeScreen->color.a, 1);
    fight.Run(0.2);
    EXPECT_EQ(state(), ControlState::Free);

    freezer().FreezeIntoIceBlock(9);
    player.SI_Die();
    // No frame has run since the death, so dying has to give up the control request and the ice
    // screen itself.
    EXPECT_EQ(state(), ControlState::Free);
    EXPECT_FALSE(effects().Freeze()._freezeScreen->Object().IsActive());
    player.ReceiveMessage(PlayerNetworkShooter::FreezeMessage, std::vector<Vector3>{{9, 0, 0}});
    EXPECT_FALSE(freezer().IsFrozen()) << "a ray that hit the corpse";
}

TEST_F(Shooter, TheDeathCameraStaysOnTheMapWhenTheBodyFellOffIt) {
    const float floor = player.Object().Position().y;
    // The floor ends at x = 100, so at 150 there is nothing under the body and it keeps falling.
    player.ForceSetPositionFromGame({150, -20, 0}, 0, 0);
    fight.Run(0.1);
    player.SI_Die();
    fight.Run(0.5);
    EXPECT_TRUE(IsOnDeathCamera());
    // The camera has to look from above the floor and near the origin, where the player last
    // stood, not from beside the falling body.
    EXPECT_GT(Camera::Main()->Object().Position().y, floor);
    EXPECT_LT(Length(Camera::Main()->Object().Position()), 8);
}

TEST_F(Shooter, FallenBodiesDoNotPushEachOther) {
    std::vector<Content::Fighter> bodies;
    for (int i = 0; i < 5; ++i) {
        // All five lie down at the same place, one every half second. If they collided, the later
        // ones would rest on the pile or be thrown up, and their hips would be above 0.3.
        bodies.push_back(Fight::AddEnemy({0, 0, 5}));
        bodies.back().ragdoll.SwitchActice(true);
        fight.Run(0.5);
    }
    fight.Run(2);
    for (const Content::Fighter& body : bodies) EXPECT_LT(body.figure.hips.Position().y, 0.3f);
}

TEST_F(Shooter, FlashesAddUpHoldAndFade) {
    ViewShooterFlashVFX& flash = effects().Flash();
    // This flash is behind the player: it whitens the screen by its strength but shows no halo.
    flash.Play({0, 1, -5}, 0.5f);
    EXPECT_FALSE(flash._halo->Object().IsActive());
    fight.Run(0.2);
    EXPECT_EQ(flash._canvasGroup->alpha, 0.5f);
    flash.Play({0, 1, 5}, 0.5f);
    EXPECT_TRUE(flash._halo->Object().IsActive());
    fight.Run(1.7);
    // 0.5 + 0.5 = 1. The second flash is now 1.7 seconds old and still holds its full strength.
    EXPECT_EQ(flash._canvasGroup->alpha, 1);
    fight.Run(0.6);
    // At 2.3 seconds after the second flash it is half faded, and at 3.0 both picture and sound
    // have ended.
    EXPECT_NEAR(flash._canvasGroup->alpha, 0.5f, 0.08f);
    fight.Run(0.7);
    EXPECT_FALSE(flash._canvasGroup->Object().IsActive() || flash._audio->IsPlaying());
}

TEST_F(Shooter, SmokeIsAsDenseAsItsClouds) {
    ViewShooterSmokeVFX& smoke = effects().Smoke();
    const auto a = smoke.GetSource(), b = smoke.GetSource();
    a->density = 0.4f;
    b->density = 0.3f;
    fight.Run(0.02);
    // The densities of the clouds are added: 0.4 + 0.3 = 0.7.
    EXPECT_FLOAT_EQ(smoke._smokeScreen->color.a, 0.7f);
    smoke.RemoveSource(b);
    // Removing a source updates the screen at once, without waiting for a frame.
    EXPECT_FLOAT_EQ(smoke._smokeScreen->color.a, 0.4f);
    smoke.RemoveSource(a);
    EXPECT_FALSE(smoke._smokeScreen->Object().IsActive());
}

TEST_F(Shooter, PointsOnceAtEachPlaceThatDamageComesFrom) {
    const auto shown = [&] { return player._interface->GetAllInChildren<DamageIndicatorPoint>(); };
    // Four hits give two pointers: the second comes from the same place as the first, and the
    // third from the player's own position, which has no direction.
    for (Vector3 from : {Vector3(9, 0, 0), Vector3(9, 0, 0), player.Object().Position(), Vector3(0, 0, -9)}) {
        player.ApplayDamage({{1}, from}, 7);
    }
    ASSERT_EQ(shown().size(), 2);
    EXPECT_GT(shown()[0]->Object().Up().x, 0.99f) << "to the right";
    player.ForceSetPositionFromGame(Up * 0.02f, 90, 0);
    fight.Run(0.1);
    // The pointer belongs to a place and not to a side of the screen. After a turn of 90 degrees
    // to the right, x = 9 lies ahead.
    EXPECT_GT(shown()[0]->Object().Up().y, 0.99f) << "ahead, after the turn";
    fight.Run(1.5);
    EXPECT_TRUE(shown().empty());

    player.ApplayDamage({{500}, {9, 0, 0}}, 7);
    // The pointer of the deadly hit is still fresh here, so the respawn has to clear it before its
    // time is up.
    player.Respawn(Up * 0.05f, 0, 0);
    EXPECT_TRUE(shown().empty());
}

TEST_F(Shooter, TheWeaponLagsBehindTheLookAndComesBack) {
    const SceneObject& arms = fight.weapons()._weaponSway->Object();
    InputListeneer::SetInputRotation({.rotate = {0, 500}});
    // Sent without a frame in between: the first input has to reach the sway at once, and the
    // second stops the turn.
    InputListeneer::SetInputRotation({});
    fight.Run(0.06);
    // 358 is 2 degrees back against the turn. The tolerance of 1.7 still demands a lag, but one
    // that stays small in spite of an input of 500.
    EXPECT_NEAR(arms.LocalEulerAngles().y, 358, 1.7f);
    fight.Run(2);
    // The remainder brings an angle such as 359.995 to -0.005, so a rest on either side of zero
    // passes.
    EXPECT_LT(std::abs(std::remainder(arms.LocalEulerAngles().y, 360.f)), 0.01f);
}

TEST_F(Shooter, DamageNumbersAddUpUntilTheyHaveGone) {
    TextDMG& number = Fight::AddEnemy({0, 0, 5}).damageNumber;
    number.UpdateDmg({10, true});
    EXPECT_EQ(number._textDmg->color, number._critColor);
    number.UpdateDmg({15.5f});
    // 10 + 15.5 = 25.5, shown without its fraction. The colour follows the latest hit, not the
    // sum.
    EXPECT_EQ(number._textDmg->Text(), "25");
    EXPECT_NE(number._textDmg->color, number._critColor);
    fight.Run(1.1);
    EXPECT_FALSE(number.Object().IsActive());
    number.UpdateDmg({3});
    // The sum starts again once the number has gone, or this would read 28.
    EXPECT_EQ(number._textDmg->Text(), "3");
}

TEST_F(Shooter, DamageNumbersCanBeReadFromAfarAndLeaveTheViewFreeFromNearBy) {
    for (float distance : {0.4f, 1.f, 2.f, 5.f, 15.f, 40.f}) {
        TextDMG& number = Fight::AddEnemy({0, 0, distance}).damageNumber;
        number.UpdateDmg({100});
        fight.Run(0.05);
        const Label& text = *number._textDmg;
        // Half the height of a line in the world, so the projected upper and lower edges give the
        // share of the screen that the text fills.
        const Vector3 half = text.Object().Up() * (text.Object().WorldScale().y * text.FontSize() / 2);
        const Camera& camera = *Camera::Main();
        const auto heightOf = [&](const Vector3& place) { return camera.WorldToScreen(place).y / Screen::Height(); };
        const float share = heightOf(text.Object().Position() + half) - heightOf(text.Object().Position() - half);
        // At least a fortieth of the screen's height from 40 units away, and at most a quarter
        // from 0.4. A number of fixed size in the world could not keep both limits.
        EXPECT_GT(share, 0.025f) << distance;
        EXPECT_LT(share, 0.25f) << distance;
    }
}

TEST_F(Shooter, TakesItsScreenAlongWhenItGoes) {
    const Ref<SceneObject> screen = player._interface;
    player.Destroy();
    // The reference turns false once the screen's object has gone, which may take some frames
    // after the call.
    fight.Run(0.06);
    EXPECT_FALSE(screen);
}

}  // namespace
}  // namespace engine::test
