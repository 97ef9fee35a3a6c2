/*
 * Keeps the points per skin and the day's remaining views in the player's profile. TryEarn shows
 * an ad, whose reward goes through RewardView: it takes a view, adds a point and unlocks the skin
 * once it has rewardCount points. Views refills the allowance whenever it is read on a later UTC
 * day, and the timer started by Init triggers that read at the change of day. Timer needs the
 * instance registered by Init, while the other static methods work on the profile.
 */
#include "game/shop/offers/RewardSkins.h"

#include "game/ads/AdManager.h"
#include "game/analytics/FirstTimeAnalytics.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/profile/DateTimeUts.h"
#include "game/sdk/Analytics.h"
#include "game/shop/Purchases.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;
using Shop::Progress;

namespace {

constexpr auto& Registered = InstanceSlot<RewardSkins>;

/// Today's, whenever the profile was loaded.
int32_t& Views() {
    // collectedCount holds the views still left: it starts at the maximum and falls by one per
    // rewarded ad. Whole days are compared, so an update yesterday at 23:50 counts as old at
    // 00:05. A stored day later than today refills nothing.
    RewardSkinData& data = Progress().rewardSkin;
    if (const UtcTime today = DateTimeUts::Today();
        std::chrono::floor<std::chrono::days>(data.dateLastUpdate) < today) {
        data.dateLastUpdate = today;
        data.collectedCount = RewardSkinData::MAX_AD_COUNT;
    }
    return data.collectedCount;
}

bool IsEarned(const WeaponSkinData& skin) { return RewardSkins::GetInfo(skin.Id()).count >= skin.rewardCount; }

Task<> RewardView(WeaponId id, std::function<void()> callBack) {
    // Goes through Views, so if the day changed during the ad, the refill comes first and the view
    // is taken from the new day. AddSkinPoint saves both changes.
    --Views();
    co_await RewardSkins::AddSkinPoint(id);
    if (callBack) callBack();
}

}  // namespace

Timer* RewardSkins::Timer() { return Registered() ? &Registered()->_timer : nullptr; }
int32_t RewardSkins::ViewsLeft() { return Views(); }
SkinsRewardInfo RewardSkins::GetInfo(const WeaponId& id) { return {id, Progress().rewardSkin.GetCount(id)}; }

std::string RewardSkins::CountText(int32_t count, int32_t of) {
    return fmt::format("{0}\\{1}<sprite name=AD2>", count, of);
}

void RewardSkins::Init() {
    Registered() = this;
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { UpdateData(); });
    UpdateData();
}

void RewardSkins::UpdateData() {
    Views();
    // With the clock set back since, that day is further away than tomorrow.
    const auto refilled = std::chrono::floor<std::chrono::days>(Progress().rewardSkin.dateLastUpdate);
    // For example, with the last refill today and the time now 21:30, the timer gets 2 hours 30
    // minutes.
    _timer.SetTime(Ticks(refilled + std::chrono::days(1) - DateTimeUts::Now()));
    _timer.Start();
}

void RewardSkins::TryShowRewardedToAddSkin(const WeaponId& id, std::function<void()> callBack) {
    if (!HasViewsLeft()) return;
    AdManager::ShowRewardAd("reward_skin", [id, callBack = std::move(callBack)] { RewardView(id, callBack).Forget(); },
                            {});
}

void RewardSkins::TryEarn(const WeaponSkinData& skin, std::function<void()> callBack) {
    if (skin.unlockType == SkinUnlockType::Reward) return TryShowRewardedToAddSkin(skin.Id(), std::move(callBack));
    Log::Error("Attempt to obtain a weapon using unlock type '{0}', but the weapon has unlock type '{1}'",
               SkinUnlockType::Reward, skin.unlockType);
}

Task<> RewardSkins::AddSkinPoint(WeaponId id) {
    // Added before the load, so the point counts even if the skin cannot be loaded; CatchUp can
    // then unlock it later.
    Progress().rewardSkin.Add(id);
    AddrUsageHandle<WeaponSkinData> skin;
    if (const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(id.weaponKey)) {
        skin = co_await item->GetSkinAsync(id.skinKey);
    }
    // GetSkinAsync falls back to the weapon's first skin for an unknown key; that must not be unlocked.
    if (skin && skin->Id() == id) {
        // Uses at least, not equal, so points beyond the required number still unlock a skin that
        // is not owned yet.
        if (IsEarned(*skin) && !Progress().weaponUnlockedStorage.HaveWeapon(id)) Shop::GiveSkin(id);
        Analytics::SendEvent("RewardSkin", Shop::ProductId(id));
        Shop::ReportFirst("RewardSkin", FirstTimeAnalytics::RewardSkinReceived);
    } else {
        Log::Error("[RewardSkins] AddSkinPoint: Failed to load reward skin '{}'", id.ToString());
    }
    Progress().Save();
}

void RewardSkins::CatchUp(const WeaponSkinData& skin) {
    if (skin.unlockType != SkinUnlockType::Reward || !IsEarned(skin)) return;
    if (Progress().weaponUnlockedStorage.HaveWeapon(skin.Id())) return;
    Shop::GiveSkin(skin.Id());
    Progress().Save();
}

Task<std::vector<AddrUsageHandle<WeaponSkinData>>> RewardSkinsSet::GetAllSkinsAsync() const {
    return LoadSkins(_skinReferences);
}
