// Build-time switches.
#pragma once

#include <boost/describe/enum.hpp>

#include <string>

/// A folder of the remote configuration.
enum class ConfigRegion { Dev, Ru, Usa };
BOOST_DESCRIBE_ENUM(ConfigRegion, Dev, Ru, Usa)

struct GameLaunchSettings {
    static constexpr const char* ResourceName = "GameLaunchSettings";

    bool ForceDebugConsole = false;  ///< whatever the remote configuration says
    bool ForceRegion = false;        ///< takes the configuration from ForcedRegion, not from the player's region
    ConfigRegion ForcedRegion = ConfigRegion::Dev;
    bool StartAgentBridge = false;
    std::string PasswordSha256;  ///< of the QA window, as 64 hex digits; without one no password opens it

    static const GameLaunchSettings& Instance();
    /// Before the first scene.
    static void Preload() { Instance(); }
};
