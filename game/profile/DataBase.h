// Where the rest of the game finds the player's profile and settings, and the catalogues of the content.
#pragma once

#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerSettings.h"

#include <memory>

class CharacterSkinsStorage;
class MobileControlsLayoutDefaults;
class RatingSpriteCollection;
class WeaponStorege;

class PlayerData {
public:
    explicit PlayerData(std::shared_ptr<PlayerProgress> progress = std::make_shared<PlayerProgress>(),
                        PlayerSettings settings = {})
        : progress(*progress), settings(std::move(settings)), _progress(std::move(progress)) {}

    void SaveAll();

    PlayerProgress& progress;
    PlayerSettings settings;

private:
    std::shared_ptr<PlayerProgress> _progress;
};

struct StaticData {
    std::shared_ptr<WeaponStorege> weaponStorege;
    std::shared_ptr<CharacterSkinsStorage> characterSkinsStorage;
    std::shared_ptr<RatingSpriteCollection> ratingSpriteCollection;
    std::shared_ptr<MobileControlsLayoutDefaults> mobileControlsLayouts;
    bool isGameReadyComplete = false;  ///< set by the first playable scene
};

class DataBase {
public:
    /// Throws MissingReference until a profile is loaded. A later load replaces it; the old one stays usable, but
    /// changes to it are not saved.
    static ::PlayerData& PlayerData();
    static bool HasPlayerData();
    static void SetPlayerData(std::unique_ptr<::PlayerData> data);

    /// Throws MissingReference until startup has loaded it.
    static ::StaticData& StaticData();
    static bool HasStaticData();
    static void SetStaticData(::StaticData data);
};
