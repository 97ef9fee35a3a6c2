// Downloads the remote configuration, once, at the very start. When its server does not deliver everything, the last
// good set is used; with neither, the start waits here until the server does.
#pragma once

#include "game/base/inhouse/Singleton.h"
#include "game/config/JObjects.h"
#include "game/config/NetworkConfigCache.h"
#include "game/net/ConnectionPolicy.h"

class NetworkConfigLoader : public Quorvane::Singleton<NetworkConfigLoader> {
public:
    static constexpr const char* RoomConfigAddress = "RoomSettings.json";
    static constexpr const char* PlayerConfigAddress = "PlayerSettings.json";
    static constexpr const char* GameSettingsAddress = "GameSettings.json";
    static constexpr const char* LaunchConfigAddress = "LaunchConfig.json";
    static constexpr const char* WeaponBalanceAddress = "WeaponBalance.json";  ///< may be missing

    /// The folder that was chosen for this run; empty until then. Other files of the game lie there too.
    static const std::string& MainConfigsAddress();
    /// That of the player's region, unless one is forced.
    static engine::Task<std::string> ChooseFolder();

    /// The getters below are valid once this is true. It stays false when the app has to be updated first.
    bool loadComplete() const { return _loadComplete; }
    const ConfigSet& Configs() const { return _configs; }

    // From PlayerSettings.json; empty when it has none
    const std::string& ApiUrl() const { return _apiUrl; }
    const std::string& NodeUrl() const { return _nodeUrl; }
    const std::string& CompatKey() const { return _compatKey; }
    const Project::App::ConnectionPolicy& ConnectionPolicy() const { return _connectionPolicy; }
    std::optional<int32_t> GetTransportDisconnectTimeoutMs() const { return _transportDisconnectTimeoutMs; }

    void OnCreate() override { Object().KeepAcrossScenes(); }
    void OnStart() override { Load().Forget(); }

private:
    engine::Task<> Load();
    engine::Task<> Download();
    engine::Task<std::string> LoadTextFromURL(std::string configName, bool optional = false);

    std::string EmptyConfigName() const;
    void DropBrokenWeaponBalance();
    void ReadPlayerSettings();
    void ReadTransportSettings();
    void ReadConnectionPolicy();
    void ReadServiceAddresses();
    std::optional<JObjectLaunchConfig> ParseLaunchConfig() const;
    void Finish();
    void LogAllConfigs() const;

    ConfigSet _configs;
    bool _loadComplete = false;
    std::string _apiUrl;
    std::string _nodeUrl;
    std::string _compatKey;
    Project::App::ConnectionPolicy _connectionPolicy = Project::App::ConnectionPolicy::Default();
    std::optional<int32_t> _transportDisconnectTimeoutMs;
};
