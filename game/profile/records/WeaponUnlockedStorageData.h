// Which weapons and weapon skins the player owns. A weapon counts as owned while it has any skin, permanent or
// temporary, or while some source unlocks every weapon in its standard skin.
#pragma once

#include "engine/core/Event.h"
#include "game/base/terms/WeaponId.h"

#include <boost/describe/class.hpp>

#include <map>
#include <optional>
#include <vector>

struct WeaponSelectStorageData;

struct WeaponUnlockedStorageData {
    struct TemporaryWeaponSkinData {
        std::string skinKey;
        int32_t grantCount = 0;  ///< how many grants are still to be taken back
    };

    std::vector<std::string> standardWeaponsUnlockSources;
    std::map<WeaponKey, std::vector<std::string>> weaponSkins{
        {WeaponKey::SCAR, {"Standard"}},  {WeaponKey::P226, {"Standard"}},        {WeaponKey::Fists, {"Standard"}},
        {WeaponKey::Knife, {"Standard"}}, {WeaponKey::Grenade, {"Standard"}},     {WeaponKey::Spray, {"Standard"}},
        {WeaponKey::Bow, {"Standard"}},   {WeaponKey::SmokeGrenade, {"Standard"}}};
    std::map<WeaponKey, std::vector<TemporaryWeaponSkinData>> temporaryWeaponSkins;

    bool AreAllStandardWeaponsUnlocked() const { return !standardWeaponsUnlockSources.empty(); }
    bool HaveWeapon(const WeaponId& weapon) const;
    bool HaveWeapon(WeaponKey weapon) const;
    std::vector<WeaponKey> GetAllKeys() const;
    /// None when the weapon is not owned.
    std::optional<std::vector<std::string>> TryGetAllSkins(WeaponKey weapon) const;

    // None of these saves.
    bool TryAddSkin(const WeaponId& weapon);
    void AddSkin(const WeaponId& weapon);
    bool TryRemove(const WeaponId& weapon);
    void AddTemporarySkin(const WeaponId& weapon);
    bool TryRemoveTemporary(const WeaponId& weapon);

    bool HasStandardWeaponsUnlock(std::string_view source) const;
    void AddStandardWeaponsUnlock(std::string_view source);
    void RemoveStandardWeaponsUnlock(std::string_view source);

    /// From now on this selection follows every change of ownership. It must outlive this record.
    void BindSelection(WeaponSelectStorageData& selection);

    /// After every change of ownership, with the selection brought up to date.
    engine::Event<> OnUpdateData;

private:
    void Notify();

    WeaponSelectStorageData* _selection = nullptr;
};
BOOST_DESCRIBE_STRUCT(WeaponUnlockedStorageData::TemporaryWeaponSkinData, (), (skinKey, grantCount))
BOOST_DESCRIBE_STRUCT(WeaponUnlockedStorageData, (),
                      (standardWeaponsUnlockSources, weaponSkins, temporaryWeaponSkins, AreAllStandardWeaponsUnlocked))
