/*
 * Matches offers to the state of the ads: one component waits in a task, the other checks on each
 * update.
 */
#include "game/shop/offers/AdAvailability.h"

#include "game/ads/AdManager.h"
#include "game/sdk/TessaroInit.h"

using namespace engine;
using Tessaro::TessaroInit;

Task<> RewardAdAvailabilityObjectDisabler::HideWithoutAds() {
    // Taken before the first wait, so that both waits are tied to the component's lifetime.
    const CancellationToken lifetime = LifetimeToken();
    co_await WaitUntil(&TessaroInit::IsInitialized, lifetime);
    if (AdManager::CanShowRewardAd()) co_return;
    Object().SetActive(false);
    if (!TessaroInit::Instance()->AdManager().IsRewardAvailable()) co_return;
    co_await WaitUntil(&AdManager::CanShowRewardAd, lifetime);
    Object().SetActive(true);
}

void RewardAdButton::OnUpdate() {
    const bool hasAd = AdManager::CanShowRewardAd();
    _button->SetInteractable(hasAd && (!_isAllowed || _isAllowed()));
    // The note also stays hidden while IsShowed is true.
    if (_noAdNote) _noAdNote->SetActive(!hasAd && !AdManager::IsShowed());
}
