/*
 * Formats the planned end of maintenance in local time, and returns nothing when it is absent, not
 * positive or beyond the range of dates.
 */
#include "game/net/realtime/MaintenanceInfo.h"

#include "engine/text/TimeText.h"

namespace Project::Net::Realtime {

std::optional<std::string> MaintenanceInfo::LocalUntil(std::string_view pattern) const {
    if (!untilAt || *untilAt <= 0) return std::nullopt;
    engine::UtcTime end = engine::FromUnixMilliseconds(*untilAt);
    if (engine::UnixMilliseconds(end) != *untilAt) return std::nullopt;  // out of range for a date
    return engine::FormatLocalTime(end, pattern);
}

}  // namespace Project::Net::Realtime
