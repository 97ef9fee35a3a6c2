// Reads the parts of version 2 saves. Each part may stand there as JSON or as a text that holds JSON, and what cannot
// be read counts as missing. Include this in source files only.
#pragma once

#include "engine/json/Records.h"
#include "game/base/terms/WeaponId.h"

class LegacySaveJson {
public:
    static std::optional<engine::Json> ReadFragment(const engine::Json& source, const std::string& name);

    /// As T's constructor leaves it when the part is missing or has another shape.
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

    /// The texts of a list; empty when there is no list. Raises a JsonValueError for an entry that is no text.
    static std::vector<std::string> ReadTexts(const engine::Json& source, const std::string& name);

    /// The earliest time when the text is no date.
    static engine::UtcTime ParseUtcDateTime(const std::string& text);
    /// None also for WeaponKey::None.
    static std::optional<WeaponKey> TryParseWeaponKey(std::string_view text);

private:
    static constexpr engine::JsonDialect Dialect{.members = engine::Naming::PascalCase};
};
