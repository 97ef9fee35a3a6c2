// Shows the ads of the mediation network AppLovin MAX: keeps one of each format loaded, enforces a cooldown after each,
// and makes sure that every ad finishes.
#pragma once

#include "engine/sdk/MaxSdk.h"
#include "game/base/inhouse/LastingService.h"

class MaxSDKService : public LastingService<MaxSDKService> {
public:
    using Callback = std::function<void()>;

    // Set by the scene
    std::string REWARDED = "a83f05be71d4e0c2";  ///< the ids of the ad units
    std::string INTER = "5e19b7c0d26fa843";
    float _interstetialDelay = 60;  ///< seconds of game time from any ad to the next interstitial

    /// `onClose` fires once: when the ad is over, or at once when there is none.
    void ShowInterstitial(Callback onClose);
    /// `onReward` fires at most once, usually before the end.
    void ShowRewarded(Callback onReward, Callback onClose);
    bool CanShowInterstitial() const;
    bool CanShowRewarded() const;
    /// Whether the last interstitial was displayed.
    bool InterstitialDisplayed() const { return _interstitialDisplayed; }
    /// Hides the system bars again in the next frame, if the app is focused then.
    void RestoreImmersiveModeAfterAd() { RestoreImmersiveMode().Forget(); }

    void OnStart() override;
    void OnFocus(bool focused) override;

private:
    struct Format {
        const char* name;
        engine::MaxAds& ads;
        const std::string& unit;
        Callback onClose;  ///< of the ad on the screen
    };

    void StartFormats();
    void Follow(Format& format);
    void Load(const Format& format) { format.ads.Load(format.unit); }
    engine::Task<> LoadAgain(const Format* format, double seconds);
    void Show(Format& format, Callback onClose);
    void End(Format& format);
    void Close(Format& format);
    engine::Task<> ReleaseAdIfCloseNeverCame(int showNumber);
    engine::Task<> RestoreImmersiveMode();
    double SecondsSinceAd() const { return engine::Time::Now() - _lastTimeInterstitialWasShown; }

    Format _interstitial{"inter", engine::MaxSdk::Interstitial(), INTER, {}};
    Format _rewarded{"reward", engine::MaxSdk::Rewarded(), REWARDED, {}};
    Callback _onReward;
    bool _interstitialDisplayed = false;
    double _lastTimeInterstitialWasShown = 0;
    int _adShowNumber = 0;
    int _retryAttempt = 0;  ///< failed loads in a row
};

/// Only starts the SDK, for a scene without a MaxSDKService. Together they would initialise it twice.
class MaxSdkInit : public engine::Component {
public:
    void OnStart() override { engine::MaxSdk::Initialize(); }
};
