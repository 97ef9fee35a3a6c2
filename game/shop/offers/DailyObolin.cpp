/*
 * Grants a limited number of Obolin rewards per UTC day in return for ads. The count and its day
 * live in the profile, and each path brings the day up to date before it reads the count. A timer
 * refreshes the display when the day changes.
 */
#include "game/shop/offers/DailyObolin.h"

#include "game/ads/AdManager.h"
#include "game/profile/DateTimeUts.h"
#include "game/sdk/Analytics.h"
#include "game/shop/Purchases.h"

using namespace engine;
using Shop::Progress;
using std::chrono::days;

namespace {

int32_t& ClaimsToday() { return Progress().dailyResource.obolin.collectedCount; }

void BeginNewDay() {
    UtcTime& dayOfCount = Progress().dailyResource.obolin.dateLastCollected;
    const UtcTime today = DateTimeUts::Today();
    // A stored day that lies ahead of today also ends here, so setting the clock back does not
    // reset the count.
    if (today - dayOfCount < days(1)) return;
    dayOfCount = today;
    ClaimsToday() = 0;
    Progress().Save();
}

/// A free function, since the lobby may be unloaded before the ad ends.
void Collect(int32_t amount, int32_t limit) {
    // Midnight may pass while the ad runs, so the day and the limit are checked again.
    BeginNewDay();
    if (ClaimsToday() >= limit) return;
    Progress().resource.Add(ResourceType::Obolin, amount);
    ++ClaimsToday();
    // Reward and count are saved together.
    Progress().Save();
    Analytics::SendEvent("Daily", "Obolin");
}

}  // namespace

void DailyObolin::OnCreate() {
    _collectButton->clicked.Subscribe(*this, [this] { TryCollect(); });
    _textResourceCount->SetText(std::to_string(_amount));
}

void DailyObolin::OnStart() {
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { RefreshDailyLimit(); });
    RefreshDailyLimit();
}

void DailyObolin::RefreshDailyLimit() {
    const UtcTime now = DateTimeUts::Now();
    BeginNewDay();
    UpdateInfo();
    // The time left until the next UTC midnight: at 21:30 it is 9000 seconds.
    const std::chrono::duration<float> left = std::chrono::floor<days>(now) + days(1) - now;
    // The minimum keeps the timer from being started with zero.
    _timer.SetTime(std::max(left.count(), 0.1f));
    _timer.Start();
}

void DailyObolin::UpdateInfo() {
    _textRewardCount->SetText(fmt::format("{0}/{1}", ClaimsToday(), _maxCollectCount));
    Object().SetActive(ClaimsToday() < _maxCollectCount);
}

void DailyObolin::TryCollect() {
    RefreshDailyLimit();
    if (ClaimsToday() >= _maxCollectCount) return;
    // The amounts are copied and the reference is tested, so the reward is still paid if this
    // object has gone.
    const auto reward = [self = Ref(*this), amount = _amount, limit = _maxCollectCount] {
        Collect(amount, limit);
        if (self) self->RefreshDailyLimit();
    };
    AdManager::ShowRewardAd("daily_obolin", reward, {});
}
