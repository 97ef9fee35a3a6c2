// A player's progress towards weapon skins that are earned by watching ads.
#pragma once

#include "engine/text/TimeText.h"
#include "game/base/terms/WeaponId.h"

#include <boost/describe/class.hpp>

#include <map>

struct RewardSkinData {
    static constexpr int32_t MAX_AD_COUNT = 10;  ///< views a day

    int32_t collectedCount = MAX_AD_COUNT;  ///< views that are left today
    engine::UtcTime dateLastUpdate = engine::EarliestTime;
    std::map<WeaponId, int32_t> rewardList;  ///< points so far

    void Add(const WeaponId& skin) { ++rewardList[skin]; }
    void Remove(const WeaponId& skin) { rewardList.erase(skin); }
    int32_t GetCount(const WeaponId& skin) const;

    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(RewardSkinData, (), (collectedCount, dateLastUpdate, rewardList))
