// The time in which a new player is lent weapons.
#pragma once

#include "game/profile/DateTimeUts.h"

#include <fmt/format.h>
#include <boost/describe/class.hpp>

struct NewPlayerBonusData {
    engine::UtcTime expirationDate = DateTimeUts::Zero;
    bool isActive = false;  ///< granted, and not yet taken back

    bool IsPeriodActive() const { return DateTimeUts::Now() < expirationDate; }
    std::string ToString() const {
        return fmt::format("IsPeriodActive: {}\nIsActive: {}\nExpirationDate: {}\n", IsPeriodActive(), isActive,
                           engine::IsoTime(expirationDate));
    }
};
BOOST_DESCRIBE_STRUCT(NewPlayerBonusData, (), (expirationDate, isActive, IsPeriodActive))
