/*
 * Passes requests to show ads to MaxSDKService and relays the events of AdMobService to the
 * optional callbacks. Either service may be absent: questions about ads then start from false, and
 * a request to show one finishes at once.
 */
#include "game/sdk/ads/AdManagerAndroid.h"

#include "game/sdk/TessaroInit.h"
#include "game/sdk/ads/AdMobService.h"
#include "game/sdk/ads/MaxSDKService.h"

namespace Tessaro {

// The start callback and the pause flag are ignored. Without a service onFinished still runs, or
// the caller would wait forever.
void AdManagerAndroid::ShowAd(Callback, Callback onFinished, bool) {
    if (const auto service = MaxSDKService::Instance()) {
        service->ShowInterstitial(std::move(onFinished));
    } else if (onFinished) {
        onFinished();
    }
}

// Without a service only onFinished runs, so the end of an ad does not prove that a reward was
// earned.
void AdManagerAndroid::ShowRewardAd(Callback onReward, Callback, Callback onFinished, bool) {
    if (const auto service = MaxSDKService::Instance()) {
        service->ShowRewarded(std::move(onReward), std::move(onFinished));
    } else if (onFinished) {
        onFinished();
    }
}

bool AdManagerAndroid::IsRewardAvailable() const {
    const auto service = AdMobService::Instance();
    return TessaroInit::OverrideRewardAdAvailability(service && service->CanShowRewarded());
}

bool AdManagerAndroid::IsRewardLoaded() const {
    const auto service = MaxSDKService::Instance();
    return service && service->CanShowRewarded();
}

bool AdManagerAndroid::IsInterstitialAvailable() const {
    const auto service = MaxSDKService::Instance();
    return TessaroInit::OverrideInterstitialAdAvailability(service && service->CanShowInterstitial());
}

// Without a service the result holds false; it is not an empty optional.
std::optional<bool> AdManagerAndroid::InterstitialDisplayed() const {
    const auto service = MaxSDKService::Instance();
    return service && service->InterstitialDisplayed();
}

// Does nothing if the service does not exist yet. Call Unsubscribe before subscribing again, or
// each event would reach its callback twice.
void AdManagerAndroid::Subscribe() {
    const auto service = AdMobService::Instance();
    if (!service) return;
    const auto forward = [this](engine::Event<>& event, const Callback& callback) {
        // Captures the callback member by reference and tests it when the event comes, so
        // callbacks may be set or changed after Subscribe. The subscriptions are declared after
        // the callbacks and are therefore destroyed before them.
        _subscriptions.push_back(event.Subscribe([&callback] {
            if (callback) callback();
        }));
    };
    forward(service->OnInterstitialShow, _interShowCallback);
    forward(service->OnInterstitialClosed, _interCloseCallback);
    forward(service->OnRewardedShow, _rewardShowCallback);
    forward(service->OnRewardedClosed, _rewardCloseCallback);
    forward(service->OnUserEarnedReward, _rewardGetRewardCallback);
}

}  // namespace Tessaro
