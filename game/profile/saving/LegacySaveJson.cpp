/*
 * Turns loosely typed save data into typed values, with an empty result or a fallback for most of
 * what does not fit. ReadFragment unwraps a part, and ReadTexts builds on it. Weapon ids may come
 * as text or as an object, but both forms end in TryBuildWeaponId, so the same checks apply to
 * them.
 */
#include "game/profile/saving/LegacySaveJson.h"

#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"

#include <iomanip>
#include <sstream>

using engine::Json;

namespace {

/// The American and Russian date formats of saves from before there was one fixed format.
std::optional<engine::UtcTime> ParseLocalDate(const std::string& text) {
    // The 12-hour pattern must come before the 24-hour one. Text left over after a match is not
    // checked, so the latter would also take "1/2/2020 3:04:05 PM", as three in the morning.
    for (const char* pattern : {"%m/%d/%Y %I:%M:%S %p", "%m/%d/%Y %H:%M:%S", "%d.%m.%Y %H:%M:%S"}) {
        std::tm time{};
        std::istringstream stream(text);
        stream.imbue(std::locale::classic());
        if (!(stream >> std::get_time(&time, pattern))) continue;
        std::chrono::year_month_day date{std::chrono::year(time.tm_year + 1900), std::chrono::month(time.tm_mon + 1),
                                         std::chrono::day(time.tm_mday)};
        // The fields are parsed one by one, so 02/31/2020 gets this far, and only this check of
        // the whole date rejects it.
        if (!date.ok()) continue;
        return std::chrono::sys_days(date) + std::chrono::hours(time.tm_hour) + std::chrono::minutes(time.tm_min) +
               std::chrono::seconds(time.tm_sec);
    }
    return std::nullopt;
}

}  // namespace

std::optional<Json> LegacySaveJson::ReadFragment(const Json& source, const std::string& name) {
    const Json* value = engine::Find(source, name);
    if (!value || value->is_null()) return std::nullopt;
    // A part that is already JSON is returned as it is. Only a string is parsed, and only once.
    if (!value->is_string()) return std::make_optional(*value);
    auto& text = value->get_ref<const std::string&>();
    if (engine::IsBlank(text)) return std::nullopt;
    try {
        return engine::ParseJson(text);
    } catch (const engine::JsonSyntaxError& error) {
        engine::Log::Warning("[LegacySaveJson] Fragment '{}' is not valid JSON and was skipped: {}", name,
                             error.what());
        return std::nullopt;
    }
}

std::vector<std::string> LegacySaveJson::ReadTexts(const Json& source, const std::string& name) {
    auto fragment = ReadFragment(source, name);
    if (!fragment || !fragment->is_array()) return {};
    std::vector<std::string> texts;
    for (const Json& entry : *fragment) {
        // Null entries are skipped, so positions in the result may differ from those in the list.
        // A nested list or object throws instead of being dropped.
        if (entry.is_structured()) throw engine::JsonValueError(name + " has an entry that is not text");
        if (!entry.is_null()) texts.push_back(entry.is_string() ? entry.get<std::string>() : engine::ToText(entry));
    }
    return texts;
}

engine::UtcTime LegacySaveJson::ParseUtcDateTime(const std::string& text) {
    if (auto time = engine::ParseIsoTime(engine::Trim(text))) return *time;
    return ParseLocalDate(text).value_or(engine::EarliestTime);
}

std::optional<WeaponKey> LegacySaveJson::TryParseWeaponKey(std::string_view text) {
    auto key = WeaponId::TryParseKey(text);
    // Text that could not be parsed gives an empty key, which does not equal None and is passed on
    // as empty.
    return key == WeaponKey::None ? std::nullopt : key;
}

std::optional<WeaponId> LegacySaveJson::TryParseWeaponId(const Json& token) {
    if (token.is_string()) {
        const auto& text = token.get_ref<const std::string&>();
        const size_t bar = text.find('|');
        // Needs exactly one bar: "M16|Standard" splits into "M16" and "Standard", while "M16" and
        // "M16|Standard|2" are rejected.
        if (bar == std::string::npos || text.find('|', bar + 1) != std::string::npos) return std::nullopt;
        return TryBuildWeaponId(text.substr(0, bar), text.substr(bar + 1));
    }
    const auto read = [&](const char* name, const char* otherName) -> std::string {
        for (const char* member : {name, otherName}) {
            const Json* value = engine::Find(token, member);
            // A value under the first name that is not a string does not end the search; the other
            // spelling is still tried.
            if (value && value->is_string()) return value->get<std::string>();
        }
        return "";
    };
    return TryBuildWeaponId(read("weaponKey", "WeaponKey"), read("skinKey", "SkinKey"));
}

std::optional<WeaponId> LegacySaveJson::TryBuildWeaponId(std::string_view weaponKey, std::string_view skinKey) {
    const auto key = TryParseWeaponKey(weaponKey);
    if (!key || engine::IsBlank(skinKey)) return std::nullopt;
    return WeaponId{*key, std::string(engine::Trim(skinKey))};
}
