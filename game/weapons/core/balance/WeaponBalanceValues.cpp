/*
 * Turns weapon records into JSON and back by walking their described members. FieldsOf finds the
 * table entry for a record's dynamic type, and the function pointers in its Field entries lead to
 * WriteValue and ReadValue, which choose a branch by the member's type and recurse into nested
 * records, lists and setting blocks. Reading overwrites an existing record in place and takes most
 * of its expected shape from it. Bad input ends in Fail, which throws, so members read before the
 * bad one have already changed.
 */
#include "game/weapons/core/balance/WeaponBalanceValues.h"

#include "engine/text/Names.h"
#include "engine/text/Numbers.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <fmt/ranges.h>
#include <boost/describe/members.hpp>

#include <algorithm>
#include <cmath>
#include <limits>
#include <typeindex>

using engine::Json;

namespace WeaponBalance {

namespace {

// Declared ahead because the recursion is mutual: the lambdas in FieldsOfRecord call these two,
// and these call FieldsOfRecord again for a nested record.
template <class T>
Json WriteValue(const T& value);
template <class T>
void ReadValue(const Json& json, T& value, const std::string& path);

/// By their names, capital letters first.
template <class Record>
const std::vector<Field>& FieldsOfRecord() {
    using namespace boost::describe;
    using Members = describe_members<Record, mod_public | mod_inherited>;
    // The lambda runs once per Record type, only to deduce the member descriptors D from the list.
    // Inherited members are in that list too, so a derived record's fields include those of
    // WeaponData.
    static const auto fields = []<template <class...> class List, class... D>(List<D...>) {
        auto nameOf = [](std::string_view member) {
            // The one name that files have always held in lower case.
            return member == "blindingIntensityCurve" ? std::string(member) : engine::PascalCase(member);
        };
        // The lambdas capture nothing, since D::pointer is known at compile time, and so they
        // convert to plain function pointers. The void pointers must point to a Record: the casts
        // back from void check nothing.
        std::vector<Field> fields{
            Field{nameOf(D::name),
                  [](const void* record) { return WriteValue(static_cast<const Record*>(record)->*D::pointer); },
                  [](const Json& json, void* record, const std::string& path) {
                      ReadValue(json, static_cast<Record*>(record)->*D::pointer, path);
                  },
                  [](const void* from, void* to) {
                      static_cast<Record*>(to)->*D::pointer = static_cast<const Record*>(from)->*D::pointer;
                  }}...};
        // Makes the order independent of the order of declaration. The comparison is by character
        // code, so the lower-case blindingIntensityCurve comes after all the capitalised names.
        std::ranges::sort(fields, {}, &Field::name);
        return fields;
    }(Members{});
    return fields;
}

std::vector<std::string> NamesOf(std::span<const Field> fields) {
    std::vector<std::string> names;
    for (const Field& field : fields) names.push_back(field.name);
    return names;
}

// Numbers and names

[[noreturn]] void RefuseValue(const std::string& path, std::string_view type) {
    Fail(fmt::format("{} has an invalid value for {}.", path, type));
}

Json WriteNumber(float value) {
    // JSON has no number for infinity or NaN.
    if (!std::isfinite(value)) Fail("Weapon config numbers must be finite.");
    return engine::ShortNumber(value);
}

float ReadNumber(const Json& json, const std::string& path) {
    if (!json.is_number()) Fail(path + " must be a number.");
    float value = float(json.get<double>());
    // Checked after the narrowing, because a number such as 1e39 is finite as a double but exceeds
    // the range of float, which ends near 3.4e38.
    if (!std::isfinite(value)) Fail(path + " must be finite.");
    return value;
}

int32_t ReadInteger(const Json& json, const std::string& path) {
    if (!json.is_number_integer()) RefuseValue(path, "Int32");
    // The parser stores non-negative integers as unsigned and negative ones as signed, so each
    // case needs only one bound: 2147483648 is refused and -2147483648 is accepted. A number
    // written as 3.0 was already refused above as not an integer.
    bool fits = json.is_number_unsigned() ? json.get<uint64_t>() <= std::numeric_limits<int32_t>::max()
                                          : json.get<int64_t>() >= std::numeric_limits<int32_t>::min();
    if (!fits) RefuseValue(path, "Int32");
    return json.get<int32_t>();
}

template <engine::DescribedEnum E>
E ReadName(const Json& json, const std::string& path) {
    // A value that isn't a string is treated like an unknown name, so both get the same message.
    auto value = json.is_string() ? engine::ParseEnum<E>(json.get_ref<const std::string&>()) : std::nullopt;
    if (!value) RefuseValue(path, engine::ShortTypeName<E>());
    return *value;
}

// Curves

Json WriteTangent(float slope) {
    // Tangents may be infinite, unlike the other numbers of a key, so infinity is written as a
    // string. NaN is not infinite and still fails in WriteNumber.
    if (std::isinf(slope)) return slope > 0 ? "Infinity" : "-Infinity";
    return WriteNumber(slope);
}

float ReadTangent(const Json& json, const std::string& path) {
    // Comparing with a string is simply false for a JSON number, which then goes on to ReadNumber.
    // Any other string fails there.
    if (json == "Infinity") return std::numeric_limits<float>::infinity();
    if (json == "-Infinity") return -std::numeric_limits<float>::infinity();
    return ReadNumber(json, path);
}

Json WriteCurve(const engine::Curve& curve) {
    Json keys = Json::array();
    for (const engine::CurveKey& key : curve.keys) {
        keys.push_back({{"Time", WriteNumber(key.time)},
                        {"Value", WriteNumber(key.value)},
                        {"InTangent", WriteTangent(key.inTangent)},
                        {"OutTangent", WriteTangent(key.outTangent)},
                        {"InWeight", WriteNumber(key.inWeight)},
                        {"OutWeight", WriteNumber(key.outWeight)},
                        {"WeightedMode", engine::EnumName(key.weightedMode)},
                        {"TangentMode", key.tangentMode}});
    }
    return {{"Keys", std::move(keys)},
            {"PreWrapMode", engine::EnumName(curve.preWrapMode)},
            {"PostWrapMode", engine::EnumName(curve.postWrapMode)}};
}

engine::Curve ReadCurve(const Json& json, const std::string& path) {
    RequireObject(json, path);
    // Must come before the lookups below: operator[] on a const object requires that the key
    // exists.
    RequireKeys(json, {"Keys", "PreWrapMode", "PostWrapMode"}, path);
    const Json& keys = json["Keys"];
    if (!keys.is_array()) Fail(path + ".Keys must be an array.");
    // Built from nothing and returned whole, so a curve in the file may have another number of
    // keys than the record's current one, and a failure leaves the current one as it was.
    engine::Curve curve;
    for (const Json& key : keys) {
        std::string place = fmt::format("{}.Keys[{}]", path, curve.keys.size());
        RequireObject(key, place);
        RequireKeys(
            key, {"Time", "Value", "InTangent", "OutTangent", "InWeight", "OutWeight", "WeightedMode", "TangentMode"},
            place);
        engine::CurveKey next{.time = ReadNumber(key["Time"], place),
                              .value = ReadNumber(key["Value"], place),
                              .inTangent = ReadTangent(key["InTangent"], place),
                              .outTangent = ReadTangent(key["OutTangent"], place),
                              .inWeight = ReadNumber(key["InWeight"], place),
                              .outWeight = ReadNumber(key["OutWeight"], place),
                              .weightedMode = ReadName<engine::WeightedMode>(key["WeightedMode"], place),
                              .tangentMode = ReadInteger(key["TangentMode"], place)};
        // Equal times are refused as well: with times 0, 0.5 and 0.5 the message names Keys[2]. An
        // empty curve or a single key passes.
        if (!curve.keys.empty() && next.time <= curve.keys.back().time) {
            Fail(place + ": curve key times must increase strictly.");
        }
        curve.keys.push_back(next);
    }
    curve.preWrapMode = ReadName<engine::WrapMode>(json["PreWrapMode"], path);
    curve.postWrapMode = ReadName<engine::WrapMode>(json["PostWrapMode"], path);
    return curve;
}

// Blocks

using Settings = std::vector<WSettings::Setting>;

/// None when a kind occurs twice.
std::optional<std::vector<std::string>> KindsOf(const Settings& settings) {
    std::vector<std::string> kinds;
    for (const auto& setting : settings) {
        std::string kind = std::visit([]<class T>(const T&) { return engine::ShortTypeName<T>(); }, setting);
        // The type names become the keys of a JSON object, where a second block of the same kind
        // would replace the first.
        if (std::ranges::count(kinds, kind)) return std::nullopt;
        kinds.push_back(kind);
    }
    return kinds;
}

Json WriteSettings(const Settings& settings) {
    auto kinds = KindsOf(settings);
    if (!kinds) Fail("Weapon settings contain null or duplicate blocks.");
    Json blocks = Json::object();
    for (size_t i = 0; i < settings.size(); ++i) {
        blocks[(*kinds)[i]] = std::visit([](const auto& block) { return WriteValue(block); }, settings[i]);
    }
    return blocks;
}

void ReadSettings(const Json& json, Settings& settings, const std::string& path) {
    auto kinds = KindsOf(settings);
    if (!kinds) Fail(path + " has invalid source settings.");
    RequireObject(json, path);
    // The record decides which blocks the file must have. The file can change their values, but
    // cannot add, drop or exchange a kind.
    RequireKeys(json, *kinds, path);
    for (size_t i = 0; i < settings.size(); ++i) {
        const std::string& kind = (*kinds)[i];
        std::visit([&](auto& block) { ReadValue(json[kind], block, path + "." + kind); }, settings[i]);
    }
}

// Auto-attack profiles

void ReadProfile(const Json& json, AutoAttackProfile& profile, const std::string& path) {
    RequireObject(json, path);
    RequireKeys(json, {"Settings"}, path);
    const Json& entries = json["Settings"];
    if (!entries.is_array() || entries.size() > 2) Fail(path + ".Settings must contain zero, one or two profiles.");
    // Starts from default settings instead of the profile's current ones, so the number of entries
    // may change here, unlike in other lists. The profile is replaced only after every entry has
    // been read.
    std::vector<AutoAttackProfile::AutoAttackSettings> settings(entries.size());
    for (size_t i = 0; i < settings.size(); ++i) {
        ReadValue(entries[i], settings[i], fmt::format("{}.Settings[{}]", path, i));
    }
    profile.SetSettings(std::move(settings));
}

// The order of the branches matters: Settings is itself a vector and would otherwise be written as
// a plain list, without the names of its kinds. What matches no earlier branch is taken for a
// described record.
template <class T>
Json WriteValue(const T& value) {
    if constexpr (std::is_same_v<T, float>) {
        return WriteNumber(value);
    } else if constexpr (std::is_integral_v<T>) {
        return value;
    } else if constexpr (engine::DescribedEnum<T>) {
        return engine::EnumName(value);
    } else if constexpr (std::is_same_v<T, engine::Curve>) {
        return WriteCurve(value);
    } else if constexpr (std::is_same_v<T, AutoAttackProfile>) {
        return {{"Settings", WriteValue(value.Settings())}};
    } else if constexpr (std::is_same_v<T, Settings>) {
        return WriteSettings(value);
    } else if constexpr (requires { value.begin(); }) {
        // Started explicitly as an array, because a default Json is null and an empty list would
        // be written as null.
        Json list = Json::array();
        for (const auto& element : value) list.push_back(WriteValue(element));
        return list;
    } else {
        Json object = Json::object();
        for (const Field& field : FieldsOfRecord<T>()) object[field.name] = field.write(&value);
        return object;
    }
}

template <class T>
void ReadValue(const Json& json, T& value, const std::string& path) {
    if (json.is_null()) Fail(path + " cannot be null.");
    if constexpr (std::is_same_v<T, float>) {
        value = ReadNumber(json, path);
    } else if constexpr (std::is_same_v<T, bool>) {
        if (!json.is_boolean()) RefuseValue(path, "Boolean");
        value = json.get<bool>();
    } else if constexpr (std::is_same_v<T, int32_t>) {
        value = ReadInteger(json, path);
    } else if constexpr (engine::DescribedEnum<T>) {
        value = ReadName<T>(json, path);
    } else if constexpr (std::is_same_v<T, engine::Curve>) {
        value = ReadCurve(json, path);
    } else if constexpr (std::is_same_v<T, AutoAttackProfile>) {
        ReadProfile(json, value, path);
    } else if constexpr (std::is_same_v<T, Settings>) {
        ReadSettings(json, value, path);
    } else if constexpr (requires { value.begin(); }) {
        // Elements are read in place, so a list of three accepts exactly three entries.
        if (!json.is_array() || json.size() != value.size()) Fail(path + " must preserve the source array length.");
        for (size_t i = 0; i < value.size(); ++i) ReadValue(json[i], value[i], fmt::format("{}[{}]", path, i));
    } else {
        RequireObject(json, path);
        // All names are checked before the first member changes, and the lookups below rely on it.
        // Members that are not described, such as the bullets of GunData, keep their values.
        RequireKeys(json, NamesOf(FieldsOfRecord<T>()), path);
        for (const Field& field : FieldsOfRecord<T>()) field.read(json[field.name], &value, path + "." + field.name);
    }
}

// The kinds of weapon records

struct Kind {
    std::type_index type;
    std::vector<Field> fields;
    // Copies through the concrete type, so that the members of derived records are not sliced off.
    std::unique_ptr<WeaponData> (*clone)(const WeaponData&);
};

template <class... Records>
std::vector<Kind> MakeKinds() {
    // The downcast in clone is valid only because KindOf has matched the exact type first.
    std::vector<Kind> kinds{Kind{typeid(Records), FieldsOfRecord<Records>(), [](const WeaponData& data) {
                                     return std::unique_ptr<WeaponData>(
                                         std::make_unique<Records>(static_cast<const Records&>(data)));
                                 }}...};
    for (Kind& kind : kinds) {
        // Puts Settings first and keeps the rest sorted: AutoAttackProfile, CameraShakeSettings,
        // CrosshairType, PoolCapacity, Settings becomes Settings, AutoAttackProfile,
        // CameraShakeSettings, CrosshairType, PoolCapacity. The search must succeed, since
        // settings + 1 would otherwise pass the end; it does because every kind derives from
        // WeaponData.
        auto settings = std::ranges::find(kind.fields, "Settings", &Field::name);
        std::rotate(kind.fields.begin(), settings, settings + 1);
    }
    return kinds;
}

const Kind& KindOf(const WeaponData& data) {
    // Never destroyed, so the spans that FieldsOf returns stay valid until the program ends. A new
    // concrete record type must be added to this list, or KindOf fails for it.
    static const auto& kinds = *new std::vector(
        MakeKinds<GunData, ExogunData, FreezeRayData, GrenadeLauncherData, GunBowData, GunMinigunData, GunPaintballData,
                  GunPumpData, GunRevolverData, GunRifleData, GunSlingshotData, GunAWPData, RPGData, MeleeStandardData,
                  ChainsawData, KnifeData, ScytheData, ProjectileData, ThrowableProjectileData, FlashGrenadeData,
                  GrenadeData, MolotovData, SmokeGrenadeData, SubspaceTripmineData, JumpPadPlacerData>());
    // WeaponData is polymorphic, so typeid gives the dynamic type. The match is exact: a type
    // derived from a listed one is not found.
    auto kind = std::ranges::find(kinds, std::type_index(typeid(data)), &Kind::type);
    if (kind == kinds.end()) {
        Fail(fmt::format("Unsupported weapon config value type: {}.", engine::ShortTypeName(typeid(data))));
    }
    return *kind;
}

}  // namespace

std::span<const Field> FieldsOf(const WeaponData& data) { return KindOf(data).fields; }
std::unique_ptr<WeaponData> Clone(const WeaponData& data) { return KindOf(data).clone(data); }

void Fail(const std::string& message) { throw std::runtime_error(message); }

void RequireObject(const Json& json, const std::string& path) {
    if (!json.is_object()) Fail(path + " must be an object.");
}

void RequireKeys(const Json& object, const std::vector<std::string>& names, const std::string& path) {
    // Both lists are completed before failing, so that one message names every difference. For the
    // names A and B and an object with A and C, it reports B as missing and C as unknown.
    std::vector<std::string> missing, unknown;
    for (const std::string& name : names) {
        if (!object.contains(name)) missing.push_back(name);
    }
    for (auto& [name, value] : object.items()) {
        if (!std::ranges::count(names, name)) unknown.push_back(name);
    }
    if (missing.empty() && unknown.empty()) return;
    Fail(fmt::format("{}: missing fields [{}], unknown fields [{}].", path, fmt::join(missing, ", "),
                     fmt::join(unknown, ", ")));
}

}  // namespace WeaponBalance
