/*
 * Counts reward skins and edits the list of owned ones, raising OnUpdateData after a real change;
 * a duplicate or missing skin leaves the list and its listeners alone.
 */
#include "game/profile/records/CharacterSkinsData.h"

int32_t RewardCharacterSkinsData::GetCount(const std::string& skin) const {
    // Looked up with find, because operator[] would insert an entry.
    auto place = rewardList.find(skin);
    return place == rewardList.end() ? 0 : place->second;
}

void CharacterSkinsData::AddSkin(const std::string& skin) {
    if (HaveSkin(skin)) {
        engine::Log::Error("[CharacterSkinsData] Skin key {} already exists", skin);
        return;
    }
    unlockedSkins.push_back(skin);
    OnUpdateData.Raise();
}

bool CharacterSkinsData::TryRemove(const std::string& skin) {
    auto place = std::ranges::find(unlockedSkins, skin);
    if (place == unlockedSkins.end()) return false;
    unlockedSkins.erase(place);
    OnUpdateData.Raise();
    return true;
}

bool CharacterSkinsData::HaveSkin(std::string_view skin) const { return std::ranges::count(unlockedSkins, skin) > 0; }
