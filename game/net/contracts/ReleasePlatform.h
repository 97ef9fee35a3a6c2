// The platforms that the app is built for.
#pragma once

#include <boost/describe/enum.hpp>

namespace Project::Contracts {

enum class ReleasePlatform { Unknown, Gamepush, Playgama, Android, Discord, Web, Probe };
BOOST_DESCRIBE_ENUM(ReleasePlatform, Unknown, Gamepush, Playgama, Android, Discord, Web, Probe)

}  // namespace Project::Contracts
