// The JSON format shared by the game, its servers and the backend: members and enums as in the records, enum values as
// snake_case strings, absent members omitted.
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

    /// Keeps the exact text of RawJson members. Throws a JsonError if the text doesn't match T.
    template <class T>
    static T Deserialize(std::string_view json) {
        return engine::ReadRecord<T>(json, Dialect, {.maxDepth = MaxDepth});
    }

    static engine::Json ParseToken(std::string_view json) { return engine::ParseJson(json, {.maxDepth = MaxDepth}); }

    template <class T>
    static engine::Json ToToken(const T& record) {
        return engine::RecordToJson(record, Dialect);
    }

    /// Null gives a default-constructed record.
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

    /// The value 0 for an unknown name.
    template <engine::DescribedEnum E>
    static E ParseWireName(std::string_view text) {
        return engine::ParseEnumSnakeName<E>(text).value_or(E{});
    }
};

}  // namespace Project::Contracts
