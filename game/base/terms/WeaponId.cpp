/*
 * Converts a weapon and its skin to text and back. Parse splits the text at its bar, trims both
 * halves and reads the first through TryParseKey.
 */
#include "game/base/terms/WeaponId.h"

#include "engine/json/Json.h"
#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"

std::optional<WeaponKey> WeaponId::TryParseKey(std::string_view text) {
    text = engine::Trim(text);
    if (auto key = engine::ParseEnum<WeaponKey>(text, /*ignoreCase*/ true)) return key;
    // One leading plus is dropped, so "+8" gives M16. In "+-8" it stays, or the rest would pass as
    // -8.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    if (const auto number = engine::ParseNumber<int32_t>(text)) return WeaponKey(*number);
    return std::nullopt;
}

std::string WeaponId::ToString() const { return fmt::format("{} | {}", weaponKey, skinKey); }

WeaponId WeaponId::Parse(std::string_view text) {
    size_t bar = text.find('|');
    // A second bar is refused, so a skin key must not contain one.
    if (bar == std::string_view::npos || text.find('|', bar + 1) != std::string_view::npos) {
        throw engine::JsonValueError(
            fmt::format("Invalid WeaponId format: '{}'. Expected 'WeaponKey | SkinKey'.", text));
    }
    std::string_view name = engine::Trim(text.substr(0, bar));
    std::optional<WeaponKey> key = TryParseKey(name);
    if (!key) throw engine::JsonValueError(fmt::format("Unknown WeaponKey '{}'.", name));
    // The skin is not checked here: "M16 |" gives an empty skin key.
    return {*key, std::string(engine::Trim(text.substr(bar + 1)))};
}

std::string WeaponIdIndex::ToString() const { return fmt::format("{} | {}", weaponKey, skinIndex); }
