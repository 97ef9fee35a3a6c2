// A player's choice not to see the notice about signing in again. Nothing reads or stores it yet.
#pragma once

#include "engine/text/TimeText.h"

#include <boost/describe/class.hpp>

struct LoginNotificationData {
    engine::UtcTime dateLastDontShowAgain = engine::EarliestTime;
    bool dontShowAgain = false;
};
BOOST_DESCRIBE_STRUCT(LoginNotificationData, (), (dateLastDontShowAgain, dontShowAgain))
