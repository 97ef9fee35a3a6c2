// One player's weapon actions, relayed by the server and shown to another player.
#include "game/match/objects/NetworkDestructible.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/effects/Flames.h"
#include "game/weapons/views/effects/Portals.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"
#include "game/world/interaction/JumpPad.h"
#include "tests/game/weapons/support/SharedRoom.h"

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using enum WeaponKey;

namespace {

// Keeps two views of each action apart: the local player's own objects and the copies that the
// mirrored player's messages create beside them in the same scene.
class RoomObjects : public SharedRoom {
protected:
    // Pads and portals are counted under the room's object alone, because the local player's own
    // portal has the same type and would be found in the scene.
    static bool IsAnythingShown() {
        return Scenes::FindFirst<BulletRemote>() || Scenes::FindFirst<FlameFragmentRemote>() ||
               !Shown<JumpPad>().empty() || !Shown<PortalModel>().empty();
    }
    void Use(WeaponKey key, float pitch) {
        EquipBoth(key);
        Look(0, pitch);
        AttackOnce();
    }
};

class EveryReplay : public RoomObjects, public testing::WithParamInterface<WeaponCategory> {};

// Each weapon of the category goes the whole way: attack, server, replica, then back to an empty
// scene. Whatever stays behind would show up in the next weapon's checks.
TEST_P(EveryReplay, IsAcceptedShownAndPooledAgain) {
    AddWall({0, 5, 30}, {60, 10, 1});
    for (const auto& item : *DataBase::StaticData().weaponStorege->GetCategory(GetParam())) {
        if (item->key == Fists) continue;  // they don't attack
        SCOPED_TRACE(EnumName(item->key));
        // Undoes any movement from the last weapon's attack.
        Body().ForceSetPosition(Zero, 0, 0);
        EquipBoth(item->key);
        Wait(0.1);
        size_t replayed = 0;
        const auto counting =
            replica->Object().GetInChildren<WeaponRemote>()->OnAttackEvent.Subscribe([&] { ++replayed; });
        // The pad needs ground, so the view is turned down for it.
        Look(0, item->key == JumpPadPlacer ? 40 : 0);
        AttackOnce();
        ASSERT_THAT(sent, testing::Not(IsEmpty()));
        // Neither lost nor doubled: one replayed attack for each one sent.
        EXPECT_EQ(replayed, sent.size());
        EXPECT_EQ(WaitUntil(IsAnythingShown, 0.2), GetParam() != WeaponCategory::CloseCombat);

        // Both sides file the bullet under the same index, the copy together with the id of the
        // player it belongs to. Index 0, pads and portals are left out of this comparison.
        if (const uint32_t index = sent[0].index; index != 0 && item->key != JumpPadPlacer && item->key != PortalGun) {
            Wait(0.1);
            const auto own = keeper.TryGetOwnerBullet(index);
            const auto shown = keeper.TryGetRemoteBullet({other->id, index});
            ASSERT_TRUE(own && shown);
            // Directions from the eye are compared, not positions: a copy that lags along the same
            // path is far off in distance but close in angle.
            const Vector3 way = own->Object().Position() - Eye(), shownWay = shown->Object().Position() - Eye();
            EXPECT_LT(Angle(way, shownWay), 15) << "it follows a few frames behind";
        }
        Wait(3);
        EquipBoth(Fists);  // placed objects are removed with their weapon
        // Larger steps of 0.1 s keep the long wait cheap.
        EXPECT_TRUE(stage.frames.RunUntil([] { return !IsAnythingShown(); }, 25, 0.1));
        EXPECT_THAT(log.Errors(), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryReplay,
                         testing::Values(WeaponCategory::Main, WeaponCategory::Secondary, WeaponCategory::CloseCombat,
                                         WeaponCategory::Utility),
                         [](const auto& info) { return EnumName(info.param); });

TEST_F(RoomObjects, ShowALateJoinerWhatLiesThereAsItIsNow) {
    for (WeaponKey key : {SmokeGrenade, Molotov, SubspaceTripmine, Bow}) {
        SCOPED_TRACE(EnumName(key));
        // The other player gets nothing while the object is thrown and comes to rest, so what
        // appears after joining can come only from the state that the server has stored.
        isMirrored = false;
        Use(key, 0);
        Wait(4);
        ASSERT_FALSE(IsAnythingShown());
        JoinLate();

        const auto own = keeper.TryGetOwnerBullet(sent[0].index);
        const auto shown = keeper.TryGetRemoteBullet({other->id, sent[0].index});
        ASSERT_TRUE(own && shown);
        // After 4 s the object lies somewhere else than where it was created, so a copy made from
        // the creation data alone would be too far away.
        EXPECT_LT(Distance(own->Object().Position(), shown->Object().Position()), 0.05f);
        EXPECT_THAT(Shown<SmokeZone>(), SizeIs(key == SmokeGrenade));
        // As many flames as the owner has at this moment, not as many as the fire began with.
        EXPECT_THAT(Shown<FlameFragmentRemote>(), SizeIs(Scenes::FindAll<FlameFragment>().size()));
        EXPECT_EQ(Shown<FlameFragmentRemote>().empty(), key != Molotov);

        // It ends when the owner's does, without being told.
        isMirrored = key == SubspaceTripmine;
        // The tripmine keeps its messages because it goes when its weapon is put away, a moment
        // that the copy cannot work out from time.
        EquipBoth(Fists);
        // The owner's object may be destroyed or returned to its pool; either counts as its end.
        ASSERT_TRUE(WaitUntil([&] { return !own || own->IsReleased(); }, 30));
        EXPECT_TRUE(WaitUntil([] { return !IsAnythingShown(); }, 0.3));
        Wait(5);  // the server rate-limits replays
    }
}

// Clearing is local housekeeping. If it reported each removal, leaving a room would send a burst
// of messages about objects that the room drops anyway.
TEST_F(RoomObjects, SendNothingWhenTheyAreCleared) {
    Use(Slingshot, 0);
    ASSERT_TRUE(keeper.TryGetOwnerBullet(sent.at(0).index));
    size_t messages = 0;
    // Subscribed after the shot, so the shot's own messages are not counted.
    const auto counting = BulletProjectileKeeper::OnSendToServer().Subscribe([&](auto&&...) { ++messages; });
    keeper.ClearRoomObjects();
    EXPECT_EQ(messages, 0u);
}

// Use places the first portal in the middle. The loop adds the second on the right and then shoots
// the first again, to the left: it must move, not become a third.
TEST_F(RoomObjects, MoveAPortalWithEachShotAndGoWithTheMapAndTheOwner) {
    AddWall({0, 5, 10}, {60, 10, 1});
    Use(PortalGun, 0);
    for (bool second : {true, false}) {
        WaitFor(WeaponState::ReadyToAttack);
        Look(second ? 30 : -30, 0);
        Tap(second);
        Wait(1);
    }
    const auto portals = Shown<PortalModel>();
    ASSERT_THAT(portals, SizeIs(2));
    // At 30 degrees and about 9.5 away the shots land near 9.5 * 0.58 = 5.5 to either side.
    EXPECT_LT(portals[0]->Object().Position().x, -4);
    EXPECT_GT(portals[1]->Object().Position().x, 4);
    // The wall's face is at 10 - 0.5 = 9.5, and the portal stands 0.01 in front of it.
    EXPECT_NEAR(portals[0]->Object().Position().z, 9.49f, 0.001f);

    ChangeMap();
    EXPECT_THAT(Scenes::FindAll<PortalModel>(), IsEmpty()) << "the player's own as well";
    AttackOnce();
    EXPECT_TRUE(WaitUntil([] { return Shown<PortalModel>().size() == 1; }, 1)) << "with a new profile";

    // Up at 60 degrees the shot passes the wall at about 16, well above its top at 10, so no
    // portal takes the place of the trace.
    Look(0, -60);
    WaitFor(WeaponState::ReadyToAttack);
    AttackOnce();
    EXPECT_TRUE(Scenes::FindFirst<BulletRemote>()) << "a shot that misses is replayed by the weapon";
    EXPECT_TRUE(WaitUntil([] { return !Scenes::FindFirst<BulletRemote>(); }, 5));

    room->RemovePlayer(other->id);
    Wait(0.1);
    EXPECT_FALSE(IsAnythingShown());
}

// A mine at rest must not use up the snapshot budget. The loop spends what is left of it and
// counts, and a full 2048 shows that none was in use.
TEST_F(RoomObjects, SendSnapshotsOnlyWhileSomethingChanges) {
    Use(SubspaceTripmine, 0);
    Wait(5);
    int budget = 0;
    while (Served().AllowWeaponRpc(client.LocalClientId(), NetworkRoom::CallKind::Snapshot)) ++budget;
    EXPECT_EQ(budget, 2048);
}

TEST_F(RoomObjects, GiveUpOnAProfileThatCannotBeRead) {
    // Changes a copy, since the stored item is shared with the other weapons of this kind.
    const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(Grenade)->CreateRuntimeCopy();
    dynamic_cast<GrenadeData&>(*item->weaponData).explodeRadius = -1;
    const std::string config = WeaponBalanceConfig::Export(Grenade, *item->weaponData);
    // Sent straight to the client, past the checks on a player's own profile. Owner and profile id
    // match in both messages, so the object depends on the broken profile.
    Served().ReceiveWeaponProfileClientRpc.To(client.LocalClientId(), {9, 1, 1, Grenade, "Standard", config}, 0);
    Served().ReceiveWeaponObjectClientRpc.To(
        client.LocalClientId(),
        {.owner = 9, .index = 1, .profileId = 1, .epoch = 1, .revision = 1, .weapon = Grenade, .creation = {Up, Up}},
        false);
    Wait(10);
    // Three errors in ten seconds: the client stops trying instead of failing in every frame.
    EXPECT_THAT(log.Errors(), SizeIs(3));
    EXPECT_THAT(log.Errors(), testing::Each(testing::HasSubstr("Failed to restore Grenade")));
    log.lines.clear();
    Use(Grenade, 0);
    EXPECT_TRUE(WaitUntil(IsAnythingShown, 1)) << "the others play on";
}

// The server keeps the list of broken things, so it reaches both those who are there and those who
// build the map later.
TEST_F(RoomObjects, BreakThingsOnceForEverybody) {
    const auto build = [] {
        auto& manager = SceneObject::Create("Map").Add<NetworkDestructibleManager>();
        std::vector<Ref<SceneObject>> things;
        for (int i = 0; i < 3; ++i)
            things.push_back(manager.Add(SceneObject::Create("Crate", &manager.Object())).Object());
        return things;
    };
    const auto standing = [](const auto& things) {
        return std::array{bool(things[0]), bool(things[1]), bool(things[2])};
    };
    const auto here = build();
    Wait(0.1);
    here[2]->Destroy();
    // One crate is broken by the local player and the first one by the other player's report.
    other->Call(Served(), Served().AddIndexToDestructibleListServerRpc.Id(), 0, 1u);
    Wait(0.1);
    // A second copy of the map stands for a client that loads late. It must lose the same two
    // crates from the server's list alone.
    const auto late = build();
    Wait(0.1);
    EXPECT_THAT(standing(here), ElementsAre(false, true, false));
    EXPECT_THAT(standing(late), ElementsAre(false, true, false));

    ChangeMap();
    // These crates belong to the map before the change, so breaking one now must not mark a crate
    // of the new map.
    here[1]->Destroy();
    Wait(0.1);
    EXPECT_EQ(Served().destructibleIndexes.Count(), 0u) << "it was of the last map";
}

}  // namespace
