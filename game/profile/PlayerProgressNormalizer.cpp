/*
 * Repairs a progress in place: it drops blank and repeated entries, replaces selections that are
 * not owned and brings numbers into range. KeepFirsts does most of the list work. For skins and
 * weapons, the owned lists are cleaned first and the selections are then checked against them, so
 * that order matters.
 */
#include "game/profile/PlayerProgressNormalizer.h"

#include "engine/text/Unicode.h"
#include "game/profile/PlayerProgress.h"

#include <cmath>

namespace {

/// Keeps the first entry of each key, in order; blank texts are no keys.
template <class T, class Key = std::identity>
void KeepFirsts(std::vector<T>& list, Key key = {}) {
    // The entries before end are the ones kept so far. From "a", "", "a", "b" the list becomes
    // "a", "b".
    auto end = list.begin();
    for (auto item = list.begin(); item != list.end(); ++item) {
        const auto& itemKey = std::invoke(key, *item);
        if constexpr (std::is_convertible_v<decltype(itemKey), std::string_view>) {
            if (engine::IsBlank(itemKey)) continue;
        }
        if (std::ranges::find(list.begin(), end, itemKey, key) != end) continue;
        // Moving an entry onto itself could lose its content.
        if (end != item) *end = std::move(*item);
        ++end;
    }
    list.erase(end, list.end());
}

void NormalizeCharacterSkins(CharacterSkinsData& skins) {
    KeepFirsts(skins.unlockedSkins);
    // Added before the selection is checked, so the fallback below is always an owned skin.
    if (!skins.HaveSkin(PlayerProgress::StandardSkinKey)) {
        skins.unlockedSkins.push_back(PlayerProgress::StandardSkinKey);
    }
    if (!skins.HaveSkin(skins.selectSkinKey)) skins.selectSkinKey = PlayerProgress::StandardSkinKey;
}

/// Entries of one skin become one, with all their grants.
void MergeGrants(std::vector<WeaponUnlockedStorageData::TemporaryWeaponSkinData>& skins) {
    std::remove_reference_t<decltype(skins)> kept;
    for (auto& skin : skins) {
        if (engine::IsBlank(skin.skinKey)) continue;
        // An entry stands for at least one grant, even with a count of zero or less.
        skin.grantCount = std::max(skin.grantCount, 1);
        auto first =
            std::ranges::find(kept, skin.skinKey, &WeaponUnlockedStorageData::TemporaryWeaponSkinData::skinKey);
        if (first == kept.end()) {
            kept.push_back(std::move(skin));
        } else {
            // Adds only what still fits: a count one below the maximum grows by 1 when 5 more are
            // merged in, instead of overflowing.
            first->grantCount += std::min(skin.grantCount, std::numeric_limits<int32_t>::max() - first->grantCount);
        }
    }
    skins = std::move(kept);
}

void NormalizeWeapons(WeaponUnlockedStorageData& owned, WeaponSelectStorageData& selected) {
    for (auto& [weapon, skins] : owned.weaponSkins) {
        KeepFirsts(skins);
        // Cleaning may have emptied the list, and an owned weapon keeps at least this skin.
        if (skins.empty()) skins.push_back(PlayerProgress::StandardSkinKey);
    }
    for (auto& [weapon, skins] : owned.temporaryWeaponSkins) MergeGrants(skins);
    // Merging drops blank keys, which may leave a weapon without temporary skins.
    std::erase_if(owned.temporaryWeaponSkins, [](auto& entry) { return entry.second.empty(); });
    KeepFirsts(owned.standardWeaponsUnlockSources);

    // Selections of weapons that are not owned go entirely; for the others, the loop below resets
    // just the skin.
    std::erase_if(selected.selectedWeaponSkins, [&](auto& entry) { return !owned.HaveWeapon(entry.first); });
    for (auto& [weapon, skin] : selected.selectedWeaponSkins) {
        if (!owned.HaveWeapon({weapon, skin})) skin = PlayerProgress::StandardSkinKey;
    }
    owned.BindSelection(selected);
}

// Needed before std::clamp, which returns NaN unchanged. Infinity also becomes the fallback, not
// the nearest limit: an infinite scale gives 1, while an anchor of 1.3 is clamped to 1.
float FiniteOr(float otherwise, float value) { return std::isfinite(value) ? value : otherwise; }

void NormalizeItem(ControlLayoutItem& item) {
    item.anchorX = std::clamp(FiniteOr(0, item.anchorX), 0.0f, 1.0f);
    item.anchorY = std::clamp(FiniteOr(0, item.anchorY), 0.0f, 1.0f);
    item.x = FiniteOr(0, item.x);
    item.y = FiniteOr(0, item.y);
    item.scale = std::clamp(FiniteOr(1, item.scale), ControlLayoutItem::MinScale, ControlLayoutItem::MaxScale);
}

void NormalizeControls(MobileControlsData& controls) {
    if (engine::IsBlank(controls.selectedId)) controls.selectedId = ControlLayout::Fingers2Id;

    KeepFirsts(controls.custom, &ControlLayout::id);
    // Cut only after repeats are gone, so they take no places; the first layouts stay.
    if (controls.custom.size() > MobileControlsData::MaxCustomLayouts) {
        controls.custom.resize(MobileControlsData::MaxCustomLayouts);
    }
    for (ControlLayout& layout : controls.custom) {
        layout.name.resize(engine::CutUtf16(layout.name, MobileControlsData::MaxNameLength).size());
        KeepFirsts(layout.items, &ControlLayoutItem::id);
        std::ranges::for_each(layout.items, NormalizeItem);
    }

    KeepFirsts(controls.builtIn, &BuiltInLayoutSettings::id);
    // Settings are kept only for ids that are in BuiltInIds.
    std::erase_if(controls.builtIn,
                  [](auto& settings) { return std::ranges::count(ControlLayout::BuiltInIds, settings.id) == 0; });
}

}  // namespace

void PlayerProgressNormalizer::Normalize(PlayerProgress& progress) {
    NormalizeCharacterSkins(progress.characterSkins);
    NormalizeWeapons(progress.weaponUnlockedStorage, progress.weaponSelectStorage);
    // A negative count becomes 0, and one above the maximum becomes the maximum.
    progress.rewardSkin.collectedCount =
        std::clamp(progress.rewardSkin.collectedCount, 0, RewardSkinData::MAX_AD_COUNT);
    KeepFirsts(progress.tutorial.completeTutorials);
    NormalizeControls(progress.mobileControls);
}
