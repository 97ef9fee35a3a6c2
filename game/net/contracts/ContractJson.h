// The one spelling of everything that the game, its servers and its backend say to each other: members and
// enumerations as in the records, enumerations as snake_case texts, absent members left out.
#pragma once

#include "engine/json/Records.h"

namespace Project::Contracts {

struct ContractJson {
    static constexpr int MaxDepth = 64;
    static constexpr engine::JsonDialect Dialect{.enumsAsSnakeCase = true, .writeNulls = false};

    template <class T>
    static std::string Serialize(const T& record) {
        return engine::WriteRecord(record, Dialect);
    }

    /// Keeps the exact text of RawJson members. Raises a JsonError when the text is no such record.
    template <class T>
    static T Deserialize(std::string_view json) {
        return engine::ReadRecord<T>(json, Dialect, {.maxDepth = MaxDepth});
    }

    static engine::Json ParseToken(std::string_view json) { return engine::ParseJson(json, {.maxDepth = MaxDepth}); }

    template <class T>
    static engine::Json ToToken(const T& record) {
        return engine::RecordToJson(record, Dialect);
    }

    /// Null gives a new record.
    template <class T>
    static T FromToken(const engine::Json& token) {
        return engine::RecordFromJson<T>(token, Dialect);
    }
};

struct ContractEnumConverter {
    /// "after_match" for AfterMatch.
    template <engine::DescribedEnum E>
    static std::string WireName(E value) {
        return engine::EnumSnakeName(value);
    }

    /// The value 0 for a text that no member has.
    template <engine::DescribedEnum E>
    static E ParseWireName(std::string_view text) {
        return engine::ParseEnumSnakeName<E>(text).value_or(E{});
    }
};

}  // namespace Project::Contracts
