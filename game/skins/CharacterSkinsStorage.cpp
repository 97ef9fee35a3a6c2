/*
 * Loads the skins of all categories at once, holds their handles by key, and translates between
 * keys, network indices and categories. Init starts the loads and hands each result to Keep, which
 * fills both maps; the async getters wait for that and then read the maps. The index, category and
 * sprite lookups read just `categories`, so what did or didn't load has no influence on them.
 */
#include "game/skins/CharacterSkinsStorage.h"

#include "engine/text/Unicode.h"
#include "game/diagnostics/DebugMode.h"

#include <algorithm>

using engine::CancellationToken;
using engine::Log;
using engine::Task;
using Skin = CharacterSkinsStorage::Skin;

Task<> CharacterSkinsStorage::Init() {
    DebugMode::Log("Starting loading CharacterSkins...");
    ReleaseLoadedSkins();
    // A copy, because the coroutine suspends between the two loops. Both must walk the same items
    // in the same order for `load` to match its item.
    const auto containers = categories;
    std::vector<Task<Skin>> loads;  // in parallel: each takes at least a frame
    for (const auto& container : containers) {
        for (const ItemReferences& item : container.itemsReferences) {
            // An invalid reference gets a finished null task instead of being skipped, so there is
            // exactly one task per item.
            loads.push_back(item.reference.IsValid() ? LoadAsset(item.reference) : Task<Skin>::FromResult(nullptr));
        }
    }
    auto load = loads.begin();
    for (const auto& container : containers) {
        // Creates the entry even if none of its skins load, so that GetSkinsAsync returns an empty
        // list for the category and doesn't report it as unknown.
        _loadedCategoryKeys[container.type];
        // Awaits in catalogue order, whichever load finishes first, so the kept keys follow that
        // order too.
        for (const ItemReferences& item : container.itemsReferences) Keep(container.type, item, co_await *load++);
    }
    DebugMode::Log("Completed loading CharacterSkins");
    // Set last: it releases the getters still waiting for a key that was not kept.
    _isLoaded = true;
}

// Checks the key before the skin. The first skin kept under a key wins, but an item that failed to
// load doesn't reserve its key, so a later item with the same key can still be kept.
void CharacterSkinsStorage::Keep(CSkinCategoryType category, const ItemReferences& item, Skin skin) {
    auto refuse = [&](std::string_view problem) {
        Log::Error("[CharacterSkinsStorage] Init: {}. Key: {}. Category: {}", problem, item.key, category);
    };
    if (engine::IsBlank(item.key)) {
        Log::Error("[CharacterSkinsStorage] Init: Empty skin key in category {}", category);
    } else if (_loadedSkinHandles.contains(item.key)) {
        refuse("Skin duplicate skipped");
    } else if (!item.reference.IsValid()) {
        refuse("Reference is null");
    } else if (!skin) {
        refuse("Failed to load skin");
    } else {
        _loadedSkinHandles[item.key] = std::move(skin);
        // Goes together with the line above: each listed key has a handle, which GetSkinsAsync
        // relies on.
        _loadedCategoryKeys[category].push_back(item.key);
    }
}

// Clears the flag with the maps, so that getters called afterwards wait for the next Init.
void CharacterSkinsStorage::ReleaseLoadedSkins() {
    _isLoaded = false;
    _loadedCategoryKeys.clear();
    _loadedSkinHandles.clear();
}

Task<Skin> CharacterSkinsStorage::GetSkinAsync(std::string key, CancellationToken token) {
    if (engine::IsBlank(key)) {
        Log::Error("[CharacterSkinsStorage] GetSkinAsync: Key is empty");
        co_return nullptr;
    }
    // A known key is served as soon as it is kept, before the rest of the catalogue is done. An
    // unknown one waits for the end of Init.
    co_await engine::WaitUntil([&] { return _isLoaded || _loadedSkinHandles.contains(key); }, token);
    auto skin = _loadedSkinHandles.find(key);
    if (skin != _loadedSkinHandles.end()) co_return skin->second;
    Log::Error("[CharacterSkinsStorage] GetSkinAsync: Skin {} not found", key);
    co_return nullptr;
}

// Resolves the index immediately; without a usable key it returns a finished null task and waits
// for nothing.
Task<Skin> CharacterSkinsStorage::GetSkinAsync(int index, CancellationToken token) {
    std::string key = GetKeyOfIndex(index);
    return engine::IsBlank(key) ? Task<Skin>::FromResult(nullptr) : GetSkinAsync(std::move(key), std::move(token));
}

Task<std::vector<Skin>> CharacterSkinsStorage::GetSkinsAsync(CSkinCategoryType category, CancellationToken token) {
    // Waits for the whole load, since the category's list is partial until then.
    co_await engine::WaitUntil([&] { return _isLoaded; }, token);
    std::vector<Skin> skins;
    auto keys = _loadedCategoryKeys.find(category);
    if (keys == _loadedCategoryKeys.end()) {
        Log::Error("[CharacterSkinsStorage] GetSkins: Category with Type {} not found", category);
        co_return skins;
    }
    for (const std::string& key : keys->second) skins.push_back(_loadedSkinHandles[key]);
    co_return skins;
}

// Counts items across categories: after a category of 3 items, the first item of the next has
// index 3. The 0 for an unknown key is also the first skin's index.
int CharacterSkinsStorage::GetIndexOfKey(std::string_view key) const {
    int index = 0;
    for (const auto& container : categories) {
        for (const ItemReferences& item : container.itemsReferences) {
            if (item.key == key) return index;
            ++index;
        }
    }
    Log::Error("[CharacterSkinsStorage] GetIndexOfKey: Skin with key {} not found", key);
    return 0;
}

// Subtracts the size of each category passed. With sizes 3 and 2, index 4 becomes 1 in the second
// category. A negative index only gets smaller and ends in the error; 64 bits keep the subtraction
// from overflowing.
std::string CharacterSkinsStorage::GetKeyOfIndex(int index) const {
    int64_t left = index;  // a peer may have sent any number
    for (const auto& container : categories) {
        const auto count = int64_t(container.itemsReferences.size());
        if (left >= 0 && left < count) return container.itemsReferences[size_t(left)].key;
        left -= count;
    }
    Log::Error("[CharacterSkinsStorage] GetKeyOfIndex: Skin with index {} not found", index);
    return "";
}

// Color, the result for a blank or unknown key, is also a real category, so only the log tells
// them apart.
CSkinCategoryType CharacterSkinsStorage::GetCategoryType(std::string_view key) const {
    if (engine::IsBlank(key)) {
        Log::Error("[CharacterSkinsStorage] GetCategoryType: Key is empty");
        return CSkinCategoryType::Color;
    }
    for (const auto& container : categories) {
        if (std::ranges::count(container.itemsReferences, key, &ItemReferences::key) > 0) return container.type;
    }
    Log::Error("[CharacterSkinsStorage] GetCategoryType: Skin with key {} not found", key);
    return CSkinCategoryType::Color;
}

engine::SpriteRef CharacterSkinsStorage::GetCategorySprite(CSkinCategoryType category) const {
    auto container = std::ranges::find(categories, category, &CharacterSkinsCategoryContainer::type);
    if (container != categories.end()) return container->sprite;
    Log::Error("[CharacterSkinsStorage] Sprite with category {} not found", category);
    return nullptr;
}

std::vector<CSkinCategoryType> CharacterSkinsStorage::GetAllCategories() const {
    std::vector<CSkinCategoryType> types;
    for (const auto& container : categories) types.push_back(container.type);
    return types;
}
