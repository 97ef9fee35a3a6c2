// The balance file: one JSON document with the stats of every weapon, which can be patched without a new build. What it
// can change of a weapon is described with the weapon's kind of record.
#pragma once

#include "game/weapons/core/WeaponItem.h"

#include <functional>
#include <span>

class WeaponBalanceConfig {
public:
    static constexpr int SchemaVersion = 4;

    // All of these throw on invalid input.

    static std::string Export(std::span<const std::shared_ptr<WeaponItem>> items);
    /// The same document with this weapon alone.
    static std::string Export(WeaponKey key, const WeaponData& data);

    /// Checks a document of any version, which must hold exactly these weapons. The returned action changes their
    /// records, and nothing changes until it runs.
    static std::function<void()> PrepareImport(std::span<const std::shared_ptr<WeaponItem>> items,
                                               std::string_view json);
};
