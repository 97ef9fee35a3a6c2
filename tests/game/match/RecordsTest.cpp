// The wire format of player and match records, and the values computed from them.
#include "game/base/terms/MatchRows.h"
#include "game/base/terms/SkinData.h"
#include "game/base/terms/UserInfo.h"
#include "game/match/players/PingCalculator.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/players/WeaponInfo.h"
#include "game/match/rating/RatingCalculator.h"
#include "tests/support/Frames.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Writes a record, reads it into a default one and expects the two to be equal, then returns the
// bytes so that the caller can check the layout too. A field left out on both sides would show up
// here only if its value differs from the default and the comparison covers it.
template <class Record>
Bytes Written(const Record& record) {
    Bytes bytes;
    NetworkSerializer::Writing(bytes).Write(record);
    Record copy;
    NetworkSerializer::Reading(bytes).Fields(copy);
    EXPECT_EQ(copy, record);
    return bytes;
}

TEST(MatchRecords, HaveTheirFieldsInOrder) {
    EXPECT_THAT(Written(SkinData{}), ElementsAre(0, 0, 0, 0, 8, 0, 0, 0));
    // Numbers are written with the low byte first: the key takes four bytes, and the two small
    // values one byte each.
    EXPECT_THAT(Written(WeaponInfo{WeaponKey::Knife, 2, 3}), ElementsAre(16, 0, 0, 0, 2, 3));
    EXPECT_THAT(Written(NetworkWeaponId{WeaponKey::Bow, 1}), ElementsAre(27, 0, 0, 0, 1, 0, 0, 0));
    EXPECT_THAT(Written(NetworkTeamGroup{2, 3}), ElementsAre(2, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0));
    // The first value takes eight bytes and the other four take two each, 16 in all; -1 becomes
    // 0xff, 0xff.
    EXPECT_THAT(Written(NetworkRaitingValues{1, 2, 3, 4, -1}),
                ElementsAre(1, 0, 0, 0, 0, 0, 0, 0, 2, 0, 3, 0, 4, 0, 0xff, 0xff));
    EXPECT_EQ(Written(UserInfo{}).size(), 17u);
    // Text costs two bytes for each UTF-16 unit. "42" has two units and the name five, since the
    // balloon needs a surrogate pair, so 14 bytes are added to the 17 of an empty record.
    EXPECT_EQ(Written(UserInfo{"42", "Zoë🎈", 1000, 5}).size(), 17u + 2 * (2 + 5));
    const Bytes motion = Written(PlayerMotionData{true, {1, 2, 3}, 4, 5, false});
    // One byte for each flag, twelve for the position and four for each of the two numbers between
    // them make 22. The flags are the first and the last byte.
    EXPECT_EQ(motion.size(), 22u);
    EXPECT_EQ(motion.front(), 1);
    EXPECT_EQ(motion.back(), 0);
}

TEST(MatchRecords, TakeTinyMovesForNone) {
    const PlayerMotionData here{.position = {1, 2, 3}};
    // 2.000001f is a different float from 2, so this equality comes from a tolerance. It lies
    // below 0.0001 for the position, and a turn of 0.001 already counts as a change.
    EXPECT_EQ(here, (PlayerMotionData{.position = {1, 2.000001f, 3}}));
    EXPECT_NE(here, (PlayerMotionData{.position = {1, 2.0001f, 3}}));
    EXPECT_NE(here, (PlayerMotionData{.position = {1, 2, 3}, .yRotation = 0.001f}));
}

TEST(RatingCalculator, FollowsItsTables) {
    using R = RatingCalculator;
    using enum ResultMatch;
    // The settings are kept between calls, so this has to be asked before SetConfig.
    EXPECT_EQ(R::GetDeathmatchRating(0, 0, Win), 0) << "nothing without settings";
    const JObjectRatingConfig config{.spread = 400, .baseKill = 20, .minFactor = 0.5f, .maxFactor = 2};
    const JObjectRatingConfig low{.spread = 400, .baseKill = 5, .minFactor = 0.01f, .maxFactor = 2};
    R::SetConfig(config, low, config);

    EXPECT_EQ(R::GetDeathmatchRating(1200, 1200, Win), 20);
    EXPECT_EQ(R::GetDeathmatchRating(1200, 1200, Draw), 20);
    EXPECT_EQ(R::GetDeathmatchRating(1200, 1200, Lose), -5);
    // A gap of 400 equals the spread and doubles the base of 20. That is also the largest factor,
    // so a gap of 8000 gives no more.
    EXPECT_EQ(R::GetDeathmatchRating(1000, 1400, Win), 40);
    EXPECT_EQ(R::GetDeathmatchRating(1000, 9000, Win), 40) << "no more than the largest factor";
    // Here the second settings apply: 5 times the least factor of 0.01 would be 0.05, which is
    // raised to 1. The other settings could not go below 20 * 0.5 = 10.
    EXPECT_EQ(R::Get1vs1Rating(9000, 0, Win), 1) << "a victory is always worth something";
    EXPECT_EQ(R::Get1vs1Rating(499, 499, Lose), -3) << "halves go away from zero";
    EXPECT_EQ(R::Get1vs1VictoryRating(6500, 6500, Lose), -5);
    EXPECT_EQ(R::GetDeathmatchRating(INT32_MAX, INT32_MAX, Lose), -14);
    EXPECT_EQ(R::GetRating(GameModeType::Polygon, 1, 1, Win), 0);

    EXPECT_EQ(R::GetPinaltyRating(1200), 50);
    EXPECT_EQ(R::GetPinaltyRating(3), 3) << "nobody falls below zero";
    // A negative factor counts as zero; otherwise leaving would earn rating.
    R::SetLeavePenaltyFactor(-1);
    EXPECT_EQ(R::GetPinaltyRating(1200), 0);

    EXPECT_EQ(R::GetDeathmatchScore(3, 2), 40);
    std::vector<int> money;
    // The result holds four places for each score in turn. A score of 99 pays nobody, 200 still
    // pays only 1, 1, 0, 0, and 201 is the first here to pay 3, 2, 1, 0.
    for (int16_t score : {99, 200, 201}) {
        for (uint8_t place : {1, 2, 3, 4}) money.push_back(R::GetDeathmatchHardCurrency(place, score));
    }
    EXPECT_THAT(money, ElementsAre(0, 0, 0, 0, 1, 1, 0, 0, 3, 2, 1, 0));
    EXPECT_EQ(R::GetDeathmatchCash(2, 40), 140);
    EXPECT_EQ(R::GetDeathmatchCash(4, 40), 40);
    EXPECT_EQ(R::Get1x1HardCurrency(true, 4), 2);
    EXPECT_EQ(R::Get1x1HardCurrency(true, 3), 0);
    EXPECT_EQ(R::Get1x1Cash(true, 4), 240);
    EXPECT_EQ(R::Get1x1Cash(false, 3), 30);
}

TEST(PingCalculator, AveragesTheLatestAnswers) {
    test::Frames frames;
    PingCalculator pings;
    auto measure = [&](double milliseconds) {
        pings.MarkPingSent();
        frames.Skip(milliseconds / 1000);
        return pings.MarkPongReceived();
    };
    EXPECT_EQ(pings.GetAvrgPing(), 0);
    EXPECT_EQ(measure(10), 10);
    // The mean of 10 and 11 is 10.5, which becomes 10; with 12 added it is exactly 11.
    EXPECT_EQ(measure(11), 10) << "halves go to the even one";
    EXPECT_EQ(measure(12), 11);
    // Ten answers push out the three before them, so the average looks back over no more than ten.
    for (int i = 0; i < 10; ++i) measure(40);
    EXPECT_EQ(pings.GetAvrgPing(), 40);
    for (int i = 0; i < 10; ++i) measure(100'000);
    // The average stops at the largest 16-bit signed value instead of wrapping.
    EXPECT_EQ(pings.GetAvrgPing(), 32767);

    // When many stay unanswered, the oldest are dropped.
    for (int i = 0; i < 40; ++i) {
        pings.MarkPingSent();
        frames.Skip(1);
    }
    // Answers are matched to the oldest ping still kept. The forty were sent 40 to 1 s ago; with
    // 32 kept, these ten take 32 down to 23 s, which average 27.5 s. The total is 3 + 10 + 10 + 10
    // = 33.
    for (int i = 0; i < 10; ++i) pings.MarkPongReceived();
    EXPECT_EQ(pings.GetAvrgPing(), 27500);
    EXPECT_EQ(pings.TotalPongs(), 33);
}

}  // namespace
