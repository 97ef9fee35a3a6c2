// How the game writes spans of time.
#pragma once

#include <string>

namespace Quorvane::StringExtensions {

/// Minutes and seconds, such as "02:05". Part of a second counts as a whole one.
std::string ToMinSecFormat(int seconds);
std::string ToMinSecFormat(float seconds);

/// As short as it can be: "5", "1:05" or "1:00:05". Part of a second counts as a whole one.
std::string ToHMSMin(int totalSeconds);
std::string ToHMSMin(float seconds);

}  // namespace Quorvane::StringExtensions
