// Loads and saves the game's data: the profile goes to the server, the settings stay on the device.
#pragma once

#include "engine/tasks/Task.h"

#include <string_view>

enum class LoadProgressOutcome;
struct PlayerProgress;
struct PlayerSettings;

class SaveLoadData {
public:
    static constexpr std::string_view KEY_GAME_DATA = "GameData";

    /// Puts the stored profile and settings into DataBase; after a failure DataBase keeps what it has.
    static engine::Task<LoadProgressOutcome> LoadProgress();

    static void SaveData(PlayerProgress& progress);
    static void SaveData(const PlayerSettings& settings);
    /// The defaults when nothing is stored. Throws a JsonError when the stored text is damaged.
    static PlayerSettings LoadSettings();
    static void SaveAllProgress();
    /// Everything that this device stores, not only the settings.
    static void DeleteSaves();
};
