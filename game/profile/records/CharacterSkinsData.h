// The character skins that the player owns, and the one that is worn.
#pragma once

#include "engine/core/Event.h"
#include "engine/text/TimeText.h"

#include <boost/describe/class.hpp>

#include <map>
#include <vector>

/// Carried for other builds; nothing here reads it.
struct RewardCharacterSkinsData {
    int32_t collectedCount = 0;
    engine::UtcTime dateLastUpdate = engine::EarliestTime;
    std::map<std::string, int32_t> rewardList;

    int32_t GetCount(const std::string& skin) const;
    void Add(const std::string& skin) { ++rewardList[skin]; }
    void Remove(const std::string& skin) { rewardList.erase(skin); }
};
BOOST_DESCRIBE_STRUCT(RewardCharacterSkinsData, (), (collectedCount, dateLastUpdate, rewardList))

struct CharacterSkinsData {
    RewardCharacterSkinsData rewardSkin;
    std::vector<std::string> unlockedSkins{"Standard"};
    std::string selectSkinKey = "Standard";  ///< worn

    void AddSkin(const std::string& skin);
    bool TryRemove(const std::string& skin);
    bool HaveSkin(std::string_view skin) const;
    std::vector<std::string> GetAllSkins() const { return unlockedSkins; }

    engine::Event<> OnUpdateData;  ///< the owned skins changed
};
BOOST_DESCRIBE_STRUCT(CharacterSkinsData, (), (rewardSkin, unlockedSkins, selectSkinKey))
