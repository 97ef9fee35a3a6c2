/*
 * Works out which configuration folder, if any, replaces that of the player's region, and reads
 * the launch settings once the configuration has loaded. The choice saved on the device and the
 * build's switches meet in ForcedFolder, for this run and the next alike. ReadLaunchConfig runs
 * from OnStart, waits for the loader, and then publishes the result through a flag and an event.
 */
#include "game/config/GameLaunchConfiguration.h"

#include "game/base/addresses/URIAddresses.h"
#include "game/config/ConfigJson.h"
#include "game/config/JObjects.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/DebugMode.h"

namespace {

// The caller passes the device's choice, so the same rule answers for this run with Configs and
// for the next with NextConfigs.
std::optional<ConfigRegion> Forced(std::optional<ConfigsChoice> device) {
    const auto& build = GameLaunchSettings::Instance();
    return GameLaunchConfiguration::ForcedFolder(device, build.ForceRegion, build.ForcedRegion);
}

std::string AddressOf(ConfigRegion region) {
    switch (region) {
        case ConfigRegion::Dev: return URIAddresses::MainConfigsEditor();
        case ConfigRegion::Usa: return URIAddresses::MainConfigsProdactionUSA();
        case ConfigRegion::Ru: break;
    }
    return URIAddresses::MainConfigsProdactionRU();
}

}  // namespace

std::optional<ConfigRegion> GameLaunchConfiguration::ForcedFolder(std::optional<ConfigsChoice> device, bool buildForced,
                                                                  ConfigRegion buildFolder) {
    // Prod on the device lifts the build's force too: with a build forced to Dev, the result is
    // none and the player's region decides.
    if (device) return *device == ConfigsChoice::Dev ? std::optional(ConfigRegion::Dev) : std::nullopt;
    return buildForced ? std::optional(buildFolder) : std::nullopt;
}

bool GameLaunchConfiguration::IsRegionForced() { return Forced(LaunchOverrides::Configs()).has_value(); }

ConfigRegion GameLaunchConfiguration::ForcedRegion() {
    // When nothing is forced this still gives the build's folder, so the answer means something
    // only after IsRegionForced.
    return Forced(LaunchOverrides::Configs()).value_or(Settings().ForcedRegion);
}

// With nothing forced the optional is empty, which never equals Dev.
bool GameLaunchConfiguration::NextIsDevConfigs() { return Forced(LaunchOverrides::NextConfigs()) == ConfigRegion::Dev; }

Region GameLaunchConfiguration::ForcedDetectionRegion() {
    // Dev has no region of its own and counts as Ru.
    return ForcedRegion() == ConfigRegion::Usa ? Region::World : Region::Ru;
}

std::string GameLaunchConfiguration::GetForcedConfigsAddress() {
    if (!IsRegionForced()) {
        // Only reports the misuse. The call goes on and returns the address of the build's folder.
        engine::Log::Error(
            "[GameLaunchConfiguration] GetForcedConfigsAddress() вызван, но регион не форсирован. Проверяйте "
            "IsRegionForced перед вызовом.");
    }
    std::string address = AddressOf(ForcedRegion());
    DebugMode::Log("[GameLaunchConfiguration] GetForcedConfigsAddress: FORCE SET REGION: {}\n{}", ForcedRegion(),
                   address);
    return address;
}

engine::Task<> GameLaunchConfiguration::ReadLaunchConfig() {
    co_await engine::WaitUntil([] { return NetworkConfigLoader::Instance().loadComplete(); }, LifetimeToken());
    try {
        _showDebugConsole =
            ReadConfig<JObjectLaunchConfig>(NetworkConfigLoader::Instance().Configs().launchConfig).ShowDebugConsole;
    } catch (const engine::JsonError& error) {
        engine::Log::Error("[GameLaunchConfiguration] Error parsing LaunchConfig:\n{}", error.what());
        // The flag stays false and the event is not raised, so listeners can't take a failed read
        // for a finished one. The console setting keeps its default.
        co_return;
    }
    // Set before the event, so that a listener that asks RemoteConfigLoaded gets true.
    _remoteConfigLoaded = true;
    OnRemoteConfigLoaded.Raise();
}
