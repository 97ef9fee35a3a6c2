/*
 * Asks the bridge to show and skip ads, with the ad SDK's answers set by the test. Commands go
 * through AskBridge, which is given the frames of AdsTest, and LoadProfile supplies the player
 * that showing or skipping ads needs.
 */
#include "game/ads/AdManager.h"
#include "game/profile/DataBase.h"
#include "game/testing/bridge/BridgeHost.h"
#include "tests/game/support/AdsTest.h"
#include "tests/game/support/AskBridge.h"
#include "tests/support/OwnNetwork.h"

namespace {

using engine::Json;

class BridgeAdsTest : public AdsTest {
protected:
    BridgeAdsTest() {
        engine::test::EnterOwnNetwork();
        BridgeHost::Run("test", true);
    }

    Json Ask(const std::string& command, const Json& args = Json::object()) { return AskBridge(frames, command, args); }
    // An empty PlayerData is enough to count as loaded progress.
    static void LoadProfile() { DataBase::SetPlayerData(std::make_unique<PlayerData>()); }
};

TEST_F(BridgeAdsTest, ShowsAdsToTheEnd) {
    EXPECT_EQ(Ask("ads.show", {{"type", "reward"}})["error"], "прогресс игрока ещё не загружен");
    LoadProfile();
    EXPECT_EQ(Ask("ads.show", {{"type", "banner"}})["error"], "type: допустимо interstitial, reward");

    const Json watched = Ask("ads.show", {{"type", " Reward"}});
    EXPECT_EQ(watched["placement"], "agent_bridge");
    EXPECT_TRUE(watched["finished"] == true && watched["rewarded"] == true) << watched;
    frames.Run(50);
    // The ad now closes without a reward, so finished and rewarded must differ.
    engine::MaxSdk::Answers().rewards = 0;
    const Json closed = Ask("ads.show", {{"type", "reward"}});
    EXPECT_TRUE(closed["finished"] == true && closed["rewarded"] == false) << closed;
    const Json refused = Ask("ads.show", {{"type", "interstitial"}});
    // finished is true for a refused ad too, so canShow is what tells that nothing was shown.
    EXPECT_TRUE(refused["canShow"] == false && refused["finished"] == true) << refused;

    frames.Run(50);
    // The ad outlasts the command. A timeout of 0 is raised to about one second, after which the
    // answer comes with finished still false.
    engine::MaxSdk::Answers().showSeconds = 10;
    const Json endless = Ask("ads.show", {{"type", "reward"}, {"timeout", 0}});
    EXPECT_EQ(endless["finished"], false);
    EXPECT_NEAR(endless["seconds"].get<double>(), 1, 0.3);
}

TEST_F(BridgeAdsTest, SkipsAdsAsSoonAsThereIsAPlayer) {
    EXPECT_EQ(Ask("ads.set", {{"skipReward", 1}})["pending"], true);
    // Without arguments ads.set changes nothing and reports the wish still waiting for a player.
    EXPECT_EQ(Ask("ads.set")["pending"], true);
    EXPECT_FALSE(AdManager::IsRewardAdsSkipped());
    LoadProfile();
    // Nobody repeats ads.set: the waiting wish is applied once the profile is there.
    EXPECT_EQ(Ask("state")["player"]["rewardAdsSkipped"], true);
    EXPECT_EQ(Ask("ads.set", {{"skipReward", 0}})["rewardAdsSkipped"], false);
}

}  // namespace
