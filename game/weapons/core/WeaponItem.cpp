/*
 * Finds and loads the skins of a weapon. Lookups by key, by id and by the player's selection all
 * end in the overload that takes an index, which corrects it and loads the asset.
 */
#include "game/weapons/core/WeaponItem.h"

#include "game/profile/DataBase.h"
#include "game/weapons/core/balance/WeaponBalanceValues.h"

using engine::Log;
using engine::Task;

namespace {

using Skin = AddrUsageHandle<WeaponSkinData>;

Task<Skin> LoadSkin(engine::AssetReference<WeaponSkinData> reference, int index) {
    Skin skin = co_await LoadAsset(reference);
    if (!skin) Log::Error("Failed to load skin at index {}", index);
    co_return skin;
}

}  // namespace

Task<std::vector<Skin>> LoadSkins(std::vector<WeaponSkinDataReferences> references) {
    std::vector<Skin> skins;
    for (size_t i = 0; i < references.size(); ++i) {
        if (Skin skin = co_await LoadSkin(references[i].reference, int(i))) skins.push_back(skin);
    }
    co_return skins;
}

std::shared_ptr<WeaponItem> WeaponItem::CreateRuntimeCopy() const {
    auto copy = std::make_shared<WeaponItem>(*this);
    // Copying the item copies only the pointer to weaponData; without the clone, a balance change
    // to the copy would also reach the original.
    copy->weaponData = WeaponBalance::Clone(*weaponData);
    return copy;
}

Task<Skin> WeaponItem::GetSkinAsync(int index) const {
    index = CorrectSkinIndex(index);
    // CorrectSkinIndex also returns 0 for a weapon without skins, so the empty list must be caught
    // before the indexing below.
    if (skins.empty()) return Task<Skin>::FromResult(nullptr);
    return LoadSkin(skins[index].reference, index);
}

Task<Skin> WeaponItem::GetSkinAsync(std::string key) const { return GetSkinAsync(GetSkinIndexByKey(key)); }

Task<Skin> WeaponItem::GetSkinAsync(const IWeaponId& id) const {
    if (auto* named = std::get_if<WeaponId>(&id)) return GetSkinAsync(named->skinKey);
    return GetSkinAsync(std::get<WeaponIdIndex>(id).skinIndex);
}

Task<Skin> WeaponItem::GetCurrentSkinAsync() const {
    if (!DataBase::HasPlayerData()) return GetSkinAsync(PlayerProgress::StandardSkinKey);
    return GetSkinAsync(DataBase::PlayerData().progress.weaponSelectStorage.CurrentSkin(key));
}

// The first match wins if a key occurs twice. An unknown key logs an error and gives 0, so the
// loaders then fall back to the first skin.
int WeaponItem::GetSkinIndexByKey(std::string_view skinKey) const {
    auto skin = std::ranges::find(skins, skinKey, &WeaponSkinDataReferences::key);
    if (skin != skins.end()) return int(skin - skins.begin());
    Log::Error("Skin with key {} does not exist in weapon {}", skinKey, key);
    return 0;
}

// With no skins, the corrected index 0 is still out of range and at() throws std::out_of_range.
const std::string& WeaponItem::GetSkinKeyByIndex(int index) const { return skins.at(CorrectSkinIndex(index)).key; }

int WeaponItem::CorrectSkinIndex(int index) const {
    if (index < 0) {
        Log::Error("Invalid operation: index cannot be negative");
        return 0;
    }
    if (size_t(index) >= skins.size()) {
        Log::Error("Skin with index {} does not exist in weapon {}", index, key);
        return 0;
    }
    return index;
}
