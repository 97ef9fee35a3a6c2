// What the player waits for.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

enum class SplashStage : int32_t { Startup, Connection, Reconnection, MapLoad };
BOOST_DESCRIBE_ENUM(SplashStage, Startup, Connection, Reconnection, MapLoad)
