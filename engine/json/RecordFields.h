// JSON conversion for each kind of member. Use it through Records.h.
#pragma once

#include "engine/core/ForgottenMembers.h"
#include "engine/core/TypeName.h"
#include "engine/frame/Time.h"
#include "engine/json/JsonWriter.h"
#include "engine/json/RawJson.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Names.h"
#include "engine/text/Numbers.h"

#include <boost/describe/class.hpp>
#include <boost/describe/members.hpp>

#include <array>
#include <functional>
#include <limits>
#include <memory>
#include <span>

namespace engine {

/// The JSON conventions of one protocol or file format.
struct JsonDialect {
    Naming members = Naming::AsDeclared;
    bool ignoreCase = true;         ///< a member's name may differ in case when the exact one is missing
    bool enumsAsSnakeCase = false;  ///< otherwise they are numbers. Unknown texts and all numbers read as value 0
    bool writeNulls = true;
    // Concerns the members of records. Null items in lists and maps follow rules of their own in
    // ReadValue.
    bool nullKeepsDefault = true;  ///< otherwise null is refused where a plain number or bool is expected
    bool skipsUnknown = true;      ///< otherwise unknown members are rejected
};

// What a read hands down from value to value. It owns nothing: the dialect, the source and the
// text behind member have to outlive the read.
struct JsonReading {
    const JsonDialect& dialect;
    const JsonSource* source = nullptr;
    std::string_view member = {};  ///< named in errors
};

// One member of a record with its type erased, so that ReadFields and WriteFields needn't be
// templates. The functions cast the void pointer straight back to the class whose FieldsOf made
// the table, so record must point to exactly that class, not to a base of it.
struct RecordField {
    std::array<std::string, 4> names;  ///< by Naming
    /// Null for a field backed by a method.
    void (*read)(const Json& json, void* record, const JsonReading& reading) = nullptr;
    void (*write)(const void* record, JsonWriter& writer, const JsonDialect& dialect) = nullptr;
    bool (*isNull)(const void* record) = nullptr;
    bool isPlain = false;  ///< a number or bool, which can't be null
};

// Members missing in the JSON leave the record as it is, and a throw midway leaves the earlier
// members overwritten. That is why ReadValue passes a fresh record.
void ReadFields(const Json& json, void* record, std::span<const RecordField> fields, const JsonReading& reading);
void WriteFields(const void* record, std::span<const RecordField> fields, JsonWriter& writer,
                 const JsonDialect& dialect);
/// The members alone, without the object's braces.
void WriteMembers(const void* record, std::span<const RecordField> fields, JsonWriter& writer,
                  const JsonDialect& dialect);
/// The field that a member of this name belongs to; null when the record knows none.
const RecordField* FindField(std::span<const RecordField> fields, std::string_view name, const JsonDialect& dialect);

// Never returns, so the code after a failed test can rely on the condition it tested.
[[noreturn]] void RefuseValue(const Json& json, std::string_view expected, const JsonReading& reading);
// Both bounds are inclusive. ReadValue passes the limits of the target type, which keeps its
// narrowing cast lossless.
int64_t ReadInteger(const Json& json, int64_t least, int64_t most, const JsonReading& reading);
uint64_t ReadUnsigned(const Json& json, uint64_t most, const JsonReading& reading);
double ReadNumber(const Json& json, const JsonReading& reading);
int64_t ReadEnum(const Json& json, std::span<const EnumMember> members, std::string_view type,
                 const JsonReading& reading);
void WriteEnum(int64_t value, std::span<const EnumMember> members, JsonWriter& writer, const JsonDialect& dialect);
UtcTime ReadTime(const Json& json, const JsonReading& reading);
void WriteTime(UtcTime time, JsonWriter& writer);
RawJson ReadRaw(const Json& json, const JsonReading& reading);
int64_t ParseIntegerKey(std::string_view key, const JsonReading& reading);
int64_t ParseEnumKey(std::string_view key, std::span<const EnumMember> members, const JsonReading& reading);

template <class T>
concept DescribedRecord = boost::describe::has_describe_members<T>::value;

// Tested before Nullable and DescribedRecord in ReadValue and WriteValue, so a described class
// that has both methods becomes a string, not an object.
template <class T>
concept TextValue = requires(const T& value, std::string_view text) {
    { value.ToString() } -> std::convertible_to<std::string>;
    { T::Parse(text) } -> std::convertible_to<T>;
};

// Matches std::optional, std::unique_ptr and std::shared_ptr. A raw pointer has no reset() and
// doesn't match.
template <class T>
concept Nullable = requires(T& value) {
    *value;
    value.reset();
};

template <class T>
concept MapLike = requires { typename T::mapped_type; };

// Declared ahead because the functions made by MakeField call these two, which in turn reach
// MakeField through FieldsOf. This circle is what lets records nest.
template <class T>
void ReadValue(const Json& json, T& value, const JsonReading& reading);
template <class T>
void WriteValue(const T& value, JsonWriter& writer, const JsonDialect& dialect);

// 0, false, an empty string and an empty list aren't null, so they are written even with
// writeNulls off.
template <class T>
bool IsNull(const T& value) {
    if constexpr (Nullable<T>) return !value;
    if constexpr (std::is_same_v<T, Json>) return value.is_null();
    return false;
}

// D is a Boost.Describe descriptor: a name and a pointer to a data member or a method. The lambdas
// must not capture anything, or they would no longer convert to the plain function pointers of
// RecordField.
template <class T, class D>
RecordField MakeField() {
    RecordField field;
    // The dialect's Naming value is the index into this array, so the order here has to match the
    // order of that enumeration.
    field.names = {D::name, CamelCase(D::name), PascalCase(D::name), SnakeCase(D::name)};
    field.write = [](const void* record, JsonWriter& writer, const JsonDialect& dialect) {
        // std::invoke reads a data member or calls a method with the same expression. The record
        // is const here, so a described method has to be const too.
        WriteValue(std::invoke(D::pointer, *static_cast<const T*>(record)), writer, dialect);
    };
    // For a method this is a further call: with writeNulls off it runs once here and once more in
    // write.
    field.isNull = [](const void* record) { return IsNull(std::invoke(D::pointer, *static_cast<const T*>(record))); };
    if constexpr (std::is_member_object_pointer_v<decltype(D::pointer)>) {
        field.read = [](const Json& json, void* record, const JsonReading& reading) {
            ReadValue(json, static_cast<T*>(record)->*D::pointer, reading);
        };
        // Enums are scalar types too, so with nullKeepsDefault off a null is refused for them as
        // it is for numbers and bools.
        field.isPlain = std::is_scalar_v<std::remove_cvref_t<decltype(std::declval<T&>().*D::pointer)>>;
    }
    return field;
}

template <DescribedRecord T>
std::span<const RecordField> FieldsOf() {
    static_assert(!ForgetsMember<T>, "Name every member in BOOST_DESCRIBE_STRUCT, or give the record a constructor");
    using namespace boost::describe;
    using Data = describe_members<T, mod_any_access | mod_inherited>;
    using Computed = describe_members<T, mod_any_access | mod_inherited | mod_function>;
    // Built at the first call for T and then kept, so the returned span stays valid. The lambda
    // only serves to unpack both type lists. Data members come before methods, which is also their
    // order in the written object.
    static const auto fields = []<template <class...> class List, class... D, class... C>(List<D...>, List<C...>) {
        return std::array<RecordField, sizeof...(D) + sizeof...(C)>{MakeField<T, D>()..., MakeField<T, C>()...};
    }(Data{}, Computed{});
    return fields;
}

// Names in a JSON object are text, so the number 12 becomes "12". Enum keys go through EnumName
// whatever enumsAsSnakeCase says.
template <class K>
std::string WriteKey(const K& key) {
    if constexpr (DescribedEnum<K>) {
        return EnumName(key);
    } else if constexpr (std::is_integral_v<K>) {
        return std::to_string(key);
    } else if constexpr (TextValue<K>) {
        return key.ToString();
    } else {
        return key;
    }
}

// Undoes WriteKey, so the branches of both have to pair up. A key type that fits none of the first
// three must convert from and to std::string.
template <class K>
K ReadKey(const std::string& key, const JsonReading& reading) {
    if constexpr (DescribedEnum<K>) {
        return K(ParseEnumKey(key, MembersOf<K>(), reading));
    } else if constexpr (std::is_integral_v<K>) {
        return K(ParseIntegerKey(key, reading));
    } else if constexpr (TextValue<K>) {
        return K::Parse(key);
    } else {
        return key;
    }
}

// The first branch that fits the type is compiled, so their order matters: bool counts as unsigned
// and must come before the integers, and std::string would pass for a list further down. Callers
// deal with null before they get here.
template <class T>
void ReadValue(const Json& json, T& value, const JsonReading& reading) {
    if constexpr (std::is_same_v<T, Json>) {
        value = json;
    } else if constexpr (std::is_same_v<T, RawJson>) {
        value = ReadRaw(json, reading);
    } else if constexpr (std::is_same_v<T, UtcTime>) {
        value = ReadTime(json, reading);
    } else if constexpr (std::is_same_v<T, bool>) {
        if (!json.is_boolean()) RefuseValue(json, "true or false", reading);
        value = json.get<bool>();
    } else if constexpr (DescribedEnum<T>) {
        value = T(ReadEnum(json, MembersOf<T>(), ShortTypeName<T>(), reading));
    } else if constexpr (std::is_unsigned_v<T>) {
        value = T(ReadUnsigned(json, std::numeric_limits<T>::max(), reading));
    } else if constexpr (std::is_integral_v<T>) {
        value = T(ReadInteger(json, std::numeric_limits<T>::min(), std::numeric_limits<T>::max(), reading));
    } else if constexpr (std::is_floating_point_v<T>) {
        value = T(ReadNumber(json, reading));
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (!json.is_string()) RefuseValue(json, "a text", reading);
        value = json.get_ref<const std::string&>();
    } else if constexpr (TextValue<T>) {
        if (!json.is_string()) RefuseValue(json, "a text", reading);
        value = T::Parse(json.get_ref<const std::string&>());
    } else if constexpr (Nullable<T>) {
        using Element = std::remove_cvref_t<decltype(*value)>;
        // Read completely before value is touched, so a refused element leaves the old content in
        // place.
        Element element{};
        ReadValue(json, element, reading);
        if constexpr (requires { value = std::move(element); }) {
            value = std::move(element);
        } else {
            // Smart pointers can't be assigned an element, so they get a new object to own.
            value = T(new Element(std::move(element)));
        }
    } else if constexpr (DescribedRecord<T>) {
        // A value that is present replaces the old one entirely.
        T fresh{};
        ReadFields(json, &fresh, FieldsOf<T>(), reading);
        // Reached only if ReadFields didn't throw. Members missing in the JSON have the defaults
        // of T{} here, not their earlier values.
        value = std::move(fresh);
    } else if constexpr (MapLike<T>) {
        if (!json.is_object()) RefuseValue(json, "an object", reading);
        value.clear();
        for (auto& [key, item] : json.get_ref<const Json::object_t&>()) {
            typename T::mapped_type element{};
            // A null item keeps its key and gets a default element: {"a": null} read into a map of
            // integers gives 0 for a.
            if (!item.is_null()) ReadValue(item, element, reading);
            // Two names can mean the same key, such as an enum member's name and its number.
            // std::map then keeps the first one.
            value.emplace(ReadKey<typename T::key_type>(key, reading), std::move(element));
        }
    } else {
        if (!json.is_array()) RefuseValue(json, "an array", reading);
        value.clear();
        for (const Json& item : json) {
            using Element = typename T::value_type;
            Element element{};
            // A null item is kept where its type has a value for it, and skipped otherwise.
            const bool isNameOfEnum = DescribedEnum<Element> && reading.dialect.enumsAsSnakeCase;
            // [1, null, 3] gives 1 and 3 as int32_t, but three elements as std::optional<int32_t>,
            // with the second one empty. A list of enums in snake case gets the value 0 for the
            // null.
            if (item.is_null() && !Nullable<Element> && !isNameOfEnum) continue;
            if (!item.is_null()) ReadValue(item, element, reading);
            // Inserting at end() suits std::vector as well as std::set, which has no push_back.
            value.insert(value.end(), std::move(element));
        }
    }
}

// Tests the types in the same order as ReadValue, so that a type takes the matching branch in
// both. A new kind of value needs its branch at the same place in each.
template <class T>
void WriteValue(const T& value, JsonWriter& writer, const JsonDialect& dialect) {
    if constexpr (std::is_same_v<T, Json>) {
        writer.Tree(value);
    } else if constexpr (std::is_same_v<T, RawJson>) {
        writer.Raw(value.text);
    } else if constexpr (std::is_same_v<T, UtcTime>) {
        WriteTime(value, writer);
    } else if constexpr (std::is_same_v<T, bool>) {
        writer.Bool(value);
    } else if constexpr (DescribedEnum<T>) {
        WriteEnum(int64_t(value), MembersOf<T>(), writer, dialect);
    } else if constexpr (std::is_unsigned_v<T>) {
        writer.Unsigned(value);
    } else if constexpr (std::is_integral_v<T>) {
        writer.Integer(value);
    } else if constexpr (std::is_same_v<T, float>) {
        // Widened to double as it is, 0.1f would be 0.10000000149011612, so floats take a way of
        // their own.
        writer.Number(ShortNumber(value));
    } else if constexpr (std::is_floating_point_v<T>) {
        writer.Number(value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        writer.Text(value);
    } else if constexpr (TextValue<T>) {
        writer.Text(value.ToString());
    } else if constexpr (Nullable<T>) {
        if (value) {
            WriteValue(*value, writer, dialect);
        } else {
            writer.Null();
        }
    } else if constexpr (DescribedRecord<T>) {
        WriteFields(&value, FieldsOf<T>(), writer, dialect);
    } else if constexpr (MapLike<T>) {
        writer.StartObject();
        for (auto& [key, item] : value) {
            if (IsNull(item) && !dialect.writeNulls) continue;
            writer.Key(WriteKey(key));
            WriteValue(item, writer, dialect);
        }
        writer.EndObject();
    } else {
        writer.StartArray();
        // Nulls in a list are written whatever writeNulls says, since leaving one out would shift
        // the items behind it.
        for (const auto& item : value) WriteValue(item, writer, dialect);
        writer.EndArray();
    }
}

}  // namespace engine
