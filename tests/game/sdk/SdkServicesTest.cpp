/*
 * Checks two small SDK services: progress that survives a trip through saved text, and a hub that
 * hands purchases and rewards to callbacks. The save tests work on the "saveLocal" preference,
 * which they also overwrite by hand to imitate spoilt data. The hub test runs first with no
 * callbacks and then with them.
 */
#include "engine/storage/Preferences.h"
#include "game/sdk/Minigames.h"
#include "game/sdk/SaveSystem.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using namespace Tessaro;
using MiniGames::RewardEnum;

struct Progress {
    int32_t level = 1;
};
BOOST_DESCRIBE_STRUCT(Progress, (), (level))

struct SaveSystemTest : testing::Test {
    // Loading is asynchronous, so one frame runs before the result is read. Each call starts a new
    // load, so a test can change the text and ask again.
    int32_t Level() {
        const auto loaded = saves.LoadAsync<Progress>();
        frames.Run(1);
        return loaded.Result().level;
    }

    const test::TemporaryData data;
    test::Frames frames;
    test::LogRecorder log;
    SaveSystem saves{BuildType::Android};
};

TEST_F(SaveSystemTest, LoadsWhatWasSaved) {
    saves.Save(Progress{7});
    EXPECT_EQ(Level(), 7);
    Preferences::SetText("saveLocal", "  " + Preferences::GetText("saveLocal") + "\n");
    EXPECT_EQ(Level(), 7);
}

TEST_F(SaveSystemTest, BeginsAnewWhereNothingCanBeRead) {
    for (auto [text, fault] : {std::pair{" ", "IsNullOrWhiteSpace"},
                               {"7", "json doesn't starts or ends with { or [ symbols"},
                               {"{level}", "json cannot parse"},
                               {"{ }", "json has no value or object"}}) {
        Preferences::SetText("saveLocal", text);
        // Unreadable text gives a fresh Progress, whose level is 1, and the reason goes to the
        // log.
        EXPECT_EQ(Level(), 1);
        EXPECT_TRUE(log.Contains(std::string("IsValidJson: false - ") + fault));
    }
}

TEST(MinigamesHub, PaysThroughWhatTheGameInstalls) {
    Minigames hub;
    EXPECT_FALSE(hub.TryBuy(100));
    hub.TakeReward(50);

    int money = 150, gems = 0;
    hub.SetTryBuy([&](int price) { return money >= price && (money -= price, true); });
    hub.SetTakeReward([&](int count) { money += count; });
    // This overload joins the plain one instead of replacing it: money ends at 150 - 100 + 5 = 55,
    // and the typed reward adds only gems.
    hub.SetTakeReward([&](RewardEnum type, int count) { gems += type == RewardEnum::Gem1 ? count : 0; });
    EXPECT_TRUE(hub.TryBuy(100));
    EXPECT_FALSE(hub.TryBuy(100));
    hub.TakeReward(5);
    hub.TakeReward(RewardEnum::Gem1, 3);
    EXPECT_EQ(money, 55);
    EXPECT_EQ(gems, 3);
}

}  // namespace
