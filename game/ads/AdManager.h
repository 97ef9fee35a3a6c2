// The game's only entry point for ads. One ad runs at a time; meanwhile audio is muted and the player cannot move.
#pragma once

#include <functional>
#include <string>

class AdManager {
public:
    using Callback = std::function<void()>;

    /// Shows an interstitial. `onFinished` fires once, immediately if there is no ad. `placement` identifies the call
    /// site for analytics.
    static void ShowAd(const std::string& placement, Callback onFinished);
    /// Shows a rewarded ad. `onReward` fires at most once, `onFinished` always.
    static void ShowRewardAd(const std::string& placement, Callback onReward, Callback onFinished);

    static bool CanShowInterstitial();
    /// Whether asking for a rewarded ad now could lead to the reward.
    static bool CanShowRewardAd();
    static bool IsShowed();
    /// In one group of the experiment players see no interstitials before their first match.
    static bool ShouldSkipInterstitialForNewcomer();

    /// For testers: grants the reward immediately, without an ad. Persists across launches.
    static bool IsRewardAdsSkipped();
    static void SetRewardAdsSkipped(bool skipped);
};
