// The platform-specific ad interface. The game itself asks for ads through the facade ::AdManager, which shows one at a
// time.
#pragma once

#include <functional>
#include <optional>

namespace Tessaro {

class IAdManager {
public:
    using Callback = std::function<void()>;

    virtual ~IAdManager() = default;

    virtual void Init() = 0;
    /// `onFinished` fires once, also when there is no ad to show. Any callback may be empty.
    virtual void ShowAd(Callback onStart, Callback onFinished, bool isAutoPause) = 0;
    virtual void ShowRewardAd(Callback onReward, Callback onStart, Callback onFinished, bool isAutoPause) = 0;

    /// To the events of the platform's ads.
    virtual void Subscribe() {}
    virtual void Unsubscribe() {}

    virtual bool IsRewardAvailable() const = 0;
    /// A platform may offer rewards while it has no ad; this says whether it has one.
    virtual bool IsRewardLoaded() const { return IsRewardAvailable(); }
    virtual bool IsInterstitialAvailable() const = 0;
    /// Whether the last interstitial was displayed; nullopt if unknown.
    virtual std::optional<bool> InterstitialDisplayed() const { return std::nullopt; }

    // Only web portals have banners beside the game.
    virtual void ShowAdvancedBanners(bool /*forceShow*/) {}
    virtual void HideAdvancedBanners() {}
};

}  // namespace Tessaro
