/*
 * Plays out ad requests as detached coroutines that wait in real time and then raise the events
 * the answers call for. A load that succeeds puts the unit's id in its format's ready list, and a
 * show takes it out, so each show needs a load before it. The answers and all formats sit in one
 * state, created on first use.
 */
#include "engine/sdk/MaxSdk.h"

#include "engine/frame/AppEvents.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

#include <algorithm>

namespace engine {

namespace {

struct MaxState {
    MaxAnswers answers;
    Event<> initialized;
    MaxAds interstitial{"INTER"};
    MaxAds rewarded{"REWARDED"};
    MaxAds banner{"BANNER"};
    MaxAds mrec{"MREC"};
    MaxAds appOpen{"APPOPEN"};
};

MaxState& Max() {
    // Never deleted, because waiting coroutines hold raw pointers to the formats in it.
    static auto& state = *new MaxState;
    return state;
}

Task<> RunInitialize() {
    co_await NextFrame();
    if (Max().answers.initializes) Max().initialized.RaiseGuarded("MaxSdk");
}

}  // namespace

/// The life cycle of one request. The formats live as long as the process.
class MaxAds::Course {
public:
    static Task<> Load(MaxAds* ads, std::string unit) {
        // A reference, so the outcome depends on the answers as they stand after the delay.
        MaxAnswers& answers = Max().answers;
        co_await DelayReal(answers.loadSeconds);
        if (!answers.hasAds || answers.failingLoads > 0) {
            // With failingLoads at 2, the next two loads to finish fail. The floor of 0 matters
            // when a load fails only for want of ads.
            answers.failingLoads = std::max(0, answers.failingLoads - 1);
            ads->LoadFailed.RaiseGuarded("MaxSdk", unit, answers.error);
            co_return;
        }
        if (!ads->IsReady(unit)) ads->_ready.push_back(unit);
        ads->Loaded.RaiseGuarded("MaxSdk", unit, Describe(*ads, unit));
    }

    static Task<> Show(MaxAds* ads, std::string unit) {
        // A copy, unlike in Load: changing the answers during a show affects only later shows.
        MaxAnswers answers = Max().answers;
        MaxAdInfo ad = Describe(*ads, unit);
        co_await NextFrame();
        // The erase comes first, so a show that fails to display uses up the loaded ad too.
        if (std::erase(ads->_ready, unit) == 0 || answers.failsToDisplay) {
            ads->DisplayFailed.RaiseGuarded("MaxSdk", unit, answers.error, ad);
            co_return;
        }
        ads->Displayed.RaiseGuarded("MaxSdk", unit, ad);
        ads->RevenuePaid.RaiseGuarded("MaxSdk", unit, ad);
        AppEvents::Cover(true);
        co_await DelayReal(answers.showSeconds);
        // Runs even with neverHides, so the app gets its focus back although Hidden is not raised.
        AppEvents::Cover(false);
        if (!answers.rewardsLate) Reward(*ads, unit, ad, answers.rewards);
        if (!answers.neverHides) ads->Hidden.RaiseGuarded("MaxSdk", unit, ad);
        if (answers.rewardsLate) Reward(*ads, unit, ad, answers.rewards);
    }

private:
    static MaxAdInfo Describe(const MaxAds& ads, const std::string& unit) {
        MaxAdInfo ad = Max().answers.ad;
        ad.adUnitId = unit;
        ad.adFormat = ads._format;
        return ad;
    }

    static void Reward(MaxAds& ads, const std::string& unit, const MaxAdInfo& ad, int times) {
        // Other formats pay no reward. A count of 0 raises nothing, and 2 reports the same reward
        // twice.
        if (&ads != &Max().rewarded) return;
        for (int i = 0; i < times; ++i) ads.RewardReceived.RaiseGuarded("MaxSdk", unit, ad);
    }
};

void MaxAds::Load(const std::string& adUnitId) { Course::Load(this, adUnitId).Forget(); }
bool MaxAds::IsReady(const std::string& adUnitId) const { return std::ranges::count(_ready, adUnitId) > 0; }
void MaxAds::Show(const std::string& adUnitId) { Course::Show(this, adUnitId).Forget(); }

void MaxSdk::SetTestDeviceAdvertisingIds(std::vector<std::string>) {}
void MaxSdk::Initialize() { RunInitialize().Forget(); }
Event<>& MaxSdk::Initialized() { return Max().initialized; }

MaxAds& MaxSdk::Interstitial() { return Max().interstitial; }
MaxAds& MaxSdk::Rewarded() { return Max().rewarded; }
MaxAds& MaxSdk::Banner() { return Max().banner; }
MaxAds& MaxSdk::MRec() { return Max().mrec; }
MaxAds& MaxSdk::AppOpen() { return Max().appOpen; }

MaxAnswers& MaxSdk::Answers() { return Max().answers; }

}  // namespace engine
