// Ads on Android come from the mediation service.
#pragma once

#include "engine/core/Event.h"
#include "game/sdk/ads/AdManagerBase.h"

namespace Tessaro {

class AdManagerAndroid final : public AdManagerBase {
public:
    using AdManagerBase::AdManagerBase;

    void ShowAd(Callback onStart, Callback onFinished, bool isAutoPause) override;
    void ShowRewardAd(Callback onReward, Callback onStart, Callback onFinished, bool isAutoPause) override;
    /// Always true: availability is only known once an ad is requested.
    bool IsRewardAvailable() const override;
    bool IsRewardLoaded() const override;
    bool IsInterstitialAvailable() const override;
    std::optional<bool> InterstitialDisplayed() const override;

    /// To the events of Google's own ads, which are passed on to the callbacks below.
    void Subscribe() override;
    void Unsubscribe() override { _subscriptions.clear(); }

    // Any may be empty.
    Callback _interShowCallback;
    Callback _interCloseCallback;
    Callback _rewardShowCallback;
    Callback _rewardCloseCallback;
    Callback _rewardGetRewardCallback;

private:
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Tessaro
