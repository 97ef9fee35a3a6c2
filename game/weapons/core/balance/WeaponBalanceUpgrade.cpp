/*
 * Rewrites the JSON of a balance document in place until it has the members that the current
 * records expect. Values that an older version lacked are taken from the weapon's live record,
 * while values in the document are kept. Three passes run over all weapons: flame members are
 * grouped, blast radii are renamed, then gaps are filled and old members dropped. Documents of the
 * current version go through them too, since grouping, renaming and dropping do not depend on the
 * version.
 */
#include "game/weapons/core/balance/WeaponBalanceUpgrade.h"

#include "game/weapons/core/balance/WeaponBalanceValues.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <algorithm>

using engine::Json;

namespace WeaponBalance {

namespace {

/// What the first version did not have.
constexpr std::string_view addedAfterVersion1[] = {
    "AutoAttackProfile", "CameraShakeSettings", "CrosshairType", "BlastKnockBackPower",  "ActivateDistance",
    "ExplodeRadius",     "ArmingDuration",      "TossHeight",    "ArmingLinearSpeed",    "ArmingAngularSpeed",
    "MaxPlacementAngle", "DamageTickTime",      "FlameLifetime", "FlameMaxReflectCount", "FlameReflectAngle"};

bool IsAddedAfterVersion1(std::string_view name) { return std::ranges::count(addedAfterVersion1, name) > 0; }

template <class Record>
bool Is(const WeaponData& data) {
    // Also true for a record derived from the asked kind.
    return dynamic_cast<const Record*>(&data) != nullptr;
}

/// Removes the value from the object and returns it.
Json Take(Json& object, const std::string& name) {
    // Indexing a missing name would create a null member, so callers check first that the name is
    // there.
    Json value = std::move(object[name]);
    object.erase(name);
    return value;
}

// Does nothing when the old name is absent. With both names present there is no telling which
// value counts, so the document is refused.
void Rename(Json& weapon, const std::string& from, const std::string& to, const std::string& whenBoth) {
    if (!weapon.contains(from)) return;
    if (weapon.contains(to)) Fail(whenBoth);
    weapon[to] = Take(weapon, from);
}

/// Fills in the weapon's own value, if it has such a member.
void AddCurrent(Json& weapon, const WeaponData& data, std::string_view name) {
    // The document's value wins over the live one. A name that the record does not have is
    // skipped, so callers can offer the same names to different kinds of weapon.
    if (weapon.contains(name)) return;
    auto fields = FieldsOf(data);
    auto field = std::ranges::find(fields, name, &Field::name);
    if (field != fields.end()) weapon[field->name] = field->write(dynamic_cast<const void*>(&data));
}

void EraseBlock(Json& weapon, const std::string& block, const std::string& path) {
    // A missing block is created as null by the indexing and then refused by the check. Erasing a
    // block that is already gone does nothing.
    RequireObject(weapon["Settings"], path + ".Settings");
    RequireObject(weapon["Settings"]["Settings"], path + ".Settings.Settings");
    weapon["Settings"]["Settings"].erase(block);
}

/// The molotov's flame settings used to be top-level members of the weapon.
void GroupFlameSettings(Json& weapon, const WeaponData& data, int version, const std::string& path) {
    static constexpr std::pair<const char*, const char*> names[] = {{"FlameCount", "Count"},
                                                                    {"FlameRadius", "Radius"},
                                                                    {"BurningTime", "BurningTime"},
                                                                    {"FlameBallisticSettings", "Ballistic"},
                                                                    {"DamageTickTime", "DamageTickTime"},
                                                                    {"FlameLifetime", "Lifetime"},
                                                                    {"FlameMaxReflectCount", "MaxReflectCount"},
                                                                    {"FlameReflectAngle", "ReflectAngle"}};
    // A document that is already grouped stays as it is, but a mix of both forms is refused, since
    // they could disagree.
    if (weapon.contains("FlameSettings")) {
        if (std::ranges::any_of(names, [&](auto& name) { return weapon.contains(name.first); })) {
            Fail(path + ": both grouped and legacy flame fields are present.");
        }
        return;
    }
    // A scratch object gets the live flame settings in JSON form, so single values can be picked
    // from it without touching the weapon.
    Json current = Json::object();
    AddCurrent(current, data, "FlameSettings");
    Json flame = Json::object();
    for (auto [from, to] : names) {
        if (weapon.contains(from)) {
            flame[to] = Take(weapon, from);
        } else if (version == 1 && IsAddedAfterVersion1(from)) {
            flame[to] = current["FlameSettings"][to];
        } else {
            Fail(fmt::format("{}.{} is missing.", path, from));
        }
    }
    weapon["FlameSettings"] = std::move(flame);
}

void UpgradeVersion1(Json& weapon, const WeaponData& data, const std::string& path) {
    if (Is<GrenadeData>(data)) {
        Rename(weapon, "TimeToActivate", "TimeToExplosion", path + ": both grenade fuse names are present.");
    }
    bool couldLackRadius =
        Is<GrenadeData>(data) || Is<RPGData>(data) || Is<ExogunData>(data) || Is<GrenadeLauncherData>(data);
    for (std::string_view name : addedAfterVersion1) {
        // ExplodeRadius is filled in for the four kinds tested above. For any other kind a missing
        // one is left missing, not covered up with the live value.
        if (name != "ExplodeRadius" || couldLackRadius) AddCurrent(weapon, data, name);
    }
}

/// Removes members that the records no longer have.
void DropOldMembers(Json& weapon, WeaponKey key, const WeaponData& data, const std::string& path) {
    // Erasing an absent name does nothing, so this suits weapons and versions that lack these
    // members.
    for (const char* name : {"AudioSetting", "RechamberTime", "RunToAttackDelay", "MaxAttackDistance"}) {
        weapon.erase(name);
    }
    if (key == WeaponKey::AWP) EraseBlock(weapon, "DamageFalloff", path);
    if (Is<SubspaceTripmineData>(data)) {
        weapon.erase("TimeThrowPreparation");
        EraseBlock(weapon, "AttackDistance", path);
    }
    bool knocksBack = key == WeaponKey::GrenadeLauncher || key == WeaponKey::RPG;
    // Runs after the filling, so a knock-back value just added to a weapon that does not keep it
    // goes away again.
    if (!knocksBack) weapon.erase("BlastKnockBackPower");
    // For the three weapons left out here, Upgrade has already renamed BlastRadius to
    // ExplodeRadius. For the others it has no successor and is dropped.
    if (!knocksBack && key != WeaponKey::ExoGun) weapon.erase("BlastRadius");
}

}  // namespace

void Upgrade(Json& weapons, int version, std::span<const std::shared_ptr<WeaponItem>> items) {
    // Runs one change over all weapons before the next pass starts. The key's name serves both to
    // find the weapon and to lead its error messages.
    auto each = [&](auto change) {
        for (auto& item : items) {
            std::string path = engine::EnumName(item->key);
            RequireObject(weapons[path], path);
            change(weapons[path], *item, path);
        }
    };
    each([&](Json& weapon, const WeaponItem& item, const std::string& path) {
        if (Is<MolotovData>(*item.weaponData)) GroupFlameSettings(weapon, *item.weaponData, version, path);
    });
    // Has to come before the filling. A version 1 RPG with a BlastRadius of 4 gets an
    // ExplodeRadius of 4, which AddCurrent then leaves alone. The other way round, the live
    // ExplodeRadius would be added first and the rename would fail with both names present.
    each([&](Json& weapon, const WeaponItem& item, const std::string& path) {
        if (item.key == WeaponKey::ExoGun || item.key == WeaponKey::GrenadeLauncher || item.key == WeaponKey::RPG) {
            Rename(weapon, "BlastRadius", "ExplodeRadius", path + ": both BlastRadius and ExplodeRadius are present.");
        }
    });
    each([&](Json& weapon, const WeaponItem& item, const std::string& path) {
        const WeaponData& data = *item.weaponData;
        if (version == 1) UpgradeVersion1(weapon, data, path);
        DropOldMembers(weapon, item.key, data, path);
        // Not tied to a version: a projectile weapon may lack this profile in any document.
        if (Is<ProjectileData>(data)) AddCurrent(weapon, data, "AutoAttackProfile");
        // The limits add up: version 2 gets the two owner values and, for an RPG, the speed
        // multiplier, version 3 just the latter, and version 4 none of them.
        if (version <= 2) {
            AddCurrent(weapon, data, "OwnerActivationDelay");
            AddCurrent(weapon, data, "OwnerDamageMultiplier");
        }
        if (version <= 3 && Is<RPGData>(data)) AddCurrent(weapon, data, "SpeedMultiplier");
    });
}

}  // namespace WeaponBalance
