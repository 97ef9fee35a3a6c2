/*
 * Reports consent, runs delayed retries and raises the reward event once the graphics device
 * allows it. Delays and waits are routines that continue over later frames.
 */
#include "game/sdk/ads/AdMobService.h"

#include "engine/render/Graphics.h"

// Calls back before it returns. The empty string means no error, as OnStart reads it.
void AdMobConsent::GatherConsent(const std::function<void(const std::string& error)>& onComplete) {
    if (onComplete) onComplete("");
}

engine::Routine AdMobConsent::Run(std::function<void(const std::string& error)> onComplete) {
    co_yield {};
    GatherConsent(onComplete);
}

// Takes the action by value, so the routine still owns it when the delay ends.
static engine::Routine After(double seconds, std::function<void()> action) {
    co_yield engine::RoutineWait::Seconds(seconds);
    action();
}

// The delay doubles with each retry and stops growing at 64 seconds: retry 3 waits 8 seconds,
// retry 6 and above wait 64.
void AdMobService::Schedule(std::function<void()> action, int retry) {
    StartRoutine(After(std::exp2(std::min(retry, 6)), std::move(action)));
}

// Checks once a frame and raises the event a single time. While the device type is "Null" it keeps
// waiting.
engine::Routine AdMobService::FireRewardWhenReady() {
    while (!IsReady()) co_yield {};
    engine::Log::Info("[AdMob] When Ready Reward earned");
    OnUserEarnedReward.Raise();
}

void AdMobService::OnStart() {
    Object().Get<AdMobConsent>()->GatherConsent([](const std::string& error) {
        if (!error.empty()) engine::Log::Warning("[UMP] {}", error);
    });
}

bool AdMobService::IsReady() const { return engine::Graphics::DeviceType() != "Null"; }
