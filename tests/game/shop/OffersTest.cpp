/*
 * Tests what players get for watching ads: weapon skins, the daily Obolin and weapons lent for one
 * match. The tests press the real buttons of the lobby, let the simulated ad run its course and
 * then read the profile and the labels. Several of them interrupt this path, by a change of scene,
 * a failed asset, an ad without a reward or a cancelled match start, to show what is kept and what
 * isn't. Days pass by skipping the engine's clock.
 */
#include "content/shop/Prices.h"
#include "game/app/AppLayer.h"
#include "game/app/MatchStartFlow.h"
#include "game/shop/offers/DailyObolin.h"
#include "game/shop/offers/PreMatchWeaponOffer.h"
#include "tests/game/shop/ShopFixture.h"

namespace engine::test {

using enum WeaponKey;
using testing::IsEmpty;

class Offers : public ShopFixture {
protected:
    using ShopFixture::ShopFixture;

    // Looks among the active cards only, so the rewards window has to be open. A missing card ends
    // the test with an exception instead of a null button.
    static PushButton& AdButtonOf(WeaponKey weapon) {
        for (const auto& card : Scenes::FindAll<ButtonRewardSkin>()) {
            if (card->Data().weaponKey == weapon) return *card->_buttonAd;
        }
        throw std::runtime_error("no such card");
    }
    void OpenRewards() {
        Tap("Shop.Rewards");
        frames.Run(60);
    }
    // Installs the offer if no step before the match is set yet, then starts it and runs 30
    // frames. The returned task may still be waiting for the player, so the tests can act on the
    // offer first.
    Task<> StartMatch(GameModeType mode = GameModeType::Deathmatch, CancellationToken token = {}) {
        if (!Project::App::MatchStartFlow::BeforeMatchAsync()) Content::AddPreMatchOffer();
        const Task<> offers = Project::App::MatchStartFlow::BeforeMatchAsync()(mode, std::move(token));
        frames.Run(30);
        return offers;
    }
    // The weapons are read from the profile, not from the offer's window.
    static const std::vector<WeaponId>& Lent() { return Progress().preMatchWeaponOffer.grantedWeapons; }
};

TEST_F(Offers, ViewsEarnASkinUpToTheDaysLimit) {
    const WeaponId skin{M16, "Neon"};
    OpenRewards();
    // The skin must still be missing before each view and be there after the last one.
    for (int left = Prices::OfWeaponSkin(skin).rewardCount; left > 0; --left) {
        EXPECT_FALSE(Owns(skin));
        WatchAd(AdButtonOf(M16));
    }
    EXPECT_TRUE(Owns(skin) && Wears(skin));
    EXPECT_TRUE(Shows("Received"));

    // More presses than there are views left. The limit is shared by all skins: if M16 took 4 of
    // the 10, only 6 of these would count for AWP.
    for (int i = 0; i < RewardSkinData::MAX_AD_COUNT; ++i) WatchAd(AdButtonOf(AWP));
    EXPECT_EQ(RewardSkins::GetInfo(skin).count + RewardSkins::GetInfo({AWP, "Neon"}).count, 10);
    EXPECT_TRUE(Shows("More ads in") && Shows("0\\10<sprite name=AD2>"));
    EXPECT_TRUE(Shows(RewardSkins::Timer()->TimeString()));

    PassMidnight();
    EXPECT_TRUE(!Shows("More ads in") && Shows("10\\10<sprite name=AD2>"));

    // The profile is loaded anew, and the server knows only yesterday's.
    Progress().rewardSkin.collectedCount = 0;
    // The profile now says that no views are left, but for yesterday, so today's ten have to be
    // given.
    Progress().rewardSkin.dateLastUpdate -= std::chrono::days(1);
    EXPECT_EQ(RewardSkins::ViewsLeft(), 10);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Offers, WithTheClockSetBackTheCountdownEndsWhenViewsComeBack) {
    // The last update lies a day ahead, as after the clock was set back. If today is the 10th, it
    // says the 11th, and the views return when the 12th begins. The countdown must aim at that
    // moment and not at the next midnight.
    Progress().rewardSkin = {.collectedCount = 0, .dateLastUpdate = DateTimeUts::Today() + std::chrono::days(1)};
    Scenes::FindFirst<RewardSkins>()->UpdateData();
    const auto left = std::chrono::duration<double>(DateTimeUts::Today() + std::chrono::days(2) - DateTimeUts::Now());
    EXPECT_NEAR(RewardSkins::Timer()->TimeSecondDouble, left.count(), 1);
    frames.Skip(left.count());
    EXPECT_EQ(RewardSkins::ViewsLeft(), 10);
}

TEST_F(Offers, TheLastViewCountsThoughTheWindowClosesOrTheSkinFailsToLoad) {
    const WeaponId skin{SCAR, "Neon"};
    // One view short of the skin, so the next ad completes it.
    Progress().rewardSkin.rewardList[skin] = Prices::OfWeaponSkin(skin).rewardCount - 1;
    Assets::Trial("WeaponSkins/SCAR/Neon").fails = true;
    RewardSkins::TryShowRewardedToAddSkin(skin, {});
    frames.Run(60, 0.1);
    EXPECT_TRUE(log.Contains("Failed to load reward skin 'SCAR | Neon'"));
    Assets::Trial("WeaponSkins/SCAR/Neon").fails = false;
    OpenRewards();
    // The skin is owned although its asset couldn't be loaded, but the weapon goes on wearing the
    // standard one.
    EXPECT_TRUE(Owns(skin) && Wears({SCAR, "Standard"}));

    AdButtonOf(Knife).Click();
    // The scene is replaced while the ad is still running, and the view must count nevertheless.
    stage.Load([] {});
    frames.Run(60, 0.1);
    EXPECT_EQ(RewardSkins::GetInfo({Knife, "Neon"}).count, 1);
}

TEST_F(Offers, ACardLeadsToItsSkinInTheShop) {
    OpenRewards();
    Tap("Slingshot");
    EXPECT_TRUE(Shows("Stats") && Shows("Slingshot"));
    WatchAd(*Button("Shop.WatchAd"));
    // The shop's own button adds to the same count as the card in the rewards window.
    EXPECT_TRUE(Shows(RewardSkins::CountText(1, Prices::OfWeaponSkin({Slingshot, "Neon"}).rewardCount)));
}

TEST_F(Offers, TheDailyClaimHidesAtItsLimitAndComesBackTheNextDay) {
    Tap("Shop.Title");
    Tap("Shop.Currency");
    const auto daily = Scenes::FindFirst<DailyObolin>();
    // One press more than the limit, followed by a direct call that passes by the button. Neither
    // may pay beyond the limit.
    for (int i = 0; i < daily->_maxCollectCount + 1; ++i) WatchAd(*daily->_collectButton);
    daily->TryCollect();
    frames.Run(60, 0.1);
    EXPECT_EQ(Obolin(), daily->_amount * daily->_maxCollectCount);
    EXPECT_FALSE(Button("Shop.WatchAd"));

    PassMidnight();
    EXPECT_TRUE(Shows("0/3"));
    // Copied now, because the load below replaces the scene that holds the DailyObolin.
    const int32_t amount = daily->_amount, before = Obolin();
    daily->_collectButton->Click();
    stage.Load([] {});  // the party's leader starts a match
    frames.Run(60, 0.1);
    EXPECT_EQ(Obolin(), before + amount);
}

TEST_F(Offers, AdsThatEndEarlyOrFailGiveAndCostNothing) {
    // No reward stands for an ad that was left early; the second round adds ads that can't be
    // displayed at all.
    MaxSdk::Answers().rewards = 0;
    for (const bool fails : {false, true}) {
        MaxSdk::Answers().failsToDisplay = fails;
        RewardSkins::TryShowRewardedToAddSkin({M16, "Neon"}, [] { FAIL(); });
        frames.Run(100, 0.1);
        Scenes::FindFirst<DailyObolin>(true)->TryCollect();
        frames.Run(100, 0.1);
        const Task<> offers = StartMatch();
        WatchAd(*Button("Shop.WatchAd"));
        // An ad that gives nothing still ends the offer, so the match isn't held up.
        EXPECT_TRUE(offers.Succeeded());
    }
    // Despite its name, collectedCount holds the views that are left, so 10 means that none was
    // used.
    EXPECT_EQ(Progress().rewardSkin.collectedCount, 10);
    EXPECT_EQ(Progress().dailyResource.obolin.collectedCount + Obolin(), 0);
    EXPECT_THAT(Lent(), IsEmpty());
}

TEST_F(Offers, WeaponsAreLentUntilTheMatchEnds) {
    // This mode has no offer: the task is done without a tap.
    EXPECT_TRUE(StartMatch(GameModeType::Polygon).Succeeded());
    const Task<> offers = StartMatch();
    WatchAd(*Button("Shop.WatchAd"));
    WatchAd(*Button("Shop.WatchAd"));
    // Two ads lend two weapons and leave the offer open; it ends here only when the player skips
    // the rest.
    EXPECT_FALSE(offers.IsDone());
    Tap("Shop.Offer.Skip");
    EXPECT_TRUE(offers.Succeeded());
    EXPECT_FALSE(Button("Shop.Offer.Skip"));

    const std::vector<WeaponId> lent = Lent();
    ASSERT_EQ(lent.size(), 2);
    // Lent weapons count as owned until the match is over.
    EXPECT_TRUE(Owns(lent[0]) && Owns(lent[1]));
    Project::App::AppLayer::MatchEnded().Raise();
    EXPECT_FALSE(Owns(lent[0]) || Owns(lent[1]));
    EXPECT_THAT(Lent(), IsEmpty());
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Offers, ACancelledOfferGoesAndTheNextOneWorks) {
    const CancellationSource flow;
    const Task<> cancelled = StartMatch(GameModeType::Deathmatch, flow.Token());
    flow.Cancel();
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_FALSE(Button("Shop.Offer.Skip"));
    const Task<> offers = StartMatch();
    // After the fourth weapon the offer ends by itself, without a tap on "Shop.Offer.Skip".
    for (int i = 0; i < 4; ++i) WatchAd(*Button("Shop.WatchAd"));
    EXPECT_TRUE(offers.Succeeded());
    EXPECT_EQ(Lent().size(), 4);
}

// The same lobby, but its ad network has nothing to show from the beginning.
class WithoutAds : public Offers {
protected:
    WithoutAds() : Offers(false) {}
};

TEST_F(WithoutAds, NothingLeadsToOneAndNothingHoldsUpTheMatch) {
    EXPECT_TRUE(StartMatch().Succeeded());
    EXPECT_FALSE(Button("Shop.Rewards"));
    Tap("Shop.Title");
    Tap("Neon");
    EXPECT_FALSE(Button("Shop.WatchAd")->IsInteractable());
    EXPECT_TRUE(Shows("No ad is available right now"));
    Tap("Shop.Currency");
    EXPECT_FALSE(Button("Shop.WatchAd"));

    MaxSdk::Answers().hasAds = true;
    // The button has to come back on its own once the network has ads again; nothing is tapped or
    // reopened here.
    EXPECT_TRUE(frames.RunUntil([] { return bool(Button("Shop.WatchAd")); }, 600, 0.5));
}

}  // namespace engine::test
