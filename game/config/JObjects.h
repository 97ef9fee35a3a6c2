// What the game reads of its remote configuration files. What a file leaves out keeps its default.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>

/// PlayerSettings.json, beside the addresses of the backend and the connection policy.
struct JObjectPlayerSettings {
    std::optional<int32_t> DisconnectTimeoutMS;
};
BOOST_DESCRIBE_STRUCT(JObjectPlayerSettings, (), (DisconnectTimeoutMS))

/// LaunchConfig.json
struct JObjectLaunchConfig {
    bool ShowDebugConsole = false;
    std::string AndroidMinVersion;
    std::string AndroidTargetVersion;
    std::string AndroidStoreUrl;
};
BOOST_DESCRIBE_STRUCT(JObjectLaunchConfig, (),
                      (ShowDebugConsole, AndroidMinVersion, AndroidTargetVersion, AndroidStoreUrl))
