// Formatting and parsing of timestamps.
#pragma once

#include "engine/frame/Time.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Year 1, also written for a date that was never set.
inline constexpr UtcTime EarliestTime{std::chrono::sys_days{std::chrono::year{1} / 1 / 1}};
inline constexpr UtcTime LatestTime{std::chrono::sys_days{std::chrono::year{10000} / 1 / 1} - Ticks{1}};

/// "2026-01-31T08:05:09.25Z"; the earliest time has no zone.
std::string IsoTime(UtcTime time);
/// Without a zone the text counts as UTC.
std::optional<UtcTime> ParseIsoTime(std::string_view text);

/// Takes yyyy, MM, dd, HH, mm, ss and fff; letters in single quotes are literal.
std::string FormatTime(UtcTime time, std::string_view pattern);
/// In the player's time zone. None for a time that the system cannot convert.
std::optional<std::string> FormatLocalTime(UtcTime time, std::string_view pattern);

int64_t UnixMilliseconds(UtcTime time);
/// Clamped to the earliest and the latest time.
UtcTime FromUnixMilliseconds(int64_t milliseconds);

}  // namespace engine
