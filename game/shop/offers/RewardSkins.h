// Weapon skins earned by rewarded ads: each view gives one point, up to a daily limit of views.
#pragma once

#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/base/inhouse/IInitializable.h"
#include "game/base/inhouse/Timer.h"
#include "game/skins/WeaponSkinData.h"

struct SkinsRewardInfo {
    WeaponId id;
    int32_t count = 0;  ///< points so far
};

class RewardSkins : public engine::Component, public IInitializable {
public:
    /// Counts down to the next refill, which runs before other timeout subscribers. Null before Init.
    static ::Timer* Timer();
    static int32_t ViewsLeft();
    static bool HasViewsLeft() { return ViewsLeft() > 0; }
    static SkinsRewardInfo GetInfo(const WeaponId& id);
    /// For example 3\5, followed by the ad sprite.
    static std::string CountText(int32_t count, int32_t of);

    /// The callback runs after the point has been added, and only if the ad granted its reward.
    static void TryShowRewardedToAddSkin(const WeaponId& id, std::function<void()> callBack);
    /// Likewise, but logs an error unless the skin's unlock type is Reward.
    static void TryEarn(const WeaponSkinData& skin, std::function<void()> callBack);
    static engine::Task<> AddSkinPoint(WeaponId id);
    /// Unlocks a skin that has enough points but failed to load when it got the last one.
    static void CatchUp(const WeaponSkinData& skin);

    bool IsInitialized() const override { return false; }
    void Init() override;
    /// Counts down to the day after the last refill, which refills the views.
    void UpdateData();
    void Dispose() { _timer.Dispose(); }

private:
    ::Timer _timer;
};

/// The skins that the window offers, in its order.
struct RewardSkinsSet {
    std::vector<WeaponSkinDataReferences> _skinReferences;

    /// Skips skins that fail to load.
    engine::Task<std::vector<AddrUsageHandle<WeaponSkinData>>> GetAllSkinsAsync() const;
};
