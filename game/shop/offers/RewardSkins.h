// Weapon skins that are earned by ads: each view is a point, and a day has only so many views.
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
    static constexpr int32_t MAX_AD_COUNT = 10;

    /// Counts down to the next refill, which has happened when others hear of its timeout. Null before the start.
    static ::Timer* Timer();
    static bool HasViewsLeft();
    static SkinsRewardInfo GetInfo(const WeaponId& id);
    /// Such as 3\5, with the sprite of an ad.
    static std::string CountText(int32_t count, int32_t of);

    /// The callback comes once the point is in the profile, and not at all without one.
    static void TryShowRewardedToAddSkin(const WeaponId& id, std::function<void()> callBack);
    /// The same for a skin that is to be had by ads; an error in the log for any other.
    static void TryEarn(const WeaponSkinData& skin, std::function<void()> callBack);
    static engine::Task<> AddSkinPoint(WeaponId id);
    /// Hands over a skin whose last point came while it could not be loaded.
    static void CatchUp(const WeaponSkinData& skin);

    bool IsInitialized() const override { return false; }
    void Init() override;
    /// Refills the views on a new day, and counts down to the next.
    void UpdateData();
    void Dispose() { _timer.Dispose(); }

private:
    ::Timer _timer;
};

/// The skins that the window offers, in its order.
struct RewardSkinsSet {
    std::vector<WeaponSkinDataReferences> _skinReferences;

    /// Without those that cannot be loaded.
    engine::Task<std::vector<AddrUsageHandle<WeaponSkinData>>> GetAllSkinsAsync() const;
};
