// Reads the parts of version 2 saves. Each part may be JSON or a string containing JSON, and what cannot be read counts
// as missing. Include this in source files only.
#pragma once

#include "engine/json/Records.h"
#include "game/base/terms/WeaponId.h"

class LegacySaveJson {
public:
    static std::optional<engine::Json> ReadFragment(const engine::Json& source, const std::string& name);

    /// A default-constructed T if the part is missing or malformed.
    template <class T>
    static T ReadFragment(const engine::Json& source, const std::string& name) {
        try {
            if (auto fragment = ReadFragment(source, name)) return engine::RecordFromJson<T>(*fragment, Dialect);
        } catch (const engine::JsonError& error) {
            engine::Log::Warning("[LegacySaveJson] Fragment '{}' did not match its expected shape: {}", name,
                                 error.what());
        }
        return {};
    }

    /// A list's strings, with numbers as text; empty if there is no list. Throws a JsonValueError for any other entry.
    static std::vector<std::string> ReadTexts(const engine::Json& source, const std::string& name);

    /// The earliest time when the text is not a date.
    static engine::UtcTime ParseUtcDateTime(const std::string& text);
    /// None also for WeaponKey::None.
    static std::optional<WeaponKey> TryParseWeaponKey(std::string_view text);
    /// From "M16|Standard", or an object with both keys.
    static std::optional<WeaponId> TryParseWeaponId(const engine::Json& token);
    static std::optional<WeaponId> TryBuildWeaponId(std::string_view weaponKey, std::string_view skinKey);

private:
    static constexpr engine::JsonDialect Dialect{.members = engine::Naming::PascalCase};
};
