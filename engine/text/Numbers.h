// Numbers as players and logs read them, the same in every language.
#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The double whose shortest text equals the float's: 0.1 for 0.1f, where a plain cast gives 0.10000000149011612. It
/// converts back to the same float.
double ShortNumber(float value);

/// Takes patterns such as "0", "00", "0.0", "0.##": a zero is always written, a hash only where a digit is needed.
/// Halves are rounded away from zero as they read in decimals, so 2.675 in "0.00" is 2.68.
std::string FormatNumber(double value, std::string_view pattern);
std::string FormatNumber(float value, std::string_view pattern);

}  // namespace engine
