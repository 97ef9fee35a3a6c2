// The catalogue: every weapon of the game, by the slots of the loadout. It lives as long as the process.
#pragma once

#include "game/weapons/core/WeaponSet.h"

#include <memory>
#include <optional>

class WeaponStorege : public std::enable_shared_from_this<WeaponStorege> {
public:
    struct ItemReferences {
        WeaponKey key;  ///< named in the log when the item is missing
        engine::AssetReference<WeaponItem> reference;
    };

    // Set by the content
    std::vector<ItemReferences> mainReferences;
    std::vector<ItemReferences> secondaryReferences;
    std::vector<ItemReferences> meleeReferences;
    std::vector<ItemReferences> utilityReferences;

    /// Never fails: check IsLoaded for the result. A balance file that is not wholly valid stops it.
    engine::Task<> Init(std::optional<std::string> weaponConfigJson);
    bool IsLoaded() const { return _isLoaded; }
    const WeaponSet& Weapons() const { return _weapons; }

    /// Ends when what the weapons need beyond the catalogue has been fetched, or could not be. Init starts that.
    engine::Task<> WaitForPreloadAsync() { return _preload.Task(); }

    // Failed lookups log an error and return null.

    std::shared_ptr<WeaponItem> GetWeaponItem(WeaponKey key) const;
    std::shared_ptr<WeaponItem> GetWeaponItem(WeaponKey key, WeaponCategory category) const;
    const WeaponItems* GetCategory(WeaponCategory category) const;
    /// Main, with an error in the log, when no category has the weapon.
    WeaponCategory GetCategoryType(WeaponKey key) const;

    /// In the catalogue's order.
    WeaponSet GetWeaponSet(const std::vector<WeaponKey>& keys) const;
    /// What the player owns. A slot without an owned weapon has the catalogue's first, so that nobody plays unarmed.
    WeaponSet GetWeaponFromSave() const;

private:
    engine::Task<> Load(std::optional<std::string> weaponConfigJson);
    void ApplyRuntimeBalance(const std::string& json);
    engine::Task<> Preload();

    bool _isLoaded = false;
    WeaponSet _weapons;
    engine::CompletionSource<> _preload;
};
