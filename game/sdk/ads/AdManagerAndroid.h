// Ads on Android come from the mediation service.
#pragma once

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
};

}  // namespace Tessaro
