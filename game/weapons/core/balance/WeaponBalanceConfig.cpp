/*
 * Turns weapon records into JSON and back, walking the same field lists from FieldsOf in both
 * directions. An import first brings the parsed document up to the current members, then reads
 * each weapon into a clone of its record and checks the ranges there. The live records are touched
 * by the returned action alone, so an error at any earlier point leaves them as they were. Items
 * are put in the order of their key names first, and names and records are matched by index from
 * then on.
 */
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

#include "game/weapons/core/balance/WeaponBalanceUpgrade.h"
#include "game/weapons/core/balance/WeaponBalanceValues.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <algorithm>
#include <set>

using engine::Json;
using namespace WeaponBalance;

namespace {

using Items = std::vector<std::shared_ptr<WeaponItem>>;

/// The items by the names of their keys.
Items ValidateItems(std::span<const std::shared_ptr<WeaponItem>> items) {
    // The tests run from left to right, so a null item is not dereferenced. Fail throws, which
    // lets the loop below use items and records without further checks.
    auto isBroken = [](auto& item) { return !item || !item->weaponData || item->key == WeaponKey::None; };
    if (items.empty() || std::ranges::any_of(items, isBroken)) {
        Fail("Weapon storage contains no weapons or has invalid weapon references.");
    }
    std::set<WeaponKey> keys;
    std::set<const WeaponData*> records;
    for (auto& item : items) {
        keys.insert(item->key);
        records.insert(item->weaponData.get());
    }
    // A set drops repeats, so three items with two different keys give 2 < 3.
    if (keys.size() < items.size()) Fail("Weapon storage contains duplicate weapon keys.");
    // With a shared record, the values of one weapon would overwrite those of the other during an
    // import.
    if (records.size() < items.size()) Fail("Multiple weapons reference the same WeaponData asset.");
    Items sorted(items.begin(), items.end());
    std::ranges::sort(sorted, {}, [](auto& item) { return engine::EnumName(item->key); });
    return sorted;
}

// A dynamic_cast to void gives the address of the complete object, not of its WeaponData part. The
// field functions get a bare pointer and rely on this address, so a plain conversion could point
// them at the wrong place.
const void* RecordOf(const WeaponData& data) { return dynamic_cast<const void*>(&data); }
void* RecordOf(WeaponData& data) { return dynamic_cast<void*>(&data); }

Json WriteWeapon(const WeaponData& data) {
    Json weapon = Json::object();
    for (const Field& field : FieldsOf(data)) weapon[field.name] = field.write(RecordOf(data));
    return weapon;
}

Json Document(Json weapons) {
    return {{"SchemaVersion", WeaponBalanceConfig::SchemaVersion}, {"Weapons", std::move(weapons)}};
}

int ReadVersion(const Json& version) {
    // The type is tested first, so text or a number such as 4.0 is refused before it is compared.
    // With SchemaVersion 4, versions 1 to 4 pass, and 0 and 5 do not.
    bool isKnown = version.is_number_integer() && version >= 1 && version <= WeaponBalanceConfig::SchemaVersion;
    if (!isKnown) Fail("Unsupported weapon config schema version.");
    return version;
}

bool IsSound(const FlameSettings& flame) {
    return flame.count >= 1 && flame.radius >= 0 && flame.burningTime >= 0 && flame.maxReflectCount >= 0 &&
           flame.damageTickTime > 0 && flame.lifetime > 0 && flame.reflectAngle >= 0 && flame.reflectAngle <= 180;
}

/// The ranges of members, the same for every kind of record that has one of this name.
void CheckRange(const std::string& name, const Json& value, const WeaponData& data, const std::string& weapon) {
    auto isOneOf = [&](std::initializer_list<std::string_view> names) { return std::ranges::count(names, name) > 0; };
    auto require = [&](bool holds, std::string_view problem) {
        if (!holds) Fail(fmt::format("{}.{} {}", weapon, name, problem));
    };
    if (name == "PoolCapacity") {
        require(value >= 1, "must be positive.");
    } else if (isOneOf({"SpeedMultiplier", "TimeToExplosion", "ExplodeRadius", "TossHeight", "ArmingLinearSpeed",
                        "ArmingAngularSpeed"})) {
        require(value > 0, "is out of range.");
    } else if (isOneOf({"ArmingDuration", "ActivateDistance", "OwnerActivationDelay", "OwnerDamageMultiplier"})) {
        require(value >= 0, "is out of range.");
    } else if (name == "MaxPlacementAngle") {
        require(value > 0 && value <= 180, "must be between 0 and 180.");
    } else if (name == "FlameSettings") {
        // This member is a block, so the record is checked instead of the JSON value. The
        // reference cast throws if another kind of record has a member of this name.
        require(IsSound(dynamic_cast<const MolotovData&>(data).flameSettings), "has invalid flame settings.");
    }
}

/// The weapon's record as the file wants it.
std::unique_ptr<WeaponData> ReadWeapon(const Json& weapon, const WeaponData& current, const std::string& path) {
    // Starting from a clone keeps whatever the field list does not describe.
    auto fresh = Clone(current);
    std::vector<std::string> names;
    for (const Field& field : FieldsOf(*fresh)) names.push_back(field.name);
    RequireKeys(weapon, names, path);
    for (const Field& field : FieldsOf(*fresh)) {
        field.read(weapon[field.name], RecordOf(*fresh), path + "." + field.name);
        // The value is written back from the clone, so the check sees what was really stored,
        // after any conversion to the member's type. It has to follow the read, since the flame
        // check looks at the clone itself.
        CheckRange(field.name, field.write(RecordOf(*fresh)), *fresh, path);
    }
    return fresh;
}

}  // namespace

std::string WeaponBalanceConfig::Export(std::span<const std::shared_ptr<WeaponItem>> items) {
    Json weapons = Json::object();
    for (auto& item : ValidateItems(items)) weapons[engine::EnumName(item->key)] = WriteWeapon(*item->weaponData);
    return engine::ToIndentedText(Document(std::move(weapons)));
}

std::string WeaponBalanceConfig::Export(WeaponKey key, const WeaponData& data) {
    return engine::ToText(Document({{engine::EnumName(key), WriteWeapon(data)}}));
}

std::function<void()> WeaponBalanceConfig::PrepareImport(std::span<const std::shared_ptr<WeaponItem>> items,
                                                         std::string_view json) {
    const Items sorted = ValidateItems(items);
    Json document = engine::ParseJson(json, {.uniqueMembers = true});
    RequireObject(document, "Config");
    RequireKeys(document, {"SchemaVersion", "Weapons"}, "Config");
    int version = ReadVersion(document["SchemaVersion"]);
    Json& weapons = document["Weapons"];
    RequireObject(weapons, "Weapons");
    std::vector<std::string> names;
    for (auto& item : sorted) names.push_back(engine::EnumName(item->key));
    // Checked before Upgrade, which looks weapons up by these names.
    RequireKeys(weapons, names, "Weapons");
    Upgrade(weapons, version, sorted);

    struct Change {
        std::shared_ptr<WeaponData> record;
        std::shared_ptr<const WeaponData> fresh;
    };
    std::vector<Change> changes;
    for (size_t i = 0; i < sorted.size(); ++i) {
        auto& record = sorted[i]->weaponData;
        // If the last weapon is invalid, the exception discards the clones of all the earlier
        // ones.
        changes.push_back({record, ReadWeapon(weapons[names[i]], *record, names[i])});
    }
    // The copy shares ownership of records and clones, so the action can run after the items and
    // the JSON text are gone.
    return [changes] {
        for (auto& [record, fresh] : changes) {
            // Member by member, in place: existing pointers to settings blocks see the new values.
            for (const Field& field : FieldsOf(*record)) field.copy(RecordOf(*fresh), RecordOf(*record));
        }
    };
}
