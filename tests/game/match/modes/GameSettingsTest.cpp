/*
 * Checks how one JSON text is spread over the static match settings, the rating calculator and the
 * badge ranges, and what still holds when the text is incomplete. The fixture supplies two badges,
 * named after their keys 1 and 2, and records the log, where errors in the text are looked for.
 */
#include "game/match/modes/GameSettings.h"

#include "game/match/rating/RatingCalculator.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "tests/support/Frames.h"

namespace {

struct GameSettingsTest : testing::Test {
    GameSettingsTest() {
        for (int key : {1, 2}) {
            badges.spriteDictionary.push_back(
                {key, std::make_shared<engine::Sprite>(engine::Sprite{std::to_string(key), {}, {}, {}})});
        }
    }

    RatingSpriteCollection badges;
    engine::test::LogRecorder log;
};

TEST_F(GameSettingsTest, SetTheRulesOfTheMatches) {
    GameSettings::Apply(R"({
        "ratingcalculatordeathmatch": {"spread": 1000, "baseKill": 10, "minFactor": 0.5, "maxFactor": 2},
        "DeathmatchConfig": {"respawnTime": 2.5, "dethmatchTime": 300},
        "RatingConfigs": [{"min": 0, "max": 99, "key": 1}, {"min": 100, "max": 200, "key": 2}, {"key": 3}],
        "LeavePenaltyFactor": null})",
                        badges);
    EXPECT_TRUE(RatingCalculator::IsConfigured());
    EXPECT_EQ(GameSettings::deathmatchConfig()->respawnTime, 2.5f);
    EXPECT_FALSE(GameSettings::room1x1Config());
    // Both ends of a range belong to it: 99 gives badge 1 and 100 gives badge 2. Ratings outside
    // take the nearest range, 900 the last and -5 the first.
    for (auto [rating, badge] : {std::pair{99, "1"}, {100, "2"}, {900, "2"}, {-5, "1"}}) {
        EXPECT_EQ(badges.GetSpriteByRating(rating)->name, badge) << rating;
    }
    EXPECT_TRUE(log.Contains("Sprite by key = 3 not found"));
}

TEST_F(GameSettingsTest, HoldAsFarAsTheyCanBeRead) {
    // Sections are applied in a fixed order, so an error stops those after it and leaves those
    // before it in force.
    GameSettings::Apply(R"({"RatingCalculatorDeathmatch": {"baseKill": 10}, "DeathmatchConfig": {}})", badges);
    EXPECT_TRUE(log.Contains("Ошибка message: \"{"));
    EXPECT_TRUE(RatingCalculator::IsConfigured());
    EXPECT_FALSE(GameSettings::deathmatchConfig()) << "it comes after the ranges, which are missing";
    GameSettings::Apply("{", badges);
    EXPECT_TRUE(log.Contains("Ошибка: некорректный JSON: \"{\""));
    GameSettings::Apply("", badges);
    EXPECT_TRUE(log.Contains("Ошибка message: \"\""));
}

}  // namespace
