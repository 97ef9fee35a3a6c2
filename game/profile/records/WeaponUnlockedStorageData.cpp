/*
 * Answers what is owned from three sources: permanent skins, counted temporary grants, and named
 * sources that unlock all weapons in the standard skin. The queries merge the three, while each
 * mutator edits one of them and ends in Notify if something changed. Notify repairs the bound
 * selection first and then raises the event. A map entry stands for an owned weapon, so the
 * removals erase a list that has become empty.
 */
#include "game/profile/records/WeaponUnlockedStorageData.h"

#include "game/profile/PlayerProgress.h"

namespace {

constexpr auto standard = PlayerProgress::StandardSkinKey;

// Works for const and mutable maps alike. Null means no entry, and the lookup does not insert one.
template <class Map>
auto* FindIn(Map& map, WeaponKey weapon) {
    auto place = map.find(weapon);
    return place == map.end() ? nullptr : &place->second;
}

// Compares the skin key alone, whatever the grant count.
template <class List>
auto FindSkin(List& list, const std::string& skin) {
    return std::ranges::find(list, skin, &WeaponUnlockedStorageData::TemporaryWeaponSkinData::skinKey);
}

}  // namespace

bool WeaponUnlockedStorageData::HaveWeapon(const WeaponId& weapon) const {
    // A source unlocks the standard skin alone; other skins still need an entry below. None is not
    // a weapon, so it stays excluded.
    if (AreAllStandardWeaponsUnlocked() && weapon.skinKey == standard) return weapon.weaponKey != WeaponKey::None;
    auto* skins = FindIn(weaponSkins, weapon.weaponKey);
    if (skins && std::ranges::count(*skins, weapon.skinKey) > 0) return true;
    auto* temporary = FindIn(temporaryWeaponSkins, weapon.weaponKey);
    return temporary && FindSkin(*temporary, weapon.skinKey) != temporary->end();
}

bool WeaponUnlockedStorageData::HaveWeapon(WeaponKey weapon) const {
    if (AreAllStandardWeaponsUnlocked()) return weapon != WeaponKey::None;
    return weaponSkins.contains(weapon) || temporaryWeaponSkins.contains(weapon);
}

std::vector<WeaponKey> WeaponUnlockedStorageData::GetAllKeys() const {
    std::vector<WeaponKey> keys;
    if (AreAllStandardWeaponsUnlocked()) {
        // The weapons come from the reflected enumerators, so one that is not described would be
        // left out.
        for (auto& member : engine::MembersOf<WeaponKey>()) keys.push_back(WeaponKey(member.value));
        std::erase(keys, WeaponKey::None);
        return keys;
    }
    for (auto& [weapon, skins] : weaponSkins) keys.push_back(weapon);
    for (auto& [weapon, skins] : temporaryWeaponSkins) {
        // A weapon with both permanent and temporary skins is listed once.
        if (!weaponSkins.contains(weapon)) keys.push_back(weapon);
    }
    return keys;
}

std::optional<std::vector<std::string>> WeaponUnlockedStorageData::TryGetAllSkins(WeaponKey weapon) const {
    std::vector<std::string> all;
    // Keeps the first occurrence. With a source active, permanent skins {Standard, A} and
    // temporary {A, B} give Standard, A, B. The order matters, since the selection falls back to
    // the front.
    auto add = [&](const std::string& skin) {
        if (std::ranges::count(all, skin) == 0) all.push_back(skin);
    };
    if (AreAllStandardWeaponsUnlocked() && weapon != WeaponKey::None) add(standard);
    if (auto* skins = FindIn(weaponSkins, weapon)) std::ranges::for_each(*skins, add);
    if (auto* temporary = FindIn(temporaryWeaponSkins, weapon)) {
        for (auto& skin : *temporary) add(skin.skinKey);
    }
    return all.empty() ? std::nullopt : std::optional(std::move(all));
}

bool WeaponUnlockedStorageData::TryAddSkin(const WeaponId& weapon) {
    // operator[] may create the list, but then the skin is not a duplicate and is added, so no
    // empty list stays behind.
    auto& skins = weaponSkins[weapon.weaponKey];
    if (std::ranges::count(skins, weapon.skinKey) > 0) return false;
    skins.push_back(weapon.skinKey);
    Notify();
    return true;
}

void WeaponUnlockedStorageData::AddSkin(const WeaponId& weapon) {
    if (TryAddSkin(weapon)) return;
    engine::Log::Error("[WeaponUnlockedStorageData] AddSkin: Skin {} for weapon {} already exists", weapon.skinKey,
                       weapon.weaponKey);
}

bool WeaponUnlockedStorageData::TryRemove(const WeaponId& weapon) {
    auto* skins = FindIn(weaponSkins, weapon.weaponKey);
    if (!skins) return false;
    auto place = std::ranges::find(*skins, weapon.skinKey);
    if (place == skins->end()) return false;
    skins->erase(place);
    // HaveWeapon and GetAllKeys go by the presence of the entry, so an empty list would still
    // count as an owned weapon.
    if (skins->empty()) weaponSkins.erase(weapon.weaponKey);
    Notify();
    return true;
}

// Grants are counted: after two grants of one skin, the first TryRemoveTemporary leaves it owned
// with a count of 1 and the second removes it. A permanent copy is independent of this.
void WeaponUnlockedStorageData::AddTemporarySkin(const WeaponId& weapon) {
    auto& skins = temporaryWeaponSkins[weapon.weaponKey];
    auto place = FindSkin(skins, weapon.skinKey);
    // A new item starts at 0 and the increment below makes it 1.
    if (place == skins.end()) place = skins.insert(place, {weapon.skinKey});
    ++place->grantCount;
    Notify();
}

bool WeaponUnlockedStorageData::TryRemoveTemporary(const WeaponId& weapon) {
    auto* skins = FindIn(temporaryWeaponSkins, weapon.weaponKey);
    if (!skins) return false;
    auto place = FindSkin(*skins, weapon.skinKey);
    if (place == skins->end()) return false;
    if (--place->grantCount < 1) skins->erase(place);
    // Frees the list that skins points to, so it must not be used after this line.
    if (skins->empty()) temporaryWeaponSkins.erase(weapon.weaponKey);
    Notify();
    return true;
}

bool WeaponUnlockedStorageData::HasStandardWeaponsUnlock(std::string_view source) const {
    return std::ranges::count(standardWeaponsUnlockSources, source) > 0;
}

void WeaponUnlockedStorageData::AddStandardWeaponsUnlock(std::string_view source) {
    // Sources are not counted: adding one twice has the effect of adding it once, and a single
    // removal takes it away.
    if (HasStandardWeaponsUnlock(source)) return;
    standardWeaponsUnlockSources.emplace_back(source);
    Notify();
}

void WeaponUnlockedStorageData::RemoveStandardWeaponsUnlock(std::string_view source) {
    auto place = std::ranges::find(standardWeaponsUnlockSources, source);
    if (place == standardWeaponsUnlockSources.end()) {
        engine::Log::Warning("[WeaponUnlockedStorageData] RemoveStandardWeaponsUnlock: Unlock source {} was not found",
                             source);
        return;
    }
    // The standard weapons stay unlocked while another source remains.
    standardWeaponsUnlockSources.erase(place);
    Notify();
}

// Repairs the selection at once, without raising OnUpdateData. A second call replaces the earlier
// selection.
void WeaponUnlockedStorageData::BindSelection(WeaponSelectStorageData& selection) {
    _selection = &selection;
    selection.SynchronizeUnlockedSkins(*this);
}

void WeaponUnlockedStorageData::Notify() {
    // Comes before the event, so listeners find a selection that matches the new ownership.
    if (_selection) _selection->SynchronizeUnlockedSkins(*this);
    OnUpdateData.Raise();
}
