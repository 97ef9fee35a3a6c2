/*
 * Moves player data between DataBase, the profile service and the device's preferences.
 * LoadProgress awaits the profile first, then joins it with the local settings in one new
 * PlayerData. Saving takes two separate ways: progress goes to PlayerSaveService, settings become
 * JSON under one preferences key.
 */
#include "game/profile/SaveLoadData.h"

#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/profile/DataBase.h"
#include "game/profile/ProfileJson.h"
#include "game/profile/saving/PlayerSaveService.h"

using engine::Preferences;

namespace {

/// Corrupt settings must not block the start. Their text is kept until settings are saved again.
PlayerSettings LoadSettingsOrDefaults() {
    try {
        return SaveLoadData::LoadSettings();
    } catch (const engine::JsonError& error) {
        engine::Log::Error("[SaveLoadData] The settings are unreadable, so the defaults hold: {}", error.what());
        return {};
    }
}

}  // namespace

engine::Task<LoadProgressOutcome> SaveLoadData::LoadProgress() {
    auto service = PlayerSaveService::Instance();
    if (!service) throw engine::MissingReference("PlayerSaveService");
    LoadProgressResult result = co_await service->LoadAsync();
    // After a failed load neither call below is made. After a good one DataBase is filled first,
    // so the new data is in place when the layout service is told.
    if (result.IsOk()) {
        DataBase::SetPlayerData(std::make_unique<PlayerData>(result.progress, LoadSettingsOrDefaults()));
        MobileControlsLayoutService::OnPlayerDataLoaded();
    }
    co_return result.outcome;
}

void SaveLoadData::SaveData(PlayerProgress& progress) {
    if (auto service = PlayerSaveService::Instance()) {
        service->Save(progress);
    } else {
        engine::Log::Warning("[SaveLoadData] Save skipped: client data services are not installed.");
    }
}

void SaveLoadData::SaveData(const PlayerSettings& settings) {
    Preferences::SetText(KEY_GAME_DATA, engine::WriteRecord(settings, ProfileJson));
}

PlayerSettings SaveLoadData::LoadSettings() {
    std::string text = Preferences::GetText(KEY_GAME_DATA);
    // Blank text counts as nothing stored and gives the defaults without an error; only other text
    // is parsed.
    return engine::IsBlank(text) ? PlayerSettings() : engine::ReadRecord<PlayerSettings>(text, ProfileJson);
}

void SaveLoadData::SaveAllProgress() {
    SaveData(DataBase::PlayerData().progress);
    SaveData(DataBase::PlayerData().settings);
}

// This also removes the ids kept by AuthorizationManager and InstanceId, so the next login has to
// make a new player id.
void SaveLoadData::DeleteSaves() { Preferences::DeleteAll(); }
