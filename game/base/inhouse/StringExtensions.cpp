/*
 * Turns a number of seconds into clock text. The float overloads round up to whole seconds and
 * pass the result to the int ones, which split it by division and remainder.
 */
#include "game/base/inhouse/StringExtensions.h"

#include "engine/math/Rounding.h"

#include <fmt/format.h>

#include <cmath>

namespace Quorvane {

namespace {

// Rounding up keeps a countdown from reading 0 while time is left: 0.2 becomes 1.
int WholeSeconds(float seconds) { return engine::ToWhole<int>(std::ceil(seconds)); }

}  // namespace

// Minutes run on past 59, as there is no hours part: 3725 gives "62:05".
std::string StringExtensions::ToMinSecFormat(int seconds) {
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}
std::string StringExtensions::ToMinSecFormat(float seconds) { return ToMinSecFormat(WholeSeconds(seconds)); }

std::string StringExtensions::ToHMSMin(int totalSeconds) {
    int hours = totalSeconds / 3600;
    int minutes = totalSeconds % 3600 / 60;
    int seconds = totalSeconds % 60;
    if (hours > 0) return fmt::format("{}:{:02}:{:02}", hours, minutes, seconds);
    if (minutes > 0) return fmt::format("{}:{:02}", minutes, seconds);
    return fmt::format("{}", seconds);
}
std::string StringExtensions::ToHMSMin(float seconds) { return ToHMSMin(WholeSeconds(seconds)); }

}  // namespace Quorvane
