/*
 * Checks how the skins a player owns and the skins in use move together inside one profile. The
 * tests change the owned storage and then look at the selection, which the profile adjusts in part
 * by itself. Skins come from three places with rules of their own: permanent ones, temporary
 * grants that are counted, and unlock sources that lend every weapon in its standard skin. A
 * counter on the update event shows which calls really changed something.
 */
#include "game/profile/PlayerProgress.h"
#include "tests/support/Frames.h"

using namespace testing;
using engine::test::LogRecorder;
using enum WeaponKey;
using Skins = std::vector<std::string>;

namespace {

// The order of the members matters: owned and selected refer into progress, and the subscription
// writes to updates, so those must be built first and destroyed last.
struct WeaponStorageTest : Test {
    PlayerProgress progress;
    WeaponUnlockedStorageData& owned = progress.weaponUnlockedStorage;
    WeaponSelectStorageData& selected = progress.weaponSelectStorage;
    int updates = 0;
    engine::Subscription subscription = owned.OnUpdateData.Subscribe([this] { ++updates; });
};

TEST_F(WeaponStorageTest, ANewPlayerWearsEveryStartingWeaponInItsStandardSkin) {
    EXPECT_THAT(owned.GetAllKeys(), ElementsAre(SCAR, P226, Fists, Knife, Grenade, SmokeGrenade, Spray, Bow));
    for (WeaponKey weapon : owned.GetAllKeys()) {
        EXPECT_EQ(owned.TryGetAllSkins(weapon), Skins{"Standard"});
        EXPECT_TRUE(selected.IsUsingSkin({weapon, "Standard"}));
    }
    EXPECT_EQ(selected.TryGetCurrentSkin(AWP), std::nullopt);
}

TEST_F(WeaponStorageTest, SkinsComeAndGoAndTheSelectionFollows) {
    LogRecorder log;
    // The first skin of a weapon the player did not have is selected at once.
    owned.AddSkin({AWP, "Gold"});
    EXPECT_TRUE(selected.IsUsingSkin({AWP, "Gold"}));
    owned.AddSkin({AWP, "Gold"});
    EXPECT_TRUE(log.Contains("[WeaponUnlockedStorageData] AddSkin: Skin Gold for weapon AWP already exists"));
    EXPECT_EQ(updates, 1);

    EXPECT_TRUE(owned.TryAddSkin({SCAR, "Gold"}));
    selected.SetSelectSkin({SCAR, "Gold"});
    EXPECT_TRUE(owned.TryRemove({SCAR, "Gold"}));
    // Losing the selected skin sends the selection back to the standard one, which is still owned.
    EXPECT_TRUE(selected.IsUsingSkin({SCAR, "Standard"}));
    EXPECT_FALSE(owned.TryRemove({SCAR, "Gold"}));
    EXPECT_FALSE(owned.TryRemove({Uzi, "Gold"}));

    EXPECT_TRUE(owned.TryRemove({AWP, "Gold"}));
    EXPECT_FALSE(owned.HaveWeapon(AWP));
    EXPECT_TRUE(selected.HasSkin(AWP));  // until the profile is next normalised
    // One update each for the two skins added and the two removed. The duplicate and the failed
    // removals add none.
    EXPECT_EQ(updates, 4);
}

TEST_F(WeaponStorageTest, TemporarySkinsLastAsLongAsAnyOfTheirGrants) {
    // Two grants of one skin need two removals before it is gone. Neon is both owned and lent, yet
    // it is listed once and ahead of the merely lent Gold.
    owned.AddTemporarySkin({AWP, "Gold"});
    owned.AddTemporarySkin({AWP, "Gold"});
    owned.TryAddSkin({AWP, "Neon"});
    owned.AddTemporarySkin({AWP, "Neon"});
    EXPECT_EQ(owned.TryGetAllSkins(AWP), (Skins{"Neon", "Gold"}));
    EXPECT_TRUE(owned.TryRemoveTemporary({AWP, "Gold"}));
    EXPECT_TRUE(owned.HaveWeapon({AWP, "Gold"}));
    EXPECT_TRUE(owned.TryRemoveTemporary({AWP, "Gold"}));
    EXPECT_FALSE(owned.TryRemoveTemporary({AWP, "Gold"}));
    EXPECT_FALSE(owned.HaveWeapon({AWP, "Gold"}));
    // Only the grant of Neon is taken back here, and nothing may stay behind in the temporary
    // list.
    EXPECT_TRUE(owned.TryRemoveTemporary({AWP, "Neon"}));
    EXPECT_TRUE(owned.temporaryWeaponSkins.empty());
}

TEST_F(WeaponStorageTest, AnUnlockSourceLendsEveryWeaponInItsStandardSkin) {
    LogRecorder log;
    owned.AddStandardWeaponsUnlock("S");
    // A source counts once however often it is added, so the second call raises no update.
    owned.AddStandardWeaponsUnlock("S");
    EXPECT_EQ(updates, 1);
    EXPECT_TRUE(owned.HasStandardWeaponsUnlock("S"));
    EXPECT_TRUE(owned.HaveWeapon({AWP, "Standard"}));
    EXPECT_FALSE(owned.HaveWeapon({AWP, "Gold"}));
    EXPECT_FALSE(owned.HaveWeapon(None));
    EXPECT_FALSE(owned.HaveWeapon({None, "Standard"}));
    EXPECT_EQ(owned.GetAllKeys().size(), engine::MembersOf<WeaponKey>().size() - 1) << "all but None";
    // This weapon is not among the starting ones, so lending must have selected its skin as well.
    EXPECT_TRUE(selected.IsUsingSkin({SubspaceTripmine, "Standard"}));

    owned.RemoveStandardWeaponsUnlock("S");
    EXPECT_FALSE(owned.HaveWeapon(AWP));
    // Removing an unknown source is logged and raises no update; the 2 are one adding and one
    // removal.
    owned.RemoveStandardWeaponsUnlock("S");
    EXPECT_TRUE(log.Contains("RemoveStandardWeaponsUnlock: Unlock source S was not found"));
    EXPECT_EQ(updates, 2);
}

}  // namespace
