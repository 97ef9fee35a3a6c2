// Paying, claiming and being interrupted, and games whose settings or boards are odd.
#include "engine/sdk/MaxSdk.h"
#include "game/profile/saving/PlayerSaveService.h"
#include "game/sdk/ads/MaxSDKService.h"
#include "game/shop/minigames/CoinDrop.h"
#include "game/shop/minigames/HitReward.h"
#include "game/shop/minigames/LuckyWheel.h"
#include "game/shop/minigames/SlotMachine.h"
#include "game/ui/UiController.h"
#include "tests/game/shop/minigames/MiniGameTest.h"

namespace engine::test {
namespace {

using testing::ElementsAre;

// Wraps the pointer in a type of its own, so that googletest finds the PrintTo below and names the
// window instead of printing an address.
struct Machine {
    const Template* window;
};
void PrintTo(const Machine& machine, std::ostream* out) { *out << machine.window->name; }

/// Wins 7 coins in every play.
class EveryMiniGame : public MiniGameTest, public testing::WithParamInterface<Machine> {
protected:
    EveryMiniGame() {
        // The price is kept because some tests need it after the window has gone with its scene.
        Enter();
        price = Price();
    }
    void Enter() {
        // Fills the game so that chance no longer matters: the slot machine gets a win chance
        // above 100%, and the other games get 7 as their only prize. Also called again by tests
        // that have left the lobby.
        Open(*GetParam().window);
        if (const auto slots = game.As<SlotMachineSpace::GameController>()) {
            slots->Init({7, 7});
            slots->SetChanceRatio(150);
        } else {
            game.As<MiniGames::LineUpController>()->Init({7}, false, false);
        }
    }
    void TearDown() override { EXPECT_THAT(log.Errors(), testing::IsEmpty()); }

    void LoadAd() {
        // Set at each call, because a test may have replaced all the answers since the last one.
        MaxSdk::Answers().hasAds = true;
        if (!MaxSDKService::Instance()) SceneObject::Create("Max").Add<MaxSDKService>();
        // A failed assertion here or in Win leaves only the helper; the test itself goes on.
        ASSERT_TRUE(frames.RunUntil([] { return TessaroAds().IsRewardLoaded(); }, 90, 0.1));
        frames.Run(1);
    }
    static Tessaro::IAdManager& TessaroAds() { return Tessaro::TessaroInit::Instance()->AdManager(); }

    // Stops with the reward shown but not yet claimed.
    void Win() {
        TapStart();
        ASSERT_TRUE(RunToResult());
        frames.Run(20);
    }
    void Tap(const std::string& panel, const std::string& button) {
        Finger(frames).Tap(Part(panel + "/Card/Buttons/MiniGames." + button));
    }

    int32_t price = 0;
};

TEST_P(EveryMiniGame, TakesAndPaysOnceHoweverOftenItIsPressed) {
    TapStart();
    // The second tap, the backdrop and the exit button must all do nothing during a play: the
    // window stays open and the price is taken once.
    TapStart();
    Finger(frames).Tap(Vector2(4, 4));  // the backdrop
    Finger(frames).Tap(window->_exitButton->Object());
    ASSERT_TRUE(UiController::Instance()->HasOpenWindows());
    EXPECT_EQ(Coins(), 1000 - price);

    ASSERT_TRUE(RunToResult());
    frames.Run(20);
    EXPECT_FALSE(Part("Reward/Card/Buttons/MiniGames.ClaimTwice").IsActive()) << "there is no ad";
    Tap("Reward", "Claim");
    // A second claim after the button's must add nothing: 1000 - price + 7 stays as it is.
    game->ClaimReward();
    EXPECT_EQ(Coins(), 1007 - price);
    Finger(frames).Tap(window->_exitButton->Object());
    EXPECT_FALSE(UiController::Instance()->HasOpenWindows());
}

TEST_P(EveryMiniGame, SettlesAPlayThatIsCutShort) {
    TapStart();
    frames.Run(2);
    // Closing the window in mid-play pays the prize at once, without the popup.
    window->Hide();
    EXPECT_EQ(Coins(), 1007 - price);
    SetCoins(1000);

    window->Open();
    // Long enough for the old play to end if it were still running; it must neither go on nor show
    // its reward again.
    frames.Run(400);
    ASSERT_FALSE(IsRewardShown() || IsPlaying());
    Win();
    // The prize is shown but unclaimed here, and loading another scene must pay it too.
    stage.Load([] {});  // as when the party's leader starts a match
    EXPECT_EQ(Coins(), 1007 - price);
}

/// Whoever kills the app in mid-play has paid, and has won what they would have won.
TEST_P(EveryMiniGame, PriceAndPrizeAreSavedBeforeThePlayerSeesThem) {
    // Stands in for the real storage and remembers only the coins of the latest save.
    struct Storage : ISaveStorage {
        Task<SaveStorageLoadResult> LoadAsync(CancellationToken) override { co_return SaveStorageLoadResult(); }
        Task<SaveDeliveryResult> FlushAsync(CancellationToken) override { co_return SaveDeliveryResult(); }
        void Open() override {}
        SaveSubmitOutcome Save(std::string json) override {
            coins = ParseJson(json)["data"]["Resource"]["Resources"]["Obolin"];
            return SaveSubmitOutcome::Accepted;
        }
        int32_t coins = 0;
    };
    const auto storage = std::make_shared<Storage>();
    // Installed before the start, so that the save made by the start itself is caught.
    PlayerSaveService::Install(std::make_shared<PlayerSaveService>(storage));
    TapStart();
    EXPECT_TRUE(IsPlaying() && !IsRewardShown());
    // The purse in memory and the saved one differ on purpose during a play: the player sees only
    // the price gone, while the save already holds the prize.
    EXPECT_EQ(Coins(), 1000 - price);
    EXPECT_EQ(storage->coins, 1007 - price);

    ASSERT_TRUE(RunToResult());
    game->ClaimReward();
    EXPECT_EQ(Coins(), 1007 - price);
    // Claiming brings the purse up to the saved sum and must not add the prize to the save again.
    EXPECT_EQ(storage->coins, 1007 - price);
}

/// As when the player goes on here after another device has signed in.
TEST_P(EveryMiniGame, AProfileThatIsLoadedAnewHasThePrizeAlready) {
    Win();
    // The new profile gets the balance that a save made in mid-play would hold. The popup still
    // belongs to the old profile, so claiming it must not pay a second time.
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    SetCoins(1007 - price);
    game->ClaimReward();
    EXPECT_EQ(Coins(), 1007 - price);
}

TEST_P(EveryMiniGame, DoublesOnlyForAnAdWatchedToItsEnd) {
    Win();
    // First an ad that ends without a reward, then one that cannot be shown. Both must leave the
    // popup open, so that the prize can still be claimed or doubled.
    for (const bool fails : {false, true}) {
        MaxSdk::Answers().rewards = 0;
        MaxSdk::Answers().failsToDisplay = fails;
        LoadAd();
        Tap("Reward", "ClaimTwice");
        frames.Run(100);
        ASSERT_TRUE(IsRewardShown());
    }
    // Replaces all the answers, which also clears the failure set above; hence LoadAd comes after
    // it. Two rewards from one ad still double the prize only once: 1000 - price + 14.
    MaxSdk::Answers() = {.rewards = 2};
    LoadAd();
    Tap("Reward", "ClaimTwice");
    frames.Run(100);
    EXPECT_EQ(Coins(), 1014 - price);

    // Claimed while the ad runs, so that the ad's reward arrives during the next play's popup.
    SetCoins(1000);
    Win();
    MaxSdk::Answers().showSeconds = 20;
    LoadAd();
    Tap("Reward", "ClaimTwice");
    // Claims the single prize while the ad is still running.
    game->ClaimReward();
    Win();
    frames.Run(200, 0.1);
    // Two prices are paid and 7 is claimed once; the late reward may add just one more 7, and must
    // not double the second prize as well.
    EXPECT_EQ(Coins(), 1014 - 2 * price);
}

TEST_P(EveryMiniGame, StartsForAnAdWhenThePlayerCannotPay) {
    SetCoins(price - 1);
    TapStart();
    frames.Run(1);
    // No ad has loaded yet, so the panel can offer only the way back.
    EXPECT_FALSE(Part("Launch From Ad/Card/Buttons/MiniGames.PlayForAd").IsActive());
    Tap("Launch From Ad", "Back");
    EXPECT_FALSE(IsPlaying() || Part("Launch From Ad").IsActive());

    for (const bool leaves : {false, true}) {
        SetCoins(price - 1);
        TapStart();
        // In the first pass the ad arrives when the panel is already open, so its button has to
        // appear there.
        LoadAd();
        Tap("Launch From Ad", "PlayForAd");
        // In the second pass the window is closed during the ad. The start that was earned must
        // wait until the window is opened again and Start is tapped.
        if (leaves) window->Hide();
        frames.Run(100);
        if (leaves) {
            window->Open();
            TapStart();
        }
        ASSERT_TRUE(IsPlaying()) << leaves;
        ASSERT_TRUE(RunToResult());
        game->ClaimReward();
        // Nothing was charged: price - 1 and the prize of 7 make price + 6.
        EXPECT_EQ(Coins(), price + 6);
    }
}

/// As when the group's leader starts a match meanwhile.
TEST_P(EveryMiniGame, AnAdIsWorthItsRewardThoughTheLobbyIsLeft) {
    Win();
    LoadAd();
    Tap("Reward", "ClaimTwice");
    stage.Load([] {});
    frames.Run(100);
    // The doubled prize arrives although the window that asked for it no longer exists.
    EXPECT_EQ(Coins(), 1014 - price);

    Enter();
    SetCoins(price - 1);
    TapStart();
    LoadAd();
    Tap("Launch From Ad", "PlayForAd");
    stage.Load([] {});
    frames.Run(100);
    // A new window, yet the start earned by the ad is still owed: the play begins with too few
    // coins, and none are taken.
    Enter();
    TapStart();
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(Coins(), price - 1);
}

INSTANTIATE_TEST_SUITE_P(, EveryMiniGame,
                         testing::Values(Machine{&Content::SlotMachineWindow}, Machine{&Content::LuckyWheelWindow},
                                         Machine{&Content::HitRewardWindow}, Machine{&Content::CoinDropWindow}));

TEST_F(MiniGameTest, RewardsAreLinedUpInTurnOrShuffled) {
    auto& board = Open<DropGame::GameController>(Content::CoinDropWindow);
    const auto lineUp = [&](bool randomOrder) {
        board.Init({1, 2, 3}, randomOrder, false);
        std::string row;
        for (const auto& slot : board._rewardElements) row += slot->_text->Text();
        return row;
    };
    // Three rewards for seven slots: the list starts again when it runs out.
    EXPECT_EQ(lineUp(false), "1231231");
    std::set<std::string> passes;
    // Looks at the second pass, slots four to six, which must hold each reward once in an order of
    // its own. Sixty line-ups miss one of the six orders about once in ten thousand times, and the
    // seed is fixed.
    for (int i = 0; i < 60; ++i) passes.insert(lineUp(true).substr(3, 3));
    EXPECT_THAT(passes, ElementsAre("123", "132", "213", "231", "312", "321"));
}

TEST_F(MiniGameTest, ASlotMachineOfOneSymbolAndNoWeightsEndsItsSpins) {
    auto& slots = Open<SlotMachineSpace::GameController>(Content::SlotMachineWindow);
    slots.Init(RewardSet{{{MiniGames::RewardEnum::Gem2, SpriteOf(ResourceType::Gem), {3}}}}, true);
    slots.SetItemChanceRate({});
    EXPECT_FALSE(slots._frontTable->IsActive());
    // With one symbol the columns cannot help but match, so a losing spin has no losing picture to
    // stop at. It must still end, and without a reward.
    for (const int chance : {-5, 100}) {
        slots.SetChanceRatio(chance);
        Finger(frames).Tap(slots._pullHandle->Object());
        ASSERT_TRUE(IsPlaying() && RunToResult());
        EXPECT_EQ(IsRewardShown(), chance > 0);
    }
    slots.ClaimReward();
    EXPECT_EQ(Purse().GetAmmount(ResourceType::Gem), 3);
}

TEST_F(MiniGameTest, AReleaseBesideTheKeyStartsNothing) {
    auto& slots = Open<SlotMachineSpace::GameController>(Content::SlotMachineWindow);
    const Picture& key = *slots._pullButton->Object().Get<Picture>();
    const SpriteRef rest = key.sprite;
    Finger finger(frames);
    finger.Press(key.Object());
    EXPECT_NE(key.sprite, rest);
    // The finger leaves the key before it lifts, so the key must spring back without counting as
    // pressed.
    finger.MoveBy({0, 200});
    finger.Lift();
    EXPECT_EQ(key.sprite, rest);
    EXPECT_FALSE(IsPlaying());
}

TEST_F(MiniGameTest, AKnifeThatMissesAndACoinThatSticksStillWin) {
    Open(Content::HitRewardWindow);
    // Switches off the trigger bodies, so that the knife finds nothing to hit.
    for (const auto& body : game->Object().GetAllInChildren<Body2D>()) body->SetEnabled(!body->isTrigger);
    TapStart();
    EXPECT_TRUE(RunToResult() && IsRewardShown());

    auto& board = Open<DropGame::GameController>(Content::CoinDropWindow);
    board._coinObject->Object().SetLocalPosition({200, 780, 0});
    board.TryDropCoin();
    // Done after the drop, so that physics no longer moves the coin and it hangs where it was put.
    board._coinObject->_rigidbody2D->SetKinematic(true);
    EXPECT_TRUE(RunToResult() && IsRewardShown());
    EXPECT_EQ(board._coinObject->RewardIndex(), 5);
}

/// So that nobody gains by killing the app once the throw has gone wrong.
TEST_F(MiniGameTest, TheSmallestPrizeStandsInUntilSkillHasDecided) {
    // The real prizes are used here, not the 7 of EveryMiniGame. The stored prize must be there as
    // soon as Start is tapped, and no larger than the limit beside each window.
    for (const auto& [made, most] : {std::pair{&Content::HitRewardWindow, 40}, {&Content::CoinDropWindow, 10}}) {
        Open(*made);
        TapStart();
        const auto& prize = DataBase::PlayerData().progress.unseenPrize;
        ASSERT_TRUE(prize);
        EXPECT_EQ(prize->type, ResourceType::Obolin);
        EXPECT_LE(prize->amount, most);
    }
}

TEST_F(MiniGameTest, AGameWithTwoSettingsTakesNoCoins) {
    // Registered before the window opens, so that the game finds two settings when it looks for
    // its own.
    Assets::Register<LuckyWheelSettings>("MiniGamesSettings/Second", {},
                                         [] { return std::make_shared<LuckyWheelSettings>(); });
    auto& wheel = Open<FortuneWheel::GameController>(Content::LuckyWheelWindow);
    EXPECT_TRUE(log.Contains("Должен быть только один файл LuckyWheelSettings!"));
    // Gives the start a price although the set-up failed, so that a tap has something to take; the
    // balance must stay at 1000.
    wheel.SetPaidStart(50);
    TapStart();
    EXPECT_TRUE(log.Contains("It is impossible to start the wheel until it is initialized"));
    EXPECT_EQ(Coins(), 1000);
}

}  // namespace
}  // namespace engine::test
