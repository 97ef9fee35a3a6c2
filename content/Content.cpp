/*
 * Enters the game's assets and scenes into the engine's registries under the names by which they
 * are loaded. Register runs the steps in turn, some defined here and the rest in the modules for
 * skins, weapons, maps and so on. The steps here mostly hand over a function that builds the
 * asset, and take their texts from the data files built into the program. A name used here is a
 * contract with the code that loads it, so both have to change together.
 */
#include "content/Content.h"

#include "content/DataFiles.h"
#include "content/Layers.h"
#include "content/LocalisationTables.h"
#include "content/controls/ControlLayouts.h"
#include "content/hud/HudParts.h"
#include "content/maps/Maps.h"
#include "content/match/GameNetwork.h"
#include "content/minigames/MiniGameRules.h"
#include "content/pictures/Currencies.h"
#include "content/scenes/LobbyScene.h"
#include "content/scenes/MatchScenes.h"
#include "content/scenes/OfflineScene.h"
#include "content/scenes/StartScene.h"
#include "content/skins/CharacterSkins.h"
#include "content/social/RatingBadges.h"
#include "content/sounds/LobbyMusic.h"
#include "content/testing/SdkTools.h"
#include "content/tutorial/Tutorial.h"
#include "content/ui/ConnectionWidgets.h"
#include "content/ui/UpdateScreen.h"
#include "content/weapons/WeaponCatalogue.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Patterns.h"
#include "game/base/addresses/ConfigVersions.h"
#include "game/config/GameLaunchSettings.h"
#include "game/match/maps/MapAssetsDependencyLoader.h"
#include "game/net/realtime/NetConfigHash.h"

namespace {

/// content/resources/ChatFilter/Stems.txt is the text "ChatFilter/Stems".
void RegisterTexts() {
    const auto add = [](std::string_view key, std::string_view text) {
        // The function holds just a view of the text and makes the string when it is called. The
        // view must therefore stay valid for the whole run, which it does for data built into the
        // program.
        engine::Assets::Register<std::string>(std::string(key), {},
                                              [text] { return std::make_shared<std::string>(text); });
    };
    constexpr std::string_view folder = "resources/", ending = ".txt";
    for (auto [path, text] : DataFiles::All()) {
        if (!path.starts_with(folder) || !path.ends_with(ending)) continue;
        // For "resources/ChatFilter/Stems.txt", 30 characters less 10 for the folder and 4 for the
        // ending leave the 16 of "ChatFilter/Stems".
        add(path.substr(folder.size(), path.size() - folder.size() - ending.size()), text);
    }
    // Also a file of the remote configuration, which may have a newer one.
    add("RUS", DataFiles::All().at("config/Badwords/RUS.txt"));
}

/// content/resources/Localisation/Match.json is the table of texts "Localisation/Match".
void RegisterLocalisation() {
    constexpr std::string_view folder = "resources/", tables = "resources/Localisation/";
    for (const auto& [path, text] : DataFiles::All()) {
        if (!path.starts_with(tables)) continue;
        // Cuts at the last dot, whatever the ending is. In "resources/Localisation/Match.json" the
        // dot is at 28, and 28 - 10 gives the 18 characters of "Localisation/Match". The folder
        // "resources/" goes, but "Localisation/" stays in the key.
        std::string key(path.substr(folder.size(), path.rfind('.') - folder.size()));
        // A faulty text ends the program, which then says why. Without its texts, the game could only stay loading.
        engine::Assets::Register<Tessaro::LocalisationDataSO>(key, {}, [path]() noexcept {
            return std::make_shared<Tessaro::LocalisationDataSO>(LocalisationTables::Read(DataFiles::ReadTable(path)));
        });
    }
}

/// What floors and walls of all maps are covered with.
void RegisterMapMaterials() {
    // Carries the label of the shared map assets, so it can be loaded along with them. The other
    // assets registered in this file have no label.
    engine::Assets::Register<const engine::Image>("Maps/Tile", {MapAssetsDependencyLoader::SharedAssetsLabel},
                                                  [] { return engine::Patterns::Tile(); });
}

/// Build-time settings.
void RegisterBuildSettings() {
    engine::Assets::Register<ConfigVersions>(ConfigVersions::ResourceName, {},
                                             [] { return std::make_shared<ConfigVersions>(); });
    engine::Assets::Register<GameLaunchSettings>(GameLaunchSettings::ResourceName, {}, [] {
        return std::make_shared<GameLaunchSettings>(
            GameLaunchSettings{.PasswordSha256 = "c1d6e869964e15f1f8e64fe791c00ef71ae7410dd928f8fc9a8da0221e66183e"});
    });
}

/// The first two are loaded by their number, the rest by name.
void RegisterScenes() {
    // These two must stay first and in this order, since a scene registered ahead of them would
    // shift the numbers by which they are loaded.
    engine::Scenes::Register("Start", Content::BuildStartScene);
    engine::Scenes::Register("Offline", Content::BuildOfflineScene);
    engine::Scenes::Register(Content::LobbySceneName, Content::BuildLobbyScene);
    engine::Scenes::Register(Content::OfflineLobbySceneName, Content::BuildOfflineLobbyScene);
    Content::RegisterMatchScenes();
}

/// Clients send it to the node before they have a network.
void RegisterNetConfigHash() {
    // Computed from the network configuration itself, so a change there changes the hash without a
    // version number to keep up. Seats passes a player's hash to the fleet when it checks for
    // matching game servers.
    engine::Assets::Register<std::string>("Net/NetConfigHash", {}, [] {
        return std::make_shared<std::string>(Project::Net::Realtime::NetConfigHash::Of(Content::GameNetworkConfig()));
    });
}

}  // namespace

void Content::Register() {
    // Comes first, so that the layers have their names before any later step or scene looks one
    // up.
    NameLayers();
    RegisterTexts();
    RegisterLocalisation();
    CharacterSkins::Register();
    ControlLayouts::Register();
    RatingBadges::Register();
    Currencies::Register();
    MiniGameRules::Register();
    RegisterHudSprites();
    WeaponCatalogue::Register();
    RegisterMapMaterials();
    ConnectionWidgets::Register();
    UpdateScreen::Register();
    SdkTools::Register();
    RegisterBuildSettings();
    LobbyMusic::Register();
    RegisterScenes();
    Maps::Register();
    Tutorial::Register();
    RegisterNetConfigHash();
}
