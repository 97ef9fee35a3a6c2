// This launch's remote configuration source, and the launch settings read from it.
#pragma once

#include "game/base/inhouse/Singleton.h"
#include "game/config/GameLaunchSettings.h"
#include "game/config/LaunchOverrides.h"
#include "game/config/RegionDetector.h"

class GameLaunchConfiguration : public Quorvane::Singleton<GameLaunchConfiguration> {
public:
    static const GameLaunchSettings& Settings() { return GameLaunchSettings::Instance(); }

    /// The folder that replaces the one of the player's region. A tester's choice on the device beats the build's.
    static std::optional<ConfigRegion> ForcedFolder(std::optional<ConfigsChoice> device, bool buildForced,
                                                    ConfigRegion buildFolder);
    static bool IsRegionForced();
    static ConfigRegion ForcedRegion();
    static bool IsDevConfigs() { return IsRegionForced() && ForcedRegion() == ConfigRegion::Dev; }
    static bool NextIsDevConfigs();
    /// The player's region when a folder is forced.
    static Region ForcedDetectionRegion();
    static std::string GetForcedConfigsAddress();

    bool ShowDebugConsole() const { return _showDebugConsole; }
    /// LaunchConfig.json has been read.
    bool RemoteConfigLoaded() const { return _remoteConfigLoaded; }
    engine::Event<> OnRemoteConfigLoaded;

    void OnCreate() override { Object().KeepAcrossScenes(); }
    void OnStart() override { ReadLaunchConfig().Forget(); }

private:
    engine::Task<> ReadLaunchConfig();

    bool _showDebugConsole = false;
    bool _remoteConfigLoaded = false;
};
