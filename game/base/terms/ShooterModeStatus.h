// The phase of a shooter room's match.
#pragma once

#include <boost/describe/enum.hpp>

enum class ShooterModeStatus { None, Voting, GameStartPause, GameRun, GameKillPause, GameFinish };
BOOST_DESCRIBE_ENUM(ShooterModeStatus, None, Voting, GameStartPause, GameRun, GameKillPause, GameFinish)
