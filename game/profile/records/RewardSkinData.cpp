/*
 * Reads the points of a weapon skin and formats the whole record as text.
 */
#include "game/profile/records/RewardSkinData.h"

#include <fmt/ranges.h>

int32_t RewardSkinData::GetCount(const WeaponId& skin) const {
    auto place = rewardList.find(skin);
    // A skin without an entry counts as 0, and asking does not add one.
    return place == rewardList.end() ? 0 : place->second;
}

std::string RewardSkinData::ToString() const {
    std::vector<std::string> points;
    for (auto& [skin, count] : rewardList) points.push_back(fmt::format("[{}, {}]", skin.ToString(), count));
    // Two skins appear as [[a, 1], [b, 2]].
    return fmt::format("CollectedCount {}\nDateLastUpdate {}\n[{}]\n", collectedCount, engine::IsoTime(dateLastUpdate),
                       fmt::join(points, ", "));
}
