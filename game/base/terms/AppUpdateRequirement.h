// App update types.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

enum class AppUpdateRequirement : int32_t { None, Optional, Required };
BOOST_DESCRIBE_ENUM(AppUpdateRequirement, None, Optional, Required)

/// What the store knows of a newer version.
enum class PlayUpdateAvailability : int32_t { Unknown, Unavailable, Available };
BOOST_DESCRIBE_ENUM(PlayUpdateAvailability, Unknown, Unavailable, Available)

/// How an update was begun.
enum class AppUpdateLaunchFlow : int32_t {
    InApp,
    Store,  ///< the app's page was opened
    Failed,
};
BOOST_DESCRIBE_ENUM(AppUpdateLaunchFlow, InApp, Store, Failed)
