/*
 * Checks how a resource is shown as text and how reward points are counted, dropped and written
 * for each pair of weapon and skin.
 */
#include "game/base/terms/Resource.h"

#include "engine/json/Records.h"
#include "game/profile/records/RewardSkinData.h"

#include <gmock/gmock.h>

namespace {

TEST(Resource, ShowsItsCurrencyAsASprite) {
    EXPECT_EQ((Resource{ResourceType::Gem, 300}.ToView(150)), "300<size=150%><sprite name=Gem></size>");
    EXPECT_EQ((Resource{ResourceType::Obolin, 5}.ToString()), "Type Obolin | Amount 5");
}

TEST(RewardSkinData, CountsPointsForEachSkinOfEachWeapon) {
    const WeaponId gold{WeaponKey::AWP, "Gold"}, neon{WeaponKey::AWP, "Neon"}, goldBow{WeaponKey::Bow, "Gold"};
    RewardSkinData data;
    data.Add(gold);
    data.Add(gold);
    data.Add(goldBow);
    // Removing a skin that has no points is harmless and leaves its count at 0.
    data.Remove(neon);
    EXPECT_EQ(data.GetCount(gold), 2);
    EXPECT_EQ(data.GetCount(neon), 0);
    // Remove takes all points of the skin, here both, and not just one. The Bow's skin of the same
    // name keeps its own, and the emptied entry is missing from the written list.
    data.Remove(gold);
    EXPECT_EQ(data.GetCount(gold), 0);
    EXPECT_EQ(data.GetCount(goldBow), 1);

    constexpr engine::JsonDialect stored{.members = engine::Naming::PascalCase};
    EXPECT_EQ(engine::WriteRecord(data, stored),
              R"({"CollectedCount":10,"DateLastUpdate":"0001-01-01T00:00:00","RewardList":{"Bow | Gold":1}})");
    EXPECT_EQ(data.ToString(), "CollectedCount 10\nDateLastUpdate 0001-01-01T00:00:00\n[[Bow | Gold, 1]]\n");
}

}  // namespace
