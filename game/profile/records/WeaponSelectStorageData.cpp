/*
 * Reads the worn skins and repairs them against what is owned. WeaponUnlockedStorageData calls the
 * repair when it is bound and after each change it announces.
 */
#include "game/profile/records/WeaponSelectStorageData.h"

#include "game/profile/PlayerProgress.h"

std::string WeaponSelectStorageData::CurrentSkin(WeaponKey weapon) const {
    return TryGetCurrentSkin(weapon).value_or(PlayerProgress::StandardSkinKey);
}

std::optional<std::string> WeaponSelectStorageData::TryGetCurrentSkin(WeaponKey weapon) const {
    auto place = selectedWeaponSkins.find(weapon);
    return place == selectedWeaponSkins.end() ? std::nullopt : std::optional(place->second);
}

void WeaponSelectStorageData::SynchronizeUnlockedSkins(const WeaponUnlockedStorageData& unlocked) {
    // Goes through owned weapons, so the selection of a weapon that is no longer owned stays as it
    // was.
    for (WeaponKey weapon : unlocked.GetAllKeys()) {
        auto current = TryGetCurrentSkin(weapon);
        if (current && unlocked.HaveWeapon({weapon, *current})) continue;
        if (unlocked.HaveWeapon({weapon, PlayerProgress::StandardSkinKey})) {
            selectedWeaponSkins[weapon] = PlayerProgress::StandardSkinKey;
        } else if (auto skins = unlocked.TryGetAllSkins(weapon)) {
            // front() has an element, because TryGetAllSkins returns none in place of an empty
            // list.
            selectedWeaponSkins[weapon] = skins->front();
        }
    }
}
