/*
 * Reads a version part by part and rejects it whole if one part is bad. Numbers are compared from
 * the left, so 1.10 is newer than 1.9, and 1.4 equals 1.4.0.
 */
#include "game/config/AppVersion.h"

#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"

namespace {

std::optional<int32_t> ParsePart(std::string_view text) {
    text = engine::Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto number = engine::ParseNumber<int32_t>(text);
    if (!number || *number < 0) return {};
    return number;
}

}  // namespace

std::optional<AppVersion> AppVersion::Parse(std::string_view text) {
    AppVersion version;
    for (int32_t& part : version.parts) {
        const size_t dot = text.find('.');
        auto number = ParsePart(text.substr(0, dot));
        if (!number) return {};
        part = *number;
        // The last part has no dot after it: 1.4 returns here in the second round, as 1, 4, 0, 0.
        if (dot == std::string_view::npos) return version;
        text.remove_prefix(dot + 1);
    }
    // Reached when a dot follows the fourth part.
    return {};  // too many parts
}

bool AppVersion::IsNewer(std::string_view candidate, std::string_view current) {
    const auto a = Parse(candidate), b = Parse(current);
    return a && b && *a > *b;
}
