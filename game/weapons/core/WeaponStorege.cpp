/*
 * Loads the weapon catalogue, optionally applies a balance file, and answers lookups by key,
 * category and ownership. Init runs Load, which fills _weapons, and then starts the asset
 * downloads without waiting for them. Each new set is built aside and moved into _weapons as a
 * whole, so a failure halfway does not leave a mixture. The lookups hand out shared pointers to
 * the catalogue's own items.
 */
#include "game/weapons/core/WeaponStorege.h"

#include "game/diagnostics/DebugMode.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

#include <algorithm>

using engine::Assets;
using engine::Log;
using engine::Task;

namespace {

Task<WeaponItems> LoadCategory(std::vector<WeaponStorege::ItemReferences> references) {
    std::vector<Task<std::shared_ptr<WeaponItem>>> loads;  // in parallel: each takes at least a frame
    for (const auto& weapon : references) loads.push_back(LoadAsset(weapon.reference));
    WeaponItems items;
    // Awaiting in the order of the references keeps the result in that order whichever load
    // finishes first. Failed items leave no gap: if the second of three fails, the third ends up
    // at index 1.
    for (size_t i = 0; i < references.size(); ++i) {
        auto item = co_await loads[i];
        if (item) {
            items.push_back(item);
        } else {
            Log::Error("Failed to load weapon item {} at index {}", references[i].key, i);
        }
    }
    co_return items;
}

Task<> Download(std::string label) {
    auto size = Assets::DownloadSize(label);
    co_await size;
    // The size is copied out before the handle is released, because the result is read through
    // that handle.
    int64_t bytes = size.Succeeded() ? *size.Result() : 0;
    size.Release();
    if (bytes <= 0) {
        DebugMode::Log("[WeaponStorage] DownloadAsync: {} already cached", label);
        co_return;
    }
    DebugMode::Log("[WeaponStorage] DownloadAsync: {} started download ({} bytes)", label, bytes);
    auto download = Assets::Download(label);
    co_await download;
    if (download.Succeeded()) {
        DebugMode::Log("[WeaponStorage] DownloadAsync: {} download completed", label);
    } else {
        DebugMode::LogError("[WeaponStorage] DownloadAsync: {} download failed ({})", label, download.Status());
    }
    download.Release();
}

// Relies on Main being the first and Utility the last enumerator; a category outside that range
// would be rejected by the lookups.
bool IsCategory(WeaponCategory category) {
    return category >= WeaponCategory::Main && category <= WeaponCategory::Utility;
}

std::shared_ptr<WeaponItem> Find(const WeaponItems& items, WeaponKey key) {
    auto item = std::ranges::find(items, key, &WeaponItem::key);
    return item == items.end() ? nullptr : *item;
}

// The result follows the order of the catalogue, not of the keys. A repeated key adds nothing, and
// a key without an item is skipped silently.
WeaponItems Chosen(const WeaponItems& items, const std::vector<WeaponKey>& keys) {
    WeaponItems chosen;
    std::ranges::copy_if(items, std::back_inserter(chosen),
                         [&](auto& item) { return std::ranges::count(keys, item->key) > 0; });
    return chosen;
}

}  // namespace

// _isLoaded is true only after Load has finished without an exception. Cancellation ends quietly
// and other errors are logged; in both cases the flag stays false and Preload is not started.
Task<> WeaponStorege::Init(std::optional<std::string> weaponConfigJson) {
    _isLoaded = false;
    try {
        co_await Load(std::move(weaponConfigJson));
    } catch (const engine::OperationCanceled&) {
        co_return;
    } catch (const std::exception& error) {
        Log::Exception(error);
        co_return;
    }
    _isLoaded = true;
    Preload().Forget();
}

Task<> WeaponStorege::Load(std::optional<std::string> weaponConfigJson) {
    DebugMode::Log("Starting loading WeaponItems...");
    WeaponSet loaded;
    loaded.main = co_await LoadCategory(mainReferences);
    loaded.secondary = co_await LoadCategory(secondaryReferences);
    loaded.closeCombat = co_await LoadCategory(meleeReferences);
    loaded.utility = co_await LoadCategory(utilityReferences);
    // Replaced only after the last category has loaded, so an exception before this point keeps
    // the previous catalogue.
    _weapons = std::move(loaded);
    if (weaponConfigJson) ApplyRuntimeBalance(*weaponConfigJson);
    DebugMode::Log("Completed loading WeaponItems");
}

void WeaponStorege::ApplyRuntimeBalance(const std::string& json) {
    // The loaded items stay as they were authored, and in place if the file turns out to be broken.
    WeaponSet copies = _weapons;
    for (WeaponItems* items : {&copies.main, &copies.secondary, &copies.closeCombat, &copies.utility}) {
        for (auto& item : *items) item = item->CreateRuntimeCopy();
    }
    const WeaponItems all = copies.All();
    // PrepareImport returns a callable that is invoked right here on the copies. If either step
    // throws, the assignment below is not reached and _weapons keeps its items.
    WeaponBalanceConfig::PrepareImport(all, json)();
    _weapons = std::move(copies);
    Log::Info("[WeaponStorege] ApplyRuntimeBalance: Applied settings to {} runtime weapons.", all.size());
}

Task<> WeaponStorege::Preload() {
    try {
        co_await Download("Weapon Default");
        co_await Download("Weapon Skin");
    } catch (const engine::OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
    // Set after a failed or cancelled download as well, so that whoever waits for _preload is not
    // left hanging.
    _preload.TrySetResult();
}

std::shared_ptr<WeaponItem> WeaponStorege::GetWeaponItem(WeaponKey key) const {
    auto item = Find(_weapons.All(), key);
    if (!item) Log::Error("WeaponItem with key {} was not found! in the WeaponStorege", key);
    return item;
}

// An invalid category is logged and the search widens to the whole catalogue. A valid one limits
// it: a weapon that sits in another category gives null.
std::shared_ptr<WeaponItem> WeaponStorege::GetWeaponItem(WeaponKey key, WeaponCategory category) const {
    if (!IsCategory(category)) {
        Log::Error("WeaponCategory with category {} was not found! in the WeaponStorege", category);
        return GetWeaponItem(key);
    }
    auto item = Find(*_weapons.GetCategory(category), key);
    if (!item) Log::Error("WeaponItem with key {} was not found! in the WeaponStorege", key);
    return item;
}

const WeaponItems* WeaponStorege::GetCategory(WeaponCategory category) const {
    if (IsCategory(category)) return _weapons.GetCategory(category);
    Log::Error("Type {} is not processed", category);
    return nullptr;
}

WeaponCategory WeaponStorege::GetCategoryType(WeaponKey key) const {
    for (auto& member : engine::MembersOf<WeaponCategory>()) {
        // The result of GetCategory is dereferenced unchecked, so each enumerator of
        // WeaponCategory needs its case in WeaponSet::GetCategory.
        if (Find(*_weapons.GetCategory(WeaponCategory(member.value)), key)) return WeaponCategory(member.value);
    }
    Log::Error("Weapon {} was not found in any of the categories", key);
    // An unknown key also gives Main, so the result alone does not show that the weapon was
    // missing.
    return WeaponCategory::Main;
}

WeaponSet WeaponStorege::GetWeaponSet(const std::vector<WeaponKey>& keys) const {
    return {Chosen(_weapons.main, keys), Chosen(_weapons.secondary, keys), Chosen(_weapons.closeCombat, keys),
            Chosen(_weapons.utility, keys)};
}

// Slots in which the player owns nothing get the first weapon of that category. Someone who has
// unlocked only a main weapon still receives the first secondary, close combat and utility items.
// A slot stays empty only if the catalogue has nothing for it.
WeaponSet WeaponStorege::GetWeaponFromSave() const {
    WeaponSet owned = GetWeaponSet(DataBase::PlayerData().progress.weaponUnlockedStorage.GetAllKeys());
    for (const auto slot : {&WeaponSet::main, &WeaponSet::secondary, &WeaponSet::closeCombat, &WeaponSet::utility}) {
        const WeaponItems& all = _weapons.*slot;
        if ((owned.*slot).empty() && !all.empty()) owned.*slot = {all.front()};
    }
    return owned;
}
