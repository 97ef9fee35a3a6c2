/*
 * Runs interstitial and rewarded ads through the same cycle of load, show, close and load again.
 * OnStart initialises the SDK, whose Initialized event leads to StartFormats, and Follow then ties
 * each format to its events and requests the first ad. Show stores the caller's callback in the
 * format, and Close hands it back once, whether the ad was hidden, failed to display or never
 * reported its end. The cooldown time and the retry counter are shared by both formats.
 */
#include "game/sdk/ads/MaxSDKService.h"

#include "engine/core/TypeName.h"
#include "engine/device/Android.h"
#include "engine/frame/AppEvents.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Names.h"
#include "game/analytics/AdAnalytics.h"
#include "game/analytics/outside/FirebaseEvents.h"
#include "game/sdk/ads/AdLog.h"

using engine::Android;
using engine::MaxAdInfo;
using engine::MaxError;
using engine::MaxSdk;
using Project::Scripts::Analytics::Facades::AdAnalytics;

namespace {

/// How long the network may take to report the end of an ad once the player is back.
constexpr double CloseCallbackGraceSeconds = 5;

/// These devices get test ads, which are not billed.
const std::vector<std::string> TestDevices{
    "0f3c9a12-7e54-4b8d-a2c6-51e09d3b7f48",
    "9b20e6d4-3c17-4f5a-8e93-c4a7105b62de",
    "7e8a1f05-b2d9-4c63-95fe-08c3d6a2e17b",
};

std::string Describe(const MaxAdInfo& ad) { return fmt::format("[{}, креатив {}]", ad.networkName, ad.creativeId); }

// Each payment is reported twice, to Firebase and to the game's own analytics; only the latter
// receives the precision of the figure.
void ReportRevenue(const std::string& unit, const MaxAdInfo& ad) {
    FirebaseEvents::LogAdImpression(ad.networkName, unit, ad.adFormat, ad.revenue);
    AdAnalytics::AdRevenue(ad.networkName, unit, ad.adFormat, ad.revenuePrecision, ad.revenue);
}

/// An ad brings the system's bars back.
void ApplyImmersiveMode() {
    constexpr int transientBarsBySwipe = 2;
    constexpr int fullScreenFlags = 0x1706;
    engine::AndroidSystemBars& bars = Android::SystemBars();
    // Android 11, API level 30, brought a separate controller for the system bars. Older versions
    // use the view's visibility flags, where the OR keeps flags that are already set.
    if (Android::ApiLevel() >= 30) {
        bars.behavior = transientBarsBySwipe;
        bars.areHidden = true;
    } else {
        bars.visibilityFlags |= fullScreenFlags;
    }
}

void WarnOfImmersiveMode(const std::exception& error) {
    engine::Log::Warning("[MaxSDKService] ApplyImmersiveMode: {}", engine::Describe(error));
}

}  // namespace

void MaxSDKService::OnStart() {
    // Subscribed before Initialize, so that the event cannot be missed.
    MaxSdk::Initialized().Subscribe(*this, [this] { StartFormats(); });
    MaxSdk::SetTestDeviceAdvertisingIds(TestDevices);
    MaxSdk::Initialize();
    // The cooldown also runs from the start of the service: with a delay of 60, the first
    // interstitial has to wait for more than 60 seconds.
    _lastTimeInterstitialWasShown = engine::Time::Now();
}

void MaxSDKService::StartFormats() {
    _interstitial.ads.Loaded.Subscribe(*this,
                                       [](auto&, const MaxAdInfo& ad) { AdLog("inter: загружена {}", Describe(ad)); });
    _interstitial.ads.Displayed.Subscribe(*this, [this](auto&, const MaxAdInfo& ad) {
        _interstitialDisplayed = true;
        AdLog("inter: на экране {}", Describe(ad));
    });
    _rewarded.ads.RewardReceived.Subscribe(*this, [this](auto&&...) {
        // The callback is taken out before it is called, so a repeated reward event finds nothing
        // to pay.
        if (auto onReward = std::exchange(_onReward, nullptr)) onReward();
    });
    Follow(_interstitial);
    Follow(_rewarded);
    engine::Log::Info("Applovin initialized");
}

// The handlers keep a reference to the format, so it must be one of the members and not a
// temporary.
void MaxSDKService::Follow(Format& format) {
    format.ads.Loaded.Subscribe(*this, [this](auto&&...) { _retryAttempt = 0; });
    format.ads.LoadFailed.Subscribe(*this, [this, &format](auto&, const MaxError& error) {
        // The counter rises before the shift: the first failure waits 1 << 1 = 2 seconds, the
        // second 4, and from the sixth on it stays at 1 << 6 = 64. A successful load of either
        // format sets it back to 0.
        const int delay = 1 << std::min(6, ++_retryAttempt);
        if (&format == &_interstitial) {
            AdLog("inter: не загрузилась {} {}, повтор через {} с", error.code, error.message, delay);
        }
        LoadAgain(&format, delay).Forget();
    });
    // The player has seen no ad, so this calls Close and not End, and the cooldown does not start
    // anew.
    format.ads.DisplayFailed.Subscribe(*this, [this, &format](auto&, const MaxError& error, const MaxAdInfo& ad) {
        AdLog("{}: показ не удался {} {} {}", format.name, error.code, error.message, Describe(ad));
        Load(format);
        Close(format);
        RestoreImmersiveModeAfterAd();
    });
    format.ads.Hidden.Subscribe(*this, [this, &format](auto&, const MaxAdInfo& ad) {
        AdLog("{}: закрыта {}", format.name, Describe(ad));
        End(format);
        RestoreImmersiveModeAfterAd();
    });
    format.ads.RevenuePaid.Subscribe(*this, ReportRevenue);
    Load(format);
}

engine::Task<> MaxSDKService::LoadAgain(const Format* format, double seconds) {
    co_await engine::Delay(seconds, LifetimeToken());
    Load(*format);
}

bool MaxSDKService::CanShowInterstitial() const {
    // The time counts from the end of the last ad of either format, as End sets it for both. At
    // exactly the delay the answer is still no.
    return SecondsSinceAd() > _interstetialDelay && _interstitial.ads.IsReady(INTER);
}

bool MaxSDKService::CanShowRewarded() const { return _rewarded.ads.IsReady(REWARDED); }

void MaxSDKService::ShowInterstitial(Callback onClose) {
    // Reset before the check, so that InterstitialDisplayed also answers false when no ad could be
    // shown.
    _interstitialDisplayed = false;
    if (CanShowInterstitial()) {
        AdLog("inter: показ");
        Show(_interstitial, std::move(onClose));
        return;
    }
    AdLog("inter: показа нет, с прошлой {:.0f} с, загружена {}", SecondsSinceAd(),
          engine::FlagText(_interstitial.ads.IsReady(INTER)));
    if (onClose) onClose();
}

void MaxSDKService::ShowRewarded(Callback onReward, Callback onClose) {
    if (CanShowRewarded()) {
        AdLog("reward: показ");
        // Stored only once an ad is ready, and before Show, so that the reward event finds it.
        _onReward = std::move(onReward);
        Show(_rewarded, std::move(onClose));
        return;
    }
    // Another one may be on the screen: its reward is not this caller's.
    AdLog("reward: не загружена, показа нет");
    if (onClose) onClose();
}

void MaxSDKService::Show(Format& format, Callback onClose) {
    // A callback still waiting from an earlier ad is called here; the assignment below would
    // otherwise lose it.
    Close(format);
    format.onClose = std::move(onClose);
    // Tells a waiting ReleaseAdIfCloseNeverCame that another ad has begun since.
    ++_adShowNumber;
    format.ads.Show(format.unit);
}

void MaxSDKService::End(Format& format) {
    Load(format);
    // Set before Close, because the callback may ask for an interstitial at once, and
    // CanShowInterstitial must then already see the new cooldown.
    _lastTimeInterstitialWasShown = engine::Time::Now();
    Close(format);
}

void MaxSDKService::Close(Format& format) {
    // Emptied before the call, so that a second Close does nothing. The callback may also show the
    // next ad, whose own callback must not be wiped afterwards.
    if (auto onClose = std::exchange(format.onClose, nullptr)) onClose();
}

void MaxSDKService::OnFocus(bool focused) {
    if (!focused) return;
    RestoreImmersiveModeAfterAd();
    // A callback still stored when the player returns means that the end of the ad has not been
    // reported yet. It gets a grace period before the service ends the ad itself.
    if (_interstitial.onClose || _rewarded.onClose) ReleaseAdIfCloseNeverCame(_adShowNumber).Forget();
}

engine::Task<> MaxSDKService::ReleaseAdIfCloseNeverCame(int showNumber) {
    co_await engine::DelayReal(CloseCallbackGraceSeconds, LifetimeToken());
    // If the player has left again, the ad may still be running, and the next return starts a new
    // wait. If the number has changed, the stored callback belongs to a newer ad.
    if (!engine::AppEvents::IsFocused() || _adShowNumber != showNumber) co_return;
    for (Format* format : {&_interstitial, &_rewarded}) {
        if (!format->onClose) continue;
        AdLog("{}: MAX не сообщил о закрытии за {} с после возврата, закрываем сами", format->name,
              CloseCallbackGraceSeconds);
        // Should Hidden still arrive later, it runs End again, which restarts the cooldown but
        // finds no callback to call.
        End(*format);
    }
}

engine::Task<> MaxSDKService::RestoreImmersiveMode() {
    co_await engine::NextFrame(LifetimeToken());
    if (!engine::AppEvents::IsFocused()) co_return;
    try {
        // The inner catch handles errors inside the task, which the UI thread may run after this
        // block is left. The outer one handles a failure to hand the task over.
        Android::RunOnUiThread([] {
            try {
                ApplyImmersiveMode();
            } catch (const std::exception& error) {
                WarnOfImmersiveMode(error);
            }
        });
    } catch (const std::exception& error) {
        WarnOfImmersiveMode(error);
    }
}
