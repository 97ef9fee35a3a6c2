/*
 * Checks three records of a player's profile by calling them directly: a resource balance, a store
 * that keeps values under keys as JSON text, and a bonus for the first matches. Each test builds
 * its own record, so nothing is shared between tests. Inside a test the order of calls counts,
 * because later checks rely on the balance, keys or started matches left by earlier ones.
 */
#include "game/profile/DateTimeUts.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/TimeShift.h"
#include "game/profile/records/CustomValues.h"
#include "tests/support/Frames.h"

using namespace testing;
using engine::test::LogRecorder;
using enum ResourceType;

namespace {

TEST(ResourceData, CountsWhatComesAndGoes) {
    LogRecorder log;
    ResourceData balance;
    int changes = 0;
    auto subscription = balance.OnResourcesChangedEvent.Subscribe([&] { ++changes; });

    // Zero is refused by each of these calls. Add only logs it and makes no entry, so indexing
    // still throws and no event is raised.
    balance.Add(Obolin, 0);
    EXPECT_TRUE(log.Contains("Invalid amount: must be greater than zero"));
    EXPECT_FALSE(balance.HasEnough(Obolin, 0));
    EXPECT_FALSE(balance.TrySpend(Obolin, 0));
    EXPECT_FALSE(balance.Contains(Obolin));
    EXPECT_THROW(balance[Obolin], std::out_of_range);
    EXPECT_EQ(changes, 0);

    balance.Add({Obolin, 10});
    EXPECT_FALSE(balance.TrySpend(Obolin, 11));
    EXPECT_FALSE(balance.TrySpend(Obolin, -5));
    // Spending the exact balance is allowed and leaves 0. The refused spends raised no event, so
    // the count is 2: one Add and this.
    EXPECT_TRUE(balance.TrySpend({Obolin, 10}));
    EXPECT_EQ(balance.TryGet(Obolin), 0);
    EXPECT_EQ(changes, 2);

    // The sum of 4,000,000,000 does not fit in int32_t, so the balance stops at 2,147,483,647
    // instead of wrapping round.
    balance.Add(Gem, 2'000'000'000);
    balance.Add(Gem, 2'000'000'000);
    EXPECT_EQ(balance[Gem], std::numeric_limits<int32_t>::max());
}

struct Bonus {
    int32_t hours = 24;
    std::optional<std::string> from;
    bool operator==(const Bonus&) const = default;
};
// Lists the members for the JSON code, which writes hours as "Hours" and an empty optional as
// null.
BOOST_DESCRIBE_STRUCT(Bonus, (), (hours, from))

TEST(CustomDataStorage, KeepsValuesOfAnyTypeByKey) {
    CustomDataStorage storage;
    storage.Set("bonus", Bonus{.hours = 5});
    EXPECT_EQ(storage.data["bonus"], R"({"Hours":5,"From":null})");
    EXPECT_EQ(storage.Get<Bonus>("bonus"), Bonus{.hours = 5});
    EXPECT_EQ(storage.TryGet<Bonus>("other"), std::nullopt);
    // The default is handed out but not stored: Get for the same key still throws below.
    EXPECT_EQ(storage.GetOrNew<Bonus>("other"), Bonus{});
    storage.Set("weapons", std::vector{WeaponKey::M16});
    EXPECT_THAT(storage.Get<std::vector<WeaponKey>>("weapons"), ElementsAre(WeaponKey::M16));

    EXPECT_THROW(storage.Set(" ", 1), std::invalid_argument);
    EXPECT_THROW(storage.TryGet<int>(""), std::invalid_argument);
    EXPECT_THAT([&] { storage.Get<Bonus>("other"); },
                ThrowsMessage<std::out_of_range>("[CustomDataStorage] Data with key 'other' was not found."));
    // std::out_of_range derives from std::logic_error, so it is the message that tells a value of
    // the wrong shape from a missing key.
    EXPECT_THAT(
        [&] { storage.Get<Bonus>("weapons"); },
        ThrowsMessage<std::logic_error>("[CustomDataStorage] Cannot deserialize data with key 'weapons' as 'Bonus'."));
    EXPECT_TRUE(storage.Remove("bonus"));
    EXPECT_FALSE(storage.Remove("bonus"));
}

TEST(NewPlayerBuffData, GivesEachOfTheFirstMatchesItsBonusOnce) {
    NewPlayerBuffData buff{.multipliers = {1.5, 1.25}, .aimMultipliers = {2}};
    struct Case {
        const char* match;
        bool isNew;
        float multiplier, aim;
        int started;
    };
    // The rows build on one another. Match "a" takes 1.5 and 2; "b" takes 1.25, but its aim falls
    // back to 1 because that list has one entry. A repeated match gets the same bonus without
    // being counted again, and "c" comes too late.
    for (auto [match, isNew, multiplier, aim, started] :
         {Case{" ", false, 1, 1, 0}, Case{"a", true, 1.5, 2, 1}, Case{"a", false, 1.5, 2, 1},
          Case{"b", true, 1.25, 1, 2}, Case{"b", false, 1.25, 1, 2}, Case{"c", false, 1, 1, 2}}) {
        auto bonus = buff.TryStartMatch(match);
        EXPECT_EQ(bonus.isNew, isNew) << match;
        EXPECT_EQ(bonus.multiplier, multiplier) << match;
        EXPECT_EQ(bonus.aimMultiplier, aim) << match;
        EXPECT_EQ(buff.startedMatches, started) << match;
    }
    // A count beyond both lists must not be used as an index.
    buff.startedMatches = 7;
    EXPECT_FALSE(buff.TryStartMatch("b").isNew);
    EXPECT_FALSE(NewPlayerBuffData{}.TryStartMatch("a").isNew);
}

}  // namespace
