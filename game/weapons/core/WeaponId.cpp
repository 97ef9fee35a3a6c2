/*
 * Converts weapon ids to and from their "WeaponKey | SkinKey" text. Parse checks the separator
 * before it looks at the key, and reports bad text as engine::JsonValueError.
 */
#include "game/weapons/core/WeaponId.h"

#include "engine/json/Json.h"
#include "engine/text/Unicode.h"

#include <charconv>

namespace {

/// A number stands for its key even when no weapon has it (yet).
std::optional<WeaponKey> ParseKey(std::string_view text) {
    if (auto key = engine::ParseEnum<WeaponKey>(text, /*ignoreCase*/ true)) return key;
    std::string_view digits = text;
    // from_chars takes a minus but no plus, so one leading plus is cut off: "+5" gives 5. "+-5"
    // keeps its plus and is refused instead of being read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    int32_t number = 0;
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), number);
    // The number must fill the whole text and fit an int32_t, so "12a" and "3000000000" both fail.
    if (error != std::errc() || end != digits.end()) return std::nullopt;
    return WeaponKey(number);
}

}  // namespace

std::string WeaponId::ToString() const { return fmt::format("{} | {}", weaponKey, skinKey); }

WeaponId WeaponId::Parse(std::string_view text) {
    size_t bar = text.find('|');
    if (bar == std::string_view::npos || text.find('|', bar + 1) != std::string_view::npos) {
        throw engine::JsonValueError(
            fmt::format("Invalid WeaponId format: '{}'. Expected 'WeaponKey | SkinKey'.", text));
    }
    std::string_view name = engine::Trim(text.substr(0, bar));
    std::optional<WeaponKey> key = ParseKey(name);
    if (!key) throw engine::JsonValueError(fmt::format("Unknown WeaponKey '{}'.", name));
    return {*key, std::string(engine::Trim(text.substr(bar + 1)))};
}

std::string WeaponIdIndex::ToString() const { return fmt::format("{} | {}", weaponKey, skinIndex); }
