/*
 * Puts every ad between TryStartAd, which claims the only slot, mutes the sound and blocks
 * movement, and OnFinishedAd, which undoes all three. In between, control is with the ad network,
 * which returns it through callbacks. Requests that can't start an ad call the caller's callbacks
 * right away, so callers can continue in the same way. A blank placement throws before anything
 * has changed.
 */
#include "game/ads/AdManager.h"

#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/ads/AdBreak.h"
#include "game/analytics/AdAnalytics.h"
#include "game/audio/AudioController.h"
#include "game/input/ControlStateRequest.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/profile/identity/ABTestService.h"
#include "game/sdk/TessaroInit.h"

using engine::Preferences;
using Project::Scripts::Analytics::Facades::AdAnalytics;
using Tessaro::TessaroInit;

namespace {

constexpr const char* SkipRewardAdsKey = "AdManager.SkipRewardAds";

struct AdManagerState {
    bool isShowed = false;
    ControlStateRequest controls;
    // Empty until the preference is first read.
    std::optional<bool> isRewardAdsSkipped;
};

AdManagerState& Kept() {
    static auto& state = *new AdManagerState;
    return state;
}

/// One request for a reward. The network may report the reward and the end more than once.
struct RewardAd {
    std::string placement;
    AdManager::Callback onReward;
    AdManager::Callback onFinished;
    bool rewardDelivered = false;
    bool finished = false;
};

// Needs TessaroInit::Instance() to exist, so the CanShow methods test that first.
Tessaro::IAdManager& Ads() { return TessaroInit::Instance()->AdManager(); }

void RequirePlacement(const std::string& placement) {
    if (engine::IsBlank(placement)) {
        throw std::invalid_argument("[AdManager] Ad placement cannot be empty. (placement)");
    }
}

void Call(const AdManager::Callback& callback) {
    if (callback) callback();
}

/// A throwing callback must not keep the ad from ending.
void CallSafely(const AdManager::Callback& callback) {
    try {
        Call(callback);
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "[AdManager]");
    }
}

bool TryStartAd() {
    AdManagerState& state = Kept();
    if (state.isShowed) {
        engine::Log::Warning("An attempt to show an ad when an ad is already being displayed");
        return false;
    }
    state.isShowed = true;
    AudioController::SetMute(AudioMixerGroupType::Master, true);
    state.controls.Hold(ControlState::DontMoveAndRotate);
    return true;
}

void OnFinishedAd() {
    Kept().isShowed = false;
    AudioController::SetMute(AudioMixerGroupType::Master, false);
    Kept().controls.Release();
}

void GiveReward(RewardAd& ad) {
    // The flag is set before the callback runs, so neither a repeated report nor one from within
    // the callback rewards the player or counts in analytics twice.
    if (std::exchange(ad.rewardDelivered, true)) return;
    CallSafely(ad.onReward);
    AdAnalytics::RewardAdWatched(ad.placement);
}

void Finish(RewardAd& ad) {
    // A second end would release the sound and controls of an ad that may have started since.
    if (std::exchange(ad.finished, true)) return;
    // This portal only reports the end.
    if (TessaroInit::Instance()->Platform() == Tessaro::Platform::CRAZY_GAMES) GiveReward(ad);
    // The slot is freed before the callback, so the callback may start another ad, and an
    // exception from it can't leave the game muted.
    OnFinishedAd();
    Call(ad.onFinished);
}

}  // namespace

void AdManager::ShowAd(const std::string& placement, Callback onFinished) {
    RequirePlacement(placement);
    engine::Log::Info("[AdManager] ShowAd: Interstitial ad requested. Placement: {}", placement);
    // TryStartAd comes last because it claims the slot: a skipped newcomer must not leave it
    // taken.
    if (ShouldSkipInterstitialForNewcomer() || !TryStartAd()) return Call(onFinished);
    auto finish = [placement, onFinished = std::move(onFinished)] {
        const std::optional<bool> displayed = Ads().InterstitialDisplayed();
        // Here the slot is still taken, so an ad requested from this callback is refused. An
        // exception must not get past this line, or OnFinishedAd wouldn't run.
        CallSafely(onFinished);
        AdAnalytics::InterstitialAdWatched(placement, displayed);
        OnFinishedAd();
    };
    Ads().ShowAd({}, std::move(finish), false);
}

void AdManager::ShowRewardAd(const std::string& placement, Callback onReward, Callback onFinished) {
    RequirePlacement(placement);
    // Rewarded ads also put off the next ad break, even when the request is skipped or refused
    // below.
    AdBreak::ResetTimer();
    if (IsRewardAdsSkipped()) {
        engine::Log::Warning("[AdManager] Reward ad skipped by test switch. Placement: {}", placement);
        Call(onReward);
        return Call(onFinished);
    }
    if (!TryStartAd()) return Call(onFinished);
    // Shared by both callbacks, so its flags live for as long as the network holds either one.
    auto ad = std::make_shared<RewardAd>(placement, std::move(onReward), std::move(onFinished));
    Ads().ShowRewardAd([ad] { GiveReward(*ad); }, {}, [ad] { Finish(*ad); }, false);
}

bool AdManager::CanShowInterstitial() {
    return !IsShowed() && !ShouldSkipInterstitialForNewcomer() && TessaroInit::Instance() &&
           Ads().IsInterstitialAvailable();
}

bool AdManager::CanShowRewardAd() {
    // With the test switch on, the reward needs no ad, so neither the network nor a running ad
    // matters.
    return IsRewardAdsSkipped() || (!IsShowed() && TessaroInit::Instance() && Ads().IsRewardLoaded());
}

bool AdManager::IsShowed() { return Kept().isShowed; }

bool AdManager::ShouldSkipInterstitialForNewcomer() {
    // All conditions must hold. While the variant is unresolved or there is no player data, the
    // answer is false and interstitials are allowed.
    return ABTestService::Mode() != ABTestService::TestMode::Disabled && ABTestService::VariantResolved() &&
           ABTestService::Variant() == 1 && DataBase::HasPlayerData() && !AnalyticsSave::HasEvent("FIRST_START_MATCH");
}

bool AdManager::IsRewardAdsSkipped() {
    auto& skipped = Kept().isRewardAdsSkipped;
    // Read once and then kept; SetRewardAdsSkipped updates the kept value along with the stored
    // one, so the two agree.
    if (!skipped) skipped = Preferences::GetInt(SkipRewardAdsKey) == 1;
    return *skipped;
}

void AdManager::SetRewardAdsSkipped(bool skipped) {
    Kept().isRewardAdsSkipped = skipped;
    Preferences::SetInt(SkipRewardAdsKey, skipped);
    Preferences::Save();
}
