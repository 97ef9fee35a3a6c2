// The game's one door to advertising. Only one ad runs at a time; meanwhile the game is silent and the player stands
// still.
#pragma once

#include <functional>
#include <string>

class AdManager {
public:
    using Callback = std::function<void()>;

    /// An ad between other things. `onFinished` comes once, at once when there is none. The placement is the place in
    /// the game that asks, for the analytics.
    static void ShowAd(const std::string& placement, Callback onFinished);
    /// An ad that the player watches for something. `onReward` comes at most once, `onFinished` always.
    static void ShowRewardAd(const std::string& placement, Callback onReward, Callback onFinished);

    static bool CanShowInterstitial();
    /// Whether asking for a rewarded ad now could lead to the reward.
    static bool CanShowRewardAd();
    static bool IsShowed();
    /// In one group of the experiment players see no interstitials before their first match.
    static bool ShouldSkipInterstitialForNewcomer();

    /// For testers: the reward comes at once, without an ad. Stays for later launches.
    static bool IsRewardAdsSkipped();
    static void SetRewardAdsSkipped(bool skipped);
};
