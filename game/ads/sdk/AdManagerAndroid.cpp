/*
 * Passes requests for full-screen ads on to MaxSDKService. Without that service nothing is shown,
 * but onFinished still runs at once, so a game that waits for the end of the ad goes on.
 */
#include "game/ads/sdk/AdManagerAndroid.h"

#include "game/ads/network/AdMobService.h"
#include "game/ads/network/MaxSDKService.h"

namespace Tessaro {

void AdManagerAndroid::ShowAd(Callback, Callback onFinished, bool) {
    if (const auto service = MaxSDKService::Instance()) {
        service->ShowInterstitial(std::move(onFinished));
    } else if (onFinished) {
        onFinished();
    }
}

void AdManagerAndroid::ShowRewardAd(Callback onReward, Callback, Callback onFinished, bool) {
    if (const auto service = MaxSDKService::Instance()) {
        service->ShowRewarded(std::move(onReward), std::move(onFinished));
    } else if (onFinished) {
        onFinished();
    }
}

bool AdManagerAndroid::IsRewardAvailable() const { return AdMobService::Instance()->CanShowRewarded(); }

bool AdManagerAndroid::IsInterstitialAvailable() const {
    const auto service = MaxSDKService::Instance();
    return service && service->CanShowInterstitial();
}

std::optional<bool> AdManagerAndroid::InterstitialDisplayed() const {
    const auto service = MaxSDKService::Instance();
    // The && yields a plain bool, so the result holds a value in every case; without a service it
    // is false, not nullopt.
    return service && service->InterstitialDisplayed();
}

}  // namespace Tessaro
