// How the values of weapon records are written to the balance file and read from it. An object of the file has exactly
// the described members of its record, each under its name with a capital letter.
#pragma once

#include "engine/json/Json.h"
#include "game/weapons/core/data/WeaponData.h"

#include <span>
#include <string>

namespace WeaponBalance {

struct Field {
    std::string name;
    engine::Json (*write)(const void* record);
    /// The record's current value sets the shape: lists keep their length and blocks their kinds.
    void (*read)(const engine::Json& json, void* record, const std::string& path);
    void (*copy)(const void* from, void* to);
};

/// The members that the file holds of this kind of record, in the file's order.
std::span<const Field> FieldsOf(const WeaponData& data);
/// A copy of the same kind.
std::unique_ptr<WeaponData> Clone(const WeaponData& data);

[[noreturn]] void Fail(const std::string& message);
void RequireObject(const engine::Json& json, const std::string& path);
/// The object has these members and no others.
void RequireKeys(const engine::Json& object, const std::vector<std::string>& names, const std::string& path);

}  // namespace WeaponBalance
