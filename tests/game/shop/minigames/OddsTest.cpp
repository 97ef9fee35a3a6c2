// Thousands of plays of each game: all end, pay what they show, and have the odds of their settings.
#include "game/shop/minigames/CoinDrop.h"
#include "game/shop/minigames/HitReward.h"
#include "game/shop/minigames/LuckyWheel.h"
#include "game/shop/minigames/SlotMachine.h"
#include "tests/game/shop/minigames/MiniGameTest.h"

namespace engine::test {
namespace {

constexpr int Plays = 2000;
constexpr int GemInCoins = 84;  ///< the best that the exchange pays

// Plays each game many times through its controller. Each play starts from 1000 coins, and Claim
// checks the purse, restores it and returns the prize's worth for the final sums.
class MiniGameOdds : public MiniGameTest {
protected:
    void TearDown() override { EXPECT_THAT(log.Errors(), testing::IsEmpty()); }

    /// Claims the shown reward, if any, and returns its value in coins.
    int Claim() {
        // A lost play has nothing to show, yet ClaimReward is still called below and must leave
        // the purse as it is.
        const Resource shown = IsRewardShown() ? Shown() : Resource{};
        auto expected = Purse().resources;
        // Built from the 1000 coins that each play starts with, not from the present balance, so
        // this also proves that the price was taken exactly once.
        expected[ResourceType::Obolin] = 1000 - Price();
        expected[shown.type] += shown.amount;
        game->ClaimReward();
        EXPECT_EQ(Purse().resources, expected);
        EXPECT_FALSE(IsPlaying());
        // Keeps the purse from running dry and makes the sum above hold for the next play.
        SetCoins(1000);
        return Worth(shown);
    }

    static int Worth(const Resource& prize) {
        return prize.amount * (prize.type == ResourceType::Gem ? GemInCoins : 1);
    }

    /// Within four standard deviations.
    static void ExpectShare(int count, double chance) {
        // The deviation is that of a binomial count. For a chance of 0.25 it is sqrt(2000 * 0.25 *
        // 0.75), about 19.4, so 500 wins may be off by about 77. A chance of 0 allows no win at
        // all.
        EXPECT_NEAR(count, Plays * chance, 4 * std::sqrt(Plays * chance * (1 - chance)));
    }

    void ExpectFairReturn(int won) const {
        // The mean prize as a part of the price, so players get back between 70% and 90% in the
        // long run. The cast comes first to avoid an integer division.
        EXPECT_THAT(double(won) / Plays / Price(), testing::AllOf(testing::Gt(0.7), testing::Lt(0.9)));
    }

    /// The piece that is seen in that direction from the hub.
    static SceneObject& PieceTowards(const MiniGames::WheelController& wheel, const Vector3& direction) {
        // The dot product is greatest for the piece whose own up direction lies closest to the one
        // asked for.
        return *std::ranges::max(wheel._pieceContainer->Children(), {},
                                 [&](SceneObject* piece) { return glm::dot(piece->Up(), direction); });
    }
    static Resource PrizeOn(const SceneObject& object) {
        const auto piece = object.Get<MiniGames::PieceObject>();
        return Read(*piece->rewardIcon, *piece->rewardAmount);
    }
};

TEST_F(MiniGameOdds, SlotMachine) {
    auto& slots = Open<SlotMachineSpace::GameController>(Content::SlotMachineWindow);
    const auto settings = SettingsOf<SlotMachineSettings>();
    std::vector<int> wins(settings.Amounts.size());
    int won = 0;
    for (int play = 0; play < Plays && !HasFailure(); ++play) {
        slots.TrySpin();
        ASSERT_TRUE(RunToResult(0.15));
        // A set keeps equal sprites once, so a size of 1 means that the middle row shows the same
        // symbol in every column.
        std::set<SpriteRef> line;
        for (const auto& column : slots._wheels) {
            EXPECT_FALSE(column->Rotates());
            line.insert(column->_rowImages[1]->sprite);
        }
        ASSERT_EQ(IsRewardShown(), line.size() == 1);
        if (IsRewardShown()) {
            // The symbol's place among the sprites also indexes the reward elements, the wins and
            // the chance rates, so these lists must keep the same order.
            const auto symbol = std::ranges::find(slots._sprites, *line.begin()) - slots._sprites.begin();
            EXPECT_EQ(Shown(),
                      Read(*slots._rewardElements[symbol]->_awardsIcon, *slots._rewardElements[symbol]->_rewardText));
            ++wins[symbol];
        }
        won += Claim();
    }
    const double weights = std::accumulate(settings.ItemChanceRate.begin(), settings.ItemChanceRate.end(), 0);
    // ChanceRatio is the percentage of spins that win, and the weights share those wins out. With
    // a ratio of 40 and a weight of 1 in 4, a symbol would come up in 0.4 * 0.25 = 10% of plays,
    // 200 of 2000.
    for (size_t i = 0; i < wins.size(); ++i)
        ExpectShare(wins[i], settings.ChanceRatio / 100.0 * settings.ItemChanceRate[i] / weights);
    ExpectFairReturn(won);
}

TEST_F(MiniGameOdds, LuckyWheel) {
    auto& wheel = Open<FortuneWheel::GameController>(Content::LuckyWheelWindow);
    std::vector<int> wins(wheel._piecesOfWheel.size());
    int won = 0;
    for (int play = 0; play < Plays && !HasFailure(); ++play) {
        wheel.TryTurnWheel();
        ASSERT_TRUE(RunToResult(0.3));
        const SceneObject& piece = PieceTowards(wheel, Up);
        EXPECT_LT(Angle(piece.Up(), Up), 0.1f);
        EXPECT_EQ(Shown(), PrizeOn(piece));
        // The header has to name the same prize as the popup and the piece at the top.
        EXPECT_EQ(Shown(), Read(*wheel._rewardImageHeader, *wheel._rewardTextHeader));
        ++wins[piece.SiblingIndex()];
        won += Claim();
    }
    // The pieces are equally likely, whatever they pay.
    for (const int count : wins) ExpectShare(count, 1.0 / double(wins.size()));
    ExpectFairReturn(won);
}

TEST_F(MiniGameOdds, KnifeWheel) {
    auto& wheel = Open<HitRewardSpace::GameController>(Content::HitRewardWindow);
    const auto knife = wheel._knifeContainer->GetInChildren<HitRewardSpace::Knife>();
    SceneObject* struck = nullptr;
    // Noted at the moment of the hit, when the struck piece is the one at the bottom of the wheel;
    // by the time the reward is shown the wheel may have turned on.
    knife->OnHit.Subscribe(*knife, [&] { struck = &PieceTowards(wheel, -Up); });
    std::vector<int> wins(wheel._piecesOfWheel.size());
    int won = 0;
    for (int play = 0; play < Plays && !HasFailure(); ++play) {
        // Waits up to about a second, three frames of at most 0.33 s, so that the throws meet the
        // wheel at random angles.
        frames.Run(3, Random::Shared().Range(0.f, 0.33f));
        wheel.TryStartKnife();
        ASSERT_TRUE(RunToResult(0.3));
        // The knife must have become a child of the wheel, so that it turns with the piece it
        // struck.
        ASSERT_TRUE(knife->Object().IsBelow(*wheel._pieceContainer));
        EXPECT_EQ(Shown(), PrizeOn(*struck));
        EXPECT_LT(Angle(knife->Object().Up(), Up), 0.1f) << "it has come back to where it struck";
        EXPECT_LT(Worth(Shown()), Price()) << "a perfect aim must not make coins";
        ++wins[wheel.CurrentRewardIndex()];
        won += Claim();
    }
    for (const int count : wins) ExpectShare(count, 1.0 / double(wins.size()));
    ExpectFairReturn(won);
}

/// Released by perfect thumbs, each always as many frames after the coin has touched a wall.
TEST_F(MiniGameOdds, CoinDrop) {
    auto& board = Open<DropGame::GameController>(Content::CoinDropWindow);
    SceneObject& coin = board._coinObject->Object();
    struct Thumb {
        int framesFromWall;
        double frameRate;
        int plays = 0, won = 0;
    };
    // The second and the last thumb both wait a third of a second, 10 / 30 and 20 / 60, so the
    // same timing is tried at two frame rates. The plays take the thumbs in turn, 500 each.
    std::array thumbs{Thumb{0, 30}, Thumb{10, 30}, Thumb{19, 30}, Thumb{20, 60}};
    std::vector<int> wins(board._rewardElements.size());
    int won = 0;
    for (int play = 0; play < Plays && !HasFailure(); ++play) {
        Thumb& thumb = thumbs[play % thumbs.size()];
        // An exact comparison of floats, which relies on the coin being set to the limit itself
        // when it turns.
        const auto isAtWall = [&] { return std::abs(coin.LocalPosition().x) == float(board._horizontalLimit); };
        ASSERT_TRUE(frames.RunUntil(isAtWall, 5, 1 / thumb.frameRate));
        frames.Run(thumb.framesFromWall, 1 / thumb.frameRate);
        const double start = Time::Now();
        board.TryDropCoin();
        ASSERT_TRUE(RunToResult(0.3));
        // Stricter than the limit of 15 in RunToResult, which would let a slow drop pass.
        EXPECT_LT(Time::Now() - start, 10) << "it was stuck";
        const DropGame::RewardElement& slot = *board._rewardElements[board._coinObject->RewardIndex()];
        // The coin must lie over the slot that pays, within 30 units of its own scale.
        EXPECT_NEAR(coin.Position().x, slot.Object().Position().x, 30 * coin.WorldScale().x);
        EXPECT_EQ(Shown(), Read(*slot._image, *slot._text));
        ++wins[board._coinObject->RewardIndex()];
        const int worth = Claim();
        won += worth;
        ++thumb.plays;
        thumb.won += worth;
    }
    // The slots need not be equally likely, but each must be hit in more than 100 of the 2000
    // plays.
    EXPECT_THAT(wins, testing::Each(testing::Gt(Plays / 20)));
    for (const Thumb& thumb : thumbs) {
        // Checked for each thumb by itself, since a profitable timing could hide in the average of
        // all four.
        EXPECT_LT(thumb.won, thumb.plays * Price()) << thumb.framesFromWall << " frames from the wall";
    }
    ExpectFairReturn(won);
}

}  // namespace
}  // namespace engine::test
