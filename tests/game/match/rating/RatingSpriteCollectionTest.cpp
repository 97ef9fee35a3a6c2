/*
 * Looks up badges by rating, first in an empty collection and then in one with a duplicate key,
 * overlapping ranges and a range without a badge, and checks both the badge and the log.
 */
#include "game/match/rating/RatingSpriteCollection.h"

#include "tests/support/Frames.h"

using namespace engine;

namespace {

SpriteRef Badge(const char* name) { return std::make_shared<Sprite>(Sprite{.name = name}); }

TEST(RatingSpriteCollection, GivesEachRatingABadge) {
    test::LogRecorder log;
    RatingSpriteCollection badges;
    EXPECT_EQ(badges.GetSpriteByRating(100), nullptr);
    EXPECT_TRUE(log.Contains("RatingSpriteCollection RatingSprites is empty"));

    badges.spriteDictionary = {{1, Badge("bronze")}, {2, Badge("silver")}, {1, Badge("copy")}};
    badges.InitCollections({{0, 99, 1}, {90, 199, 2}, {200, 300, 9}});
    EXPECT_TRUE(log.Contains("Duplicate sprite key detected. The item will be ignored (key = 1)"));
    EXPECT_TRUE(log.Contains("Sprite by key = 9 not found"));

    // 95 lies in two ranges, and the first one wins. Ratings outside the ranges get the badge of
    // the nearest end that has one: -5 bronze, 500 silver, as key 9 has none.
    const std::pair<int, std::string> cases[] = {{0, "bronze"},   {95, "bronze"},  {100, "silver"},
                                                 {199, "silver"}, {500, "silver"}, {-5, "bronze"}};
    for (auto& [rating, badge] : cases) EXPECT_EQ(badges.GetSpriteByRating(rating)->name, badge) << rating;
    EXPECT_TRUE(log.Contains("NotFoundSprite for rating = 500"));
}

}  // namespace
