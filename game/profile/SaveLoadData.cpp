#include "game/profile/SaveLoadData.h"

#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/profile/DataBase.h"
#include "game/profile/ProfileJson.h"

using engine::Preferences;

void SaveLoadData::SaveData(PlayerProgress&) {
    engine::Log::Warning("[SaveLoadData] Save skipped: client data services are not installed.");
}

void SaveLoadData::SaveData(const PlayerSettings& settings) {
    Preferences::SetText(KEY_GAME_DATA, engine::WriteRecord(settings, ProfileJson));
}

PlayerSettings SaveLoadData::LoadSettings() {
    std::string text = Preferences::GetText(KEY_GAME_DATA);
    return engine::IsBlank(text) ? PlayerSettings() : engine::ReadRecord<PlayerSettings>(text, ProfileJson);
}

void SaveLoadData::SaveAllProgress() {
    SaveData(DataBase::PlayerData().progress);
    SaveData(DataBase::PlayerData().settings);
}

void SaveLoadData::DeleteSaves() { Preferences::DeleteAll(); }
