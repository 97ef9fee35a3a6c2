// Records to JSON and back. A record is a class whose members are described once:
//
//     struct Price {
//         int32_t amount = 0;
//         std::optional<std::string> currency;
//     };
//     BOOST_DESCRIBE_STRUCT(Price, (), (amount, currency))
//
//     constexpr JsonDialect shopJson{.members = Naming::SnakeCase};
//     std::string text = WriteRecord(price, shopJson);
//     Price price = ReadRecord<Price>(text, shopJson);
//
// Members may be numbers, bools, strings, described enumerations, UtcTime, RawJson, Json, further records, and
// optionals, pointers, lists and maps of these. A class with ToString() and a static Parse(std::string_view) is written
// as a string, also as the key of a map. A described method without arguments is written as a member and never read.
//
// A record with a member that isn't described doesn't compile, unless it has a constructor: that is the way out for
// what isn't meant to be saved. Events needn't be described.
#pragma once

#include "engine/json/JsonWriter.h"
#include "engine/json/RawJson.h"
#include "engine/json/RecordFields.h"

namespace engine {

template <class T>
std::string WriteRecord(const T& value, const JsonDialect& dialect) {
    std::string text;
    JsonTextWriter writer(text);
    WriteValue(value, writer, dialect);
    return text;
}

template <class T>
Json RecordToJson(const T& value, const JsonDialect& dialect) {
    JsonTreeWriter writer;
    WriteValue(value, writer, dialect);
    return writer.Take();
}

/// Null gives a default-constructed record. A mismatch throws JsonValueError.
template <class T>
T RecordFromJson(const Json& json, const JsonDialect& dialect) {
    T value{};
    if (!json.is_null()) ReadValue(json, value, {dialect});
    return value;
}

/// As RecordFromJson. RawJson members get the exact text of their value.
template <class T>
T ReadRecord(std::string_view text, const JsonDialect& dialect, const JsonRules& rules = {}) {
    JsonSource source(text, rules);
    T value{};
    if (!source.Root().is_null()) ReadValue(source.Root(), value, {dialect, &source});
    return value;
}

}  // namespace engine
