// Duration formatting.
#pragma once

#include <string>

namespace Quorvane::StringExtensions {

/// Minutes and seconds, such as "02:05". Fractions of a second round up.
std::string ToMinSecFormat(int seconds);
std::string ToMinSecFormat(float seconds);

/// The shortest form: "5", "1:05" or "1:00:05". Fractions of a second round up.
std::string ToHMSMin(int totalSeconds);
std::string ToHMSMin(float seconds);

}  // namespace Quorvane::StringExtensions
