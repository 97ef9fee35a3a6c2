/*
 * Formats numbers by a pattern of zeros and hashes, rounding first and trimming zeros afterwards.
 * A float passes through ShortNumber, so that its short decimal form decides the rounding.
 */
#include "engine/text/Numbers.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <iterator>

namespace engine {

double ShortNumber(float value) {
    char digits[32];
    char* end = std::to_chars(digits, std::end(digits), value).ptr;
    double number = value;
    std::from_chars(digits, end, number);
    // NaN is unequal to itself and so takes the fallback.
    return float(number) == value ? number : value;
}

std::string FormatNumber(double value, std::string_view pattern) {
    size_t point = std::min(pattern.find('.'), pattern.size());
    std::string_view whole = pattern.substr(0, point), decimals = pattern.substr(point);
    auto most = int(decimals.size()) - (decimals.empty() ? 0 : 1);
    auto least = std::count(decimals.begin(), decimals.end(), '0');
    auto wholeDigits = std::count(whole.begin(), whole.end(), '0');

    double scale = std::pow(10.0, most);
    // For 1.005 in "0.00" the product is 100.49999999999999; 15 digits make it 100.5, which ends
    // as 1.01. From 1e15 on, whole digits would be lost.
    if (std::isfinite(value) && std::abs(value) * scale < 1e15) {
        // Round to 15 digits first, as printed: beyond them an exact half may be off by one bit.
        value = std::round(std::strtod(fmt::format("{:.15g}", value * scale).c_str(), nullptr)) / scale;
    }
    std::string text = fmt::format("{:.{}f}", std::abs(value), most);
    // In "0.0#" the number 1 is first "1.00"; only one zero may go, which leaves "1.0".
    if (most > least) text.erase(std::max(text.find_last_not_of('0') + 1, text.size() - (most - least)));
    if (text.ends_with('.')) text.pop_back();
    size_t written = std::min(text.find('.'), text.size());
    if (written < size_t(wholeDigits)) text.insert(0, wholeDigits - written, '0');
    // Rounding turns -0.4 in "0" into negative zero, which isn't below 0 and gets no sign.
    return value < 0 ? "-" + text : text;
}

std::string FormatNumber(float value, std::string_view pattern) { return FormatNumber(ShortNumber(value), pattern); }

}  // namespace engine
