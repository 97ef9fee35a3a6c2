/*
 * Sets up matches between several clients. The constructor and StartServers settle the
 * configuration before the servers run, then Enter starts each client with prepared preferences,
 * and Restart continues one under its old name.
 */
#include "tests/system/support/MatchSystemTest.h"

#include "engine/storage/Files.h"
#include "game/config/LaunchOverrides.h"
#include "game/profile/PlayerSettings.h"
#include "game/profile/ProfileJson.h"
#include "game/profile/SaveLoadData.h"

#include <csignal>

namespace engine::test {

MatchSystemTest::MatchSystemTest() {
    remoteConfig["new_player_damage_multipliers"] = "[1]";
    setenv("GS_LOG_ENABLE", "1", true);  // for the server's events
}

void MatchSystemTest::StartServers(const Json& gameSettings) {
    Configure("GameSettings.json", gameSettings);
    StartBackend();
    StartServer();
}

Player& MatchSystemTest::Enter(const std::string& name, std::vector<std::string> arguments) {
    PlayerSettings settings;
    settings.controlSettings.isToggleAutoShooting = false;
    const Json preferences{{LaunchOverrides::ForceRegionKey, 1},
                           {LaunchOverrides::ForcedRegionKey, 0},
                           {SaveLoadData::KEY_GAME_DATA, WriteRecord(settings, ProfileJson)}};
    create_directories(folder / name);
    // Written before the start, so that the client finds its region and settings there.
    WriteFile(folder / name / "preferences.json", ToText(preferences));
    return _players.emplace_back(StartClient(name, std::move(arguments)));
}

Player& MatchSystemTest::Restart(Player& player) {
    player.client.Signal(SIGTERM);
    player.client.WaitForEnd(30);
    // The log is named after the client, so its stem gives the name again. Enter would overwrite
    // the preferences that a restart has to keep.
    return _players.emplace_back(StartClient(player.client.log.stem()));
}

}  // namespace engine::test
