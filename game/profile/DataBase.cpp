/*
 * Holds the loaded profiles and the content in one State for the whole process, which the static
 * accessors reach through Get.
 */
#include "game/profile/DataBase.h"

#include "game/profile/SaveLoadData.h"

namespace {

struct State {
    // Earlier profiles are kept, so references to them stay valid after a new load.
    std::vector<std::unique_ptr<PlayerData>> players;  ///< the last is the current one
    std::optional<StaticData> content;
};

State& Get() {
    // Created on first use and never deleted, so that destructors running at exit can still reach
    // it.
    static auto& state = *new State;
    return state;
}

}  // namespace

void PlayerData::SaveAll() { SaveLoadData::SaveAllProgress(); }

PlayerData& DataBase::PlayerData() {
    if (!HasPlayerData()) throw engine::MissingReference("PlayerData");
    return *Get().players.back();
}

bool DataBase::HasPlayerData() { return !Get().players.empty(); }

void DataBase::SetPlayerData(std::unique_ptr<::PlayerData> data) { Get().players.push_back(std::move(data)); }

StaticData& DataBase::StaticData() {
    if (!HasStaticData()) throw engine::MissingReference("StaticData");
    return *Get().content;
}

bool DataBase::HasStaticData() { return Get().content.has_value(); }

void DataBase::SetStaticData(::StaticData data) { Get().content = std::move(data); }
