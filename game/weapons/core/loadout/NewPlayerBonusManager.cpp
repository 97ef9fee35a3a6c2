/*
 * Runs the loan of weapons from two entries in the profile: a record with the end date and an
 * active flag, and the list of what was lent. At the start of the component, OnStart picks one of
 * four ways: grant, take back, convert an older unlock, or leave things alone. Weapons are lent as
 * temporary skins, and the list tells Revoke which of them to remove. Grant, Revoke and
 * ReplaceLegacyUnlock all finish in Store, which writes both entries and saves the profile.
 */
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"

#include "engine/text/TimeText.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DataBase.h"
#include "game/profile/records/CustomValues.h"
#include "game/ui/Window.h"

namespace {

using enum WeaponKey;
constexpr WeaponKey LegacyOfferWeapons[] = {PaintballGun, M16, Uzi, Revolver, Scythe, JumpPadPlacer, FlashGrenade};

PlayerProgress& Progress() { return DataBase::PlayerData().progress; }

/// Each weapon once.
std::vector<WeaponId> Lend(std::span<const WeaponKey> keys) {
    std::vector<WeaponId> granted;
    for (const WeaponKey key : keys) {
        // Skips None and repeats, so M16, M16, Uzi lends two weapons and the stored list has no
        // duplicates.
        if (key == None || std::ranges::count(granted, key, &WeaponId::weaponKey)) continue;
        granted.push_back({key, PlayerProgress::StandardSkinKey});
        Progress().weaponUnlockedStorage.AddTemporarySkin(granted.back());
    }
    return granted;
}

}  // namespace

std::vector<WeaponId> NewPlayerBonusManager::GrantedWeapons() {
    return Progress().simpleStorage.GetOrNew<std::vector<WeaponId>>(GRANTED_WEAPONS_KEY);
}

bool NewPlayerBonusManager::IsOnlyLent(WeaponKey weapon) {
    const WeaponUnlockedStorageData& unlocked = Progress().weaponUnlockedStorage;
    // Both must hold: the weapon is on the list of loans, and weaponSkins has no entry for it.
    return std::ranges::count(GrantedWeapons(), weapon, &WeaponId::weaponKey) && !unlocked.weaponSkins.contains(weapon);
}

void NewPlayerBonusManager::ShowEnd(engine::Label& label, const char* textKey) {
    const auto end = Progress().simpleStorage.GetOrNew<NewPlayerBonusData>(STORAGE_KEY).expirationDate;
    const auto part = [&](const char* pattern) { return engine::FormatLocalTime(end, pattern).value_or("?"); };
    LocalizedTextBinding::SetText(label, textKey, part("HH:mm"), part("dd"), part("MM"), part("yyyy"));
}

void NewPlayerBonusManager::OnStart() {
    const CustomDataStorage& storage = Progress().simpleStorage;
    // Revoke keeps the record and only clears its flag, so a player who had the bonus does not get
    // it again. When Grant gives up early nothing is stored, and the next start tries again.
    if (!storage.Contains(STORAGE_KEY)) return Grant();

    _data = storage.GetOrNew<NewPlayerBonusData>(STORAGE_KEY);
    // An active loan is taken back once its period is over. An inactive one should have no list
    // any more; if there still is one, the weapons on it are taken back now.
    if (_data.isActive ? !_data.IsPeriodActive() : storage.Contains(GRANTED_WEAPONS_KEY)) {
        Revoke();
    } else if (_data.isActive && Progress().weaponUnlockedStorage.HasStandardWeaponsUnlock(UNLOCK_WEAPONS_KEY)) {
        ReplaceLegacyUnlock();
    }
}

void NewPlayerBonusManager::Grant() {
    const std::chrono::duration<double, std::ratio<3600>> period(
        FirebaseRemoteConfigLoader::NewPlayerBonusDurationHours());
    // A duration of zero or less turns the bonus off.
    if (period.count() <= 0) return;
    const std::vector<WeaponId> granted = Lend(FirebaseRemoteConfigLoader::NewPlayerBonusWeapons());
    if (granted.empty()) return;

    const engine::UtcTime now = DateTimeUts::Now();
    // Compares with the time left before adding, since the sum could pass the largest date. A
    // longer period ends at Max instead.
    _data.expirationDate =
        period < DateTimeUts::Max - now ? now + std::chrono::duration_cast<engine::Ticks>(period) : DateTimeUts::Max;
    _data.isActive = true;
    // The date and the flag must be set by now, because Store writes _data as it stands.
    Store(granted);
    _window->Open();
}

void NewPlayerBonusManager::Revoke() {
    WeaponUnlockedStorageData& unlocked = Progress().weaponUnlockedStorage;
    WeaponSelectStorageData& selection = Progress().weaponSelectStorage;
    if (unlocked.HasStandardWeaponsUnlock(UNLOCK_WEAPONS_KEY)) unlocked.RemoveStandardWeaponsUnlock(UNLOCK_WEAPONS_KEY);
    for (const WeaponId& weapon : GrantedWeapons()) {
        // The loan has to go first. Only then does HaveWeapon tell whether the player has the
        // weapon in some other way and may keep it selected.
        unlocked.TryRemoveTemporary(weapon);
        if (!unlocked.HaveWeapon(weapon) && selection.IsUsingSkin(weapon))
            selection.RemoveCurrentSkin(weapon.weaponKey);
    }
    _data.isActive = false;
    Store({});
}

void NewPlayerBonusManager::ReplaceLegacyUnlock() {
    // Lends before the general unlock is removed, so these weapons stay unlocked throughout. The
    // end date in _data is not touched: the player keeps the time that was left.
    const std::vector<WeaponId> granted = Lend(LegacyOfferWeapons);
    Progress().weaponUnlockedStorage.RemoveStandardWeaponsUnlock(UNLOCK_WEAPONS_KEY);
    Store(granted);
}

void NewPlayerBonusManager::Store(const std::vector<WeaponId>& granted) {
    CustomDataStorage& storage = Progress().simpleStorage;
    if (granted.empty()) {
        // OnStart asks only whether the key exists, so an empty list must remove it, not be
        // stored.
        storage.Remove(GRANTED_WEAPONS_KEY);
    } else {
        storage.Set(GRANTED_WEAPONS_KEY, granted);
    }
    storage.Set(STORAGE_KEY, _data);
    Progress().Save();
}
