/*
 * Equips real weapons on the local player and watches their models: animation, sound, skins, and
 * what happens to them at death. Input goes in through the player, as in play, and results are
 * read from the model's animator, renderers and audio sources. Many checks depend on timing, so
 * state is sampled while simulated frames run. The parameterized tests repeat in first and third
 * person, where the model classes differ.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Template.h"
#include "game/character/view/ViewChanger.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/models/WeaponAudio.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"
#include "game/weapons/views/firstperson/HandModelsFPS.h"
#include "game/weapons/views/projectiles/ProjectileSkin.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;
using testing::Contains;

namespace {

constexpr int shotLayer = 4, actionLayer = 5;

class WeaponModels : public ArmedPlayer {
protected:
    // The equipped model is looked up anew on each call, so a reference taken before a change of
    // weapon or view may be out of date.
    template <class Model = WeaponModel>
    Model& Shown() const {
        return *player->Object().GetInChildren<Model>();
    }
    static std::shared_ptr<WeaponItem> Item(WeaponKey key) {
        return DataBase::StaticData().weaponStorege->GetWeaponItem(key);
    }
    // Loading is asynchronous and needs frames to pass, hence the wait before the result is read.
    std::vector<MaterialRef> SkinMaterials(const WeaponId& id) {
        auto skin = Item(id.weaponKey)->GetSkinAsync(id);
        WaitUntil([&] { return skin.IsDone(); });
        return skin.Result()->skinRenderMaterials[0].materials;
    }
    static Color BodyColor(const WeaponModel& model) {
        return model._skinSetters[0]->renderersSet[0].renderers[0]->SharedMaterial()->BaseColor();
    }
};

class EveryWeaponModel : public WeaponModels, public testing::WithParamInterface<ViewType> {};

// Goes through the whole weapon storage, so a newly added weapon is tested without a change here.
TEST_P(EveryWeaponModel, MovesAndSounds) {
    ViewChanger::SetView(GetParam());
    // Kept across weapons: inserting samples that are already there fails, which reveals two
    // weapons with the same attack sound.
    std::set<std::vector<float>> shots;
    for (const auto& item : DataBase::StaticData().weaponStorege->Weapons().All()) {
        SCOPED_TRACE(EnumName(item->key));
        WeaponOwner& weapon = Equip(item->key);
        WeaponModel& model = Shown();
        EXPECT_EQ(&weapon.AttackOriginPoint(), &model.AttackPoint());
        if (item->key == WeaponKey::Fists) continue;  // they do nothing

        std::vector<std::string> heard;
        const Subscription listening = model.OnInvokeSpecialSoundEvent.Subscribe([&](const std::string& key) {
            EXPECT_TRUE(weapons->_weaponAudio->FindAudioSetting(key)) << key;
            heard.push_back(key);
        });
        // Null in third person, where hasMoved therefore stays false and the later comparison
        // expects just that.
        auto firstPerson = Ref(model).As<WeaponModelFPS>();
        bool hasMoved = false;
        // Returns false on purpose: WaitUntil then runs its full time and calls this as a sampler,
        // which catches a kick that is over before the wait ends.
        const auto watch = [&] {
            for (int layer : {shotLayer, actionLayer})
                hasMoved |= firstPerson && firstPerson->_animator->CurrentState(layer) != "Idle";
            return false;
        };
        Look(0, 40);
        Hold(true);
        WaitUntil(watch, 1.1);
        Release();
        WaitUntil(watch, 0.4);
        // The minigun is exempt from the checks for movement and sound, but its clip must still be
        // unique.
        if (item->key != WeaponKey::Minigun) {  // which kicks and sounds by itself
            EXPECT_EQ(hasMoved, GetParam() == ViewType::FPS);
            EXPECT_THAT(heard, Contains("Attack"));
        }
        const auto& attack = weapons->_weaponAudio->GetAudioSetting("Attack").clip;
        EXPECT_TRUE(shots.insert(attack->Samples()).second) << "sounds like another weapon";

        // Some weapons are not ready again within 3 s or have their object switched off, and those
        // skip the reload. A weapon that does not enter Recharge on the key press is not expected
        // to sound either.
        if (WaitUntil([&] { return weapon.State() == WeaponState::ReadyToAttack; }, 3) && weapon.Object().IsActive()) {
            heard.clear();
            PressReload();
            if (weapon.State() == WeaponState::Recharge) {
                WaitFor(WeaponState::ReadyToAttack);
                EXPECT_FALSE(heard.empty()) << "a silent reload";
            }
            Wait(0.6);
            if (firstPerson) EXPECT_EQ(firstPerson->_animator->CurrentState(actionLayer), "Idle");
        }
        // A parameter, bone or animation event that the model lacks is only a warning.
        for (const char* lack : {"no animation parameter", "has no bone", "takes the animation call"})
            EXPECT_FALSE(log.Contains(lack)) << lack;
        // Leaves nothing of this weapon behind for the next one.
        NewScene();
    }
}
INSTANTIATE_TEST_SUITE_P(Views, EveryWeaponModel, testing::Values(ViewType::FPS, ViewType::TPS),
                         [](auto& view) { return view.param == ViewType::FPS ? "FirstPerson" : "ThirdPerson"; });

// A dropped weapon has to survive its holder's death but not the holder's departure, so the player
// dies twice: once to be revived, once to be destroyed.
TEST_P(EveryWeaponModel, IsDroppedAtDeathAndTakenBack) {
    ViewChanger::SetView(GetParam());
    Equip(WeaponKey::SCAR);
    WeaponModel& model = Shown();
    // The Ref turns false when the object is destroyed, which the last check relies on.
    const Ref<SceneObject> part = model._rigidbody->Object();
    const int heldLayer = part->Layer();
    // While held, the part must not collide; its collider is off now and again after the revival.
    EXPECT_FALSE(part->Get<Collider>()->IsEnabled());

    weapons->OnPlayerDie();
    Wait(2);
    // It has fallen to the ground, and its layer has changed so that it does not get in the
    // player's way.
    EXPECT_NEAR(part->Position().y, 0.1f, 0.15f);
    EXPECT_EQ(part->Layer(), Layers::Named("Ignore Player"));

    weapons->OnPlayerRevive();
    Wait(0.2);
    EXPECT_TRUE(Same(part->Position(), model._container->Position()));
    EXPECT_EQ(part->Layer(), heldLayer);
    EXPECT_FALSE(part->Get<Collider>()->IsEnabled());

    weapons->OnPlayerDie();
    player->Object().Destroy();
    Wait(0.1);
    EXPECT_FALSE(part) << "stays on the map after its holder has left";
}

TEST_F(WeaponModels, WearTheLastSkinThatLoadsAndPassItToProjectiles) {
    WeaponOwner& grenade = Equip(WeaponKey::Grenade);
    const Color standard = BodyColor(Shown());
    // Two loads are started back to back, the first with a skin of another weapon. The later
    // request must win, whichever load ends first.
    Shown().SetSkin(WeaponId{WeaponKey::SCAR, "Neon"});
    Shown().SetSkin(WeaponIdIndex{WeaponKey::Grenade, 1});
    Wait(0.2);
    const Color gold = SkinMaterials({WeaponKey::Grenade, "Gold"})[0]->BaseColor();
    EXPECT_NE(gold, standard);
    EXPECT_EQ(BodyColor(Shown()), gold);
    EXPECT_EQ(grenade.RoomSkinKey(), "Gold");

    // A failed load must leave the model in the last good skin, not in the standard one.
    Assets::Trial("WeaponSkins/SCAR/Jungle").fails = true;
    Shown().SetSkin(WeaponId{WeaponKey::SCAR, "Jungle"});
    Wait(0.2);
    EXPECT_TRUE(log.Contains("Failed to load skin 'SCAR | Jungle'"));
    EXPECT_EQ(BodyColor(Shown()), gold);
    log.lines.clear();

    auto& hand = Shown<ThrowableModelFPS>();
    Tap();
    ASSERT_TRUE(WaitUntil([&] { return !sent.empty(); }));
    // The grenade has left the hand, so the held model hides until the next one is ready.
    EXPECT_FALSE(hand._heldModel->IsActive());
    const auto leases = Scenes::FindAll<ProjectileSkinLease>();
    ASSERT_EQ(leases.size(), 1);
    // The thrown grenade wears the skin as well, through the lease on the projectile.
    EXPECT_EQ(leases[0]->Object().GetInChildren<MeshRenderer>()->SharedMaterial()->BaseColor(), gold);
    WaitFor(WeaponState::ReadyToAttack);
    EXPECT_TRUE(hand._heldModel->IsActive());
}

// Checked in both views, since each has its own model class with its own rocket object.
TEST_F(WeaponModels, ShowTheRocketWhileOneIsLoaded) {
    for (ViewType view : {ViewType::FPS, ViewType::TPS}) {
        ViewChanger::SetView(view);
        Equip(WeaponKey::RPG);
        const Ref<SceneObject> rocket =
            view == ViewType::FPS ? Shown<RPGModel>()._bulletModel : Shown<RPGModelTPS>()._bulletModel;
        EXPECT_TRUE(rocket->IsActive());
        // Fire is held until the weapon reloads, the moment at which the tube is empty.
        Hold(true);
        WaitFor(WeaponState::Recharge);
        Release();
        EXPECT_FALSE(rocket->IsActive());
        WaitFor(WeaponState::ReadyToAttack);
        EXPECT_TRUE(rocket->IsActive());
    }
}

TEST_F(WeaponModels, RunTheChainFasterWhileItCuts) {
    Equip(WeaponKey::Chainsaw);
    const auto chain = Shown().Object().GetInChildren<SkinnedMeshRenderer>();
    // The blend shape weight runs from 0 to 100 per cycle, and one frame lasts 0.01 s, so the
    // change in weight equals cycles per second. Adding 100 before the remainder handles the wrap:
    // from 98 to 3 gives 3 - 98 + 100 = 5.
    const auto cyclesASecond = [&] {
        const float before = chain->BlendShapeWeight(0);
        stage.frames.Run(1, 0.01);
        return std::fmod(chain->BlendShapeWeight(0) - before + 100, 100.f);
    };
    EXPECT_NEAR(cyclesASecond(), 5, 0.01f);
    Hold(true);
    WaitFor(WeaponState::Attacking);
    EXPECT_NEAR(cyclesASecond(), 27, 0.01f);
}

// Uses a bare model without a player, so nothing but this test feeds the animator.
TEST_F(WeaponModels, SmoothThePlayersMovement) {
    auto& model = *Item(WeaponKey::P226)->modelTemplates.fps->Instantiate().Get<WeaponModelFPS>();
    const Animator& animator = *model._animator;
    model.SetGround(true);
    model.SetMoveState(true);
    model.SetMoveSpeed(5);
    model.SetRelativeMoveDirection({0.5f, -1.5f});
    // Three frames make 0.06 s, and both values have moved by 0.6, or 10 a second, towards their
    // targets.
    stage.frames.Run(3, 0.02);
    EXPECT_NEAR(animator.GetFloat("AnimationMoveSpeed"), 0.6f, 1e-4f);
    EXPECT_NEAR(animator.GetFloat("MoveVectorY"), -0.6f, 1e-4f);
    Wait(1);
    // Given enough time the direction settles on whole numbers, with halves going to the even
    // neighbour: 0.5 becomes 0 and -1.5 becomes -2.
    EXPECT_EQ(animator.GetFloat("MoveVectorX"), 0);
    EXPECT_EQ(animator.GetFloat("MoveVectorY"), -2);

    // Leaves the ground, then lands while inactive. On return the movement flag is restored, and
    // the speed reads 0.3, as in the air.
    model.SetGround(false);
    model.Object().SetActive(false);
    model.SetGround(true);
    model.Object().SetActive(true);
    Wait(frame);
    EXPECT_TRUE(animator.GetBool("IsMove"));
    EXPECT_EQ(animator.GetFloat("AnimationMoveSpeed"), 0.3f) << "a landing while it is hidden is not stored";
}

TEST_F(WeaponModels, LeaveTheRunningPoseWhenThePlayerStops) {
    Equip(WeaponKey::SCAR);
    const Animator& animator = *Shown<WeaponModelFPS>()._animator;
    Body().SetInputMotion({.move = {0, 1}, .sprint = {.pressDown = true, .pressed = true}});
    Wait(0.5);
    // Exact comparison: the blend must arrive at its end value within half a second, not just
    // approach it.
    EXPECT_EQ(animator.GetFloat("RunBlend"), 1);
    Body().SetInputMotion({});
    Wait(0.5);
    EXPECT_EQ(animator.GetFloat("RunBlend"), 0);
}

// Shots go to a one-shot source where they may sound together; other actions share a second
// source, where a new sound replaces the last.
TEST_F(WeaponModels, OverlapOnlyShots) {
    Equip(WeaponKey::SCAR);
    WeaponAudio& audio = *weapons->_weaponAudio;
    for (const char* key : {"Attack", "Attack", "MagazineOut", "MagazineIn", "Whistle"}) audio.PlaySound(key);
    EXPECT_EQ(audio._audioOneShot->Sounding().size(), 2);
    // MagazineIn has cut off MagazineOut, while Whistle, which has no clip, has cut off nothing.
    EXPECT_THAT(audio._audio->Sounding(), testing::ElementsAre(audio.GetAudioSetting("MagazineIn").clip));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());

    EXPECT_FALSE(audio.GetAudioSetting("Whistle").clip);
    EXPECT_TRUE(log.Contains("Sound Special at Weapon Audio is not assigned to action Whistle"));
    log.lines.clear();
}

}  // namespace
