/*
 * Moves JSON objects into and out of records through tables of RecordField, and converts the
 * simple values met on the way. ReadFields looks up the entry for a JSON member and calls its read
 * function, which comes back here for numbers, enums, times and raw parts. WriteFields puts braces
 * around WriteMembers, which goes through the table in order and writes to a JsonWriter. The
 * JsonDialect handed down decides on names, nulls, unknown members and the form of enums. A
 * refused value ends in a thrown JsonValueError.
 */
#include "engine/json/RecordFields.h"

#include "engine/text/ParseNumber.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"

#include <fmt/ranges.h>

#include <cmath>
#include <optional>

namespace engine {

namespace {

// For error messages. A text of exactly 40 UTF-16 units stays whole; a longer one is cut there and
// gets the dots.
std::string Shortened(const Json& json) {
    if (json.is_structured()) return json.is_object() ? "an object" : "an array";
    std::string text = ToText(json);
    return Utf16Length(text) > 40 ? std::string(CutUtf16(text, 40)) + "..." : text;
}

/// The whole number that is written like 3.6e6 or 7.0.
std::optional<Json> WholeFloat(const Json& json) {
    // Up to 2^53 a double holds every whole number exactly. Beyond that neighbours merge, so 1e17
    // isn't taken for an integer and ends up refused.
    constexpr double mostExact = int64_t{1} << 53;
    if (!json.is_number_float()) return std::nullopt;
    const auto value = json.get<double>();
    // Infinity fails the first test. NaN fails the second, as it differs even from itself.
    if (std::abs(value) > mostExact || value != std::trunc(value)) return std::nullopt;
    return int64_t(value);
}

[[noreturn]] void RefuseMember(std::string_view name, std::span<const RecordField> fields, const JsonDialect& dialect) {
    std::vector<std::string_view> known;
    for (const RecordField& field : fields) known.push_back(field.names[size_t(dialect.members)]);
    throw JsonValueError(fmt::format("There is no member {}, but {}", name, fmt::join(known, ", ")));
}

}  // namespace

const RecordField* FindField(std::span<const RecordField> fields, std::string_view name, const JsonDialect& dialect) {
    auto nameOf = [&](const RecordField& field) -> const std::string& { return field.names[size_t(dialect.members)]; };
    // The exact pass has to finish before case is ignored: with members id and ID, a search for ID
    // must not stop at id.
    for (auto& field : fields) {
        if (nameOf(field) == name) return &field;
    }
    if (!dialect.ignoreCase) return nullptr;
    for (auto& field : fields) {
        if (nameOf(field).size() == name.size() && EqualIgnoringCase(nameOf(field), name)) return &field;
    }
    return nullptr;
}

void ReadFields(const Json& json, void* record, std::span<const RecordField> fields, const JsonReading& reading) {
    if (!json.is_object()) RefuseValue(json, "an object", reading);
    // With ignoreCase, two JSON names such as Amount and amount can reach the same field; the one
    // visited last wins.
    for (auto& [name, value] : json.get_ref<const Json::object_t&>()) {
        const RecordField* field = FindField(fields, name, reading.dialect);
        if (!field && !reading.dialect.skipsUnknown) RefuseMember(name, fields, reading.dialect);
        // A field without read comes from a method. Its member is dropped silently even where
        // unknown members are refused, so an object from WriteFields can be read again.
        if (!field || !field->read) continue;
        // The name is a view of the key inside json, so inner must not outlive it.
        JsonReading inner{reading.dialect, reading.source, name};
        if (!value.is_null()) {
            field->read(value, record, inner);
        } else if (!reading.dialect.nullKeepsDefault && field->isPlain) {
            RefuseValue(value, "a value", inner);
        }
    }
}

void WriteFields(const void* record, std::span<const RecordField> fields, JsonWriter& writer,
                 const JsonDialect& dialect) {
    writer.StartObject();
    WriteMembers(record, fields, writer, dialect);
    writer.EndObject();
}

void WriteMembers(const void* record, std::span<const RecordField> fields, JsonWriter& writer,
                  const JsonDialect& dialect) {
    for (auto& field : fields) {
        // Asked before the key is written, because a key without a value would leave broken JSON.
        if (!dialect.writeNulls && field.isNull(record)) continue;
        writer.Key(field.names[size_t(dialect.members)]);
        field.write(record, writer, dialect);
    }
}

void RefuseValue(const Json& json, std::string_view expected, const JsonReading& reading) {
    // Items of lists and maps are read with the reading of their container, so an error in an item
    // names the member that holds the list.
    std::string_view member = reading.member.empty() ? "the document" : reading.member;
    throw JsonValueError(
        fmt::format("Value of the wrong type: {} expects {}, got {}", member, expected, Shortened(json)));
}

int64_t ReadInteger(const Json& json, int64_t least, int64_t most, const JsonReading& reading) {
    // 7.0 comes back as the integer 7 and passes through the same checks. The second call finds no
    // float, so the recursion is one level deep.
    if (const auto whole = WholeFloat(json)) return ReadInteger(*whole, least, most, reading);
    // Without this test 9223372036854775808 would wrap to a negative number and could slip past
    // the range check.
    bool isTooBig = json.is_number_unsigned() && json.get<uint64_t>() > uint64_t(std::numeric_limits<int64_t>::max());
    int64_t value = json.is_number_integer() && !isTooBig ? json.get<int64_t>() : 0;
    if (!json.is_number_integer() || isTooBig || value < least || value > most) {
        RefuseValue(json, fmt::format("a whole number from {} to {}", least, most), reading);
    }
    return value;
}

uint64_t ReadUnsigned(const Json& json, uint64_t most, const JsonReading& reading) {
    if (const auto whole = WholeFloat(json)) return ReadUnsigned(*whole, most, reading);
    // The sign is tested, not the storage type, since WholeFloat stores its results as signed.
    // Unchecked, -1 would turn into 18446744073709551615.
    bool isNegative = json.is_number_integer() && !json.is_number_unsigned() && json.get<int64_t>() < 0;
    if (!json.is_number_integer() || isNegative || json.get<uint64_t>() > most) {
        RefuseValue(json, fmt::format("a whole number from 0 to {}", most), reading);
    }
    return json.get<uint64_t>();
}

double ReadNumber(const Json& json, const JsonReading& reading) {
    if (!json.is_number()) RefuseValue(json, "a number", reading);
    return json.get<double>();
}

int64_t ReadEnum(const Json& json, std::span<const EnumMember> members, std::string_view type,
                 const JsonReading& reading) {
    if (reading.dialect.enumsAsSnakeCase) {
        // Only objects and arrays are refused in this form; a bool gives 0 just as a number does.
        if (json.is_structured()) {
            throw JsonValueError(fmt::format("Enum {} expects a string, got {}", type, json.type_name()));
        }
        if (!json.is_string()) return 0;
        const EnumMember* member = FindSnakeName(members, json.get_ref<const std::string&>());
        return member ? member->value : 0;
    }
    if (json.is_string()) {
        // Names are accepted although this dialect writes numbers. A number needn't belong to a
        // described member, only fit into 32 bits.
        if (auto* member = FindEnumMember(members, json.get_ref<const std::string&>(), true)) return member->value;
        RefuseValue(json, fmt::format("a member of {}", type), reading);
    }
    return ReadInteger(json, std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max(), reading);
}

void WriteEnum(int64_t value, std::span<const EnumMember> members, JsonWriter& writer, const JsonDialect& dialect) {
    if (!dialect.enumsAsSnakeCase) return writer.Integer(value);
    writer.Text(SnakeNameOf(members, value));
}

UtcTime ReadTime(const Json& json, const JsonReading& reading) {
    std::optional<UtcTime> time;
    // Other JSON types leave time unset and so share the error for an unreadable text.
    if (json.is_string()) time = ParseIsoTime(json.get_ref<const std::string&>());
    if (!time) RefuseValue(json, "a date", reading);
    return *time;
}

void WriteTime(UtcTime time, JsonWriter& writer) { writer.Text(IsoTime(time)); }

RawJson ReadRaw(const Json& json, const JsonReading& reading) {
    // Objects and arrays are copied from the source text. A tree that was handed over without its
    // source goes through ToText instead.
    if (json.is_structured() && reading.source) return {std::string(reading.source->TextOf(json))};
    return {ToText(json)};
}

int64_t ParseIntegerKey(std::string_view key, const JsonReading& reading) {
    const auto value = ParseNumber<int64_t>(key);
    if (!value) RefuseValue(Json(key), "whole numbers as names", reading);
    return *value;
}

int64_t ParseEnumKey(std::string_view key, std::span<const EnumMember> members, const JsonReading& reading) {
    // The name is tried first, then the number. An unknown name is refused here, whereas as a
    // value under enumsAsSnakeCase it would read as 0.
    if (const EnumMember* member = FindEnumMember(members, key, true)) return member->value;
    return ParseIntegerKey(key, reading);
}

}  // namespace engine
