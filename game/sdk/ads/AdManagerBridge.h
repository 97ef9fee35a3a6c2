// Ads on web portals, which pause the game themselves. None is connected yet, so that an ad is over at once.
#pragma once

#include "game/sdk/ads/AdManagerBase.h"

namespace Tessaro {

class AdManagerBridge final : public AdManagerBase {
public:
    using AdManagerBase::AdManagerBase;

    void Init() override {}
    void ShowAd(Callback onStart, Callback onFinished, bool isAutoPause) override;
    void ShowRewardAd(Callback onReward, Callback onStart, Callback onFinished, bool isAutoPause) override;
    bool IsRewardAvailable() const override;
    bool IsInterstitialAvailable() const override;

    // What the portal tells.
    void OnAudioStateChanged(bool isEnabled);
    void OnPauseStateChanged(bool isPaused);
};

}  // namespace Tessaro
