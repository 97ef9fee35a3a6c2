// The switches that a build is made with.
#pragma once

#include <boost/describe/enum.hpp>

/// A folder of the remote configuration.
enum class ConfigRegion { Dev, Ru, Usa };
BOOST_DESCRIBE_ENUM(ConfigRegion, Dev, Ru, Usa)

struct GameLaunchSettings {
    static constexpr const char* ResourceName = "GameLaunchSettings";

    bool ForceDebugConsole = false;  ///< whatever the remote configuration says
    bool ForceRegion = false;        ///< takes the configuration from ForcedRegion, not from the player's region
    ConfigRegion ForcedRegion = ConfigRegion::Dev;
    bool StartAgentBridge = false;

    static const GameLaunchSettings& Instance();
    /// Before the first scene.
    static void Preload() { Instance(); }
};
