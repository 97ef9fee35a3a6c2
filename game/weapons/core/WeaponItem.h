// A weapon as the catalogue lists it: its pictures, its record, what it is built from, and its skins.
#pragma once

#include "engine/draw/Sprite.h"
#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/base/terms/IWeaponId.h"
#include "game/skins/WeaponSkinData.h"
#include "game/weapons/core/data/WeaponData.h"

/// What the weapon does: in the local player's hands, and in another player's as seen here.
struct WeaponControlTemplates {
    const engine::Template* owner = nullptr;
    const engine::Template* remote = nullptr;
};

/// How the weapon looks: to its owner, to others, and by itself.
struct WeaponModelTemplates {
    const engine::Template* fps = nullptr;
    const engine::Template* tps = nullptr;
    const engine::Template* base = nullptr;
};

/// In the same order, without those that cannot be loaded; the log then says why.
engine::Task<std::vector<AddrUsageHandle<WeaponSkinData>>> LoadSkins(std::vector<WeaponSkinDataReferences> references);

struct WeaponItem {
    WeaponKey key = WeaponKey::None;
    bool showInShop = true;
    engine::SpriteRef sprite;
    engine::SpriteRef killFeedSprite;
    std::shared_ptr<WeaponData> weaponData;
    WeaponControlTemplates weaponTemplates;
    WeaponModelTemplates modelTemplates;
    std::vector<WeaponSkinDataReferences> skins;

    /// With a record of its own, which the balance file may change.
    std::shared_ptr<WeaponItem> CreateRuntimeCopy() const;

    // Null where there is no such skin or it cannot be loaded; the log then says why.

    /// An invalid index falls back to the first skin.
    engine::Task<AddrUsageHandle<WeaponSkinData>> GetSkinAsync(int index) const;
    engine::Task<AddrUsageHandle<WeaponSkinData>> GetSkinAsync(std::string key) const;
    engine::Task<AddrUsageHandle<WeaponSkinData>> GetSkinAsync(const IWeaponId& id) const;
    /// The one that the player has selected.
    engine::Task<AddrUsageHandle<WeaponSkinData>> GetCurrentSkinAsync() const;
    engine::Task<std::vector<AddrUsageHandle<WeaponSkinData>>> GetAllSkinsAsync() const { return LoadSkins(skins); }

    int GetSkinIndexByKey(std::string_view key) const;
    /// Only for a weapon that has skins.
    const std::string& GetSkinKeyByIndex(int index) const;

private:
    int CorrectSkinIndex(int index) const;
};
