// The remote configuration as a game server takes it: from the same folder as its players, so that both sides play by
// one set of rules.
#pragma once

#include "engine/tasks/Task.h"

#include <filesystem>
#include <optional>
#include <string>

namespace Project::GameServerHosting {

struct ServerConfig {
    static constexpr int ConfigLoadFailureExitCode = 78;

    /// This server's own settings. Their "MainConfigsAddress" names the folder.
    static std::filesystem::path GameServerConfigPath();
    /// "{}" when the file is missing or blank, which is logged.
    static std::string LoadGameServerConfig();
    /// Empty if the settings have none.
    static std::string LoadServerMainConfigsAddress(const std::string& gameServerConfig);

    /// nullopt if the download fails, which is logged with the address.
    static engine::Task<std::optional<ServerConfig>> Download(std::string folder);

    std::string gameSettings;
    std::string weaponBalance;  ///< empty when there is none
    std::string compatKey;
};

}  // namespace Project::GameServerHosting
