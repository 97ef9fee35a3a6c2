// A placeholder for Google's own ads alongside the mediation. Disabled: nothing is shown, no consent is requested, and
// no event fires.
#pragma once

#include "game/base/inhouse/LastingService.h"

/// Asks for ad consent where the law requires it.
class AdMobConsent : public engine::Component {
public:
    /// The error is empty when all went well.
    void GatherConsent(const std::function<void(const std::string& error)>& onComplete);
    /// The same, a frame later.
    engine::Routine Run(std::function<void(const std::string& error)> onComplete);
};

class AdMobService : public LastingService<AdMobService> {
public:
    struct AdUnitSet {
        std::string interstitial;
        std::string rewarded;
        std::string banner;
        std::string mrec;
    };
    struct PaidInfo {
        std::string format;
        std::string adUnitId;
        std::string network;
        std::string currency;
        double revenue = 0;
    };

    // Set by the scene
    AdUnitSet androidIds;
    AdUnitSet iosIds;

    /// Ads need a screen.
    bool IsReady() const;
    bool CanShowInterstitial() const { return true; }
    bool CanShowRewarded() const { return true; }
    const AdUnitSet& IDs() const { return androidIds; }

    void LoadInterstitial() {}
    void LoadRewarded() {}
    void ShowInterstitial() {}
    void ShowRewarded() {}
    void HideBanner() {}
    void DestroyBanner() {}
    void HideMREC() {}
    void DestroyMREC() {}

    /// Tries again after 2, 4, ... and at most 64 seconds.
    void Schedule(std::function<void()> action, int retry);
    /// Holds a reward back until there is a screen again.
    engine::Routine FireRewardWhenReady();

    engine::Event<> OnInterstitialShow;
    engine::Event<> OnInterstitialClosed;
    engine::Event<> OnRewardedShow;
    engine::Event<> OnRewardedClick;
    engine::Event<> OnRewardedClosed;
    engine::Event<> OnUserEarnedReward;
    engine::Event<const PaidInfo&> OnAdPaid;

    void OnStart() override;
};
