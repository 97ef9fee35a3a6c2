/*
 * Reaches the chosen weapon of a slot through one shared lookup, hands the settings to
 * SaveLoadData for storage, and turns the graphics options into calls to the engine.
 */
#include "game/profile/PlayerSettings.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Quality.h"
#include "game/profile/SaveLoadData.h"

namespace {

/// Null for a slot that does not exist.
template <class Loadout>
auto* SlotOf(Loadout& loadout, WeaponCategory slot) {
    switch (slot) {
        case WeaponCategory::Main: return &loadout.main;
        case WeaponCategory::Secondary: return &loadout.secondary;
        case WeaponCategory::CloseCombat: return &loadout.closeCombat;
        case WeaponCategory::Utility: return &loadout.utility;
    }
    // The cast gives this return the same pointer type as the others, const or not; a bare nullptr
    // would break the deduction of auto.
    return static_cast<decltype(&loadout.main)>(nullptr);
}

}  // namespace

WeaponKey LoadoutData::GetWeapon(WeaponCategory slot) const {
    auto* weapon = SlotOf(*this, slot);
    return weapon ? *weapon : WeaponKey::None;
}

void LoadoutData::SetWeapon(WeaponCategory slot, WeaponKey weapon) {
    if (auto* place = SlotOf(*this, slot)) *place = weapon;
}

void PlayerSettings::Save() const { SaveLoadData::SaveData(*this); }

void GraphicsSettingsData::Apply() const {
    engine::FrameLoop::SetTargetFrameRate(frameRate);
    ApplyQuality(qualityLevel);
}

void GraphicsSettingsData::ApplyQuality(int32_t level) {
    constexpr int firstLevelOfPcs = 3;  // below are those of phones
    // Level 1 stays 1 on a phone and becomes 4 elsewhere.
    engine::Quality::SetLevel(level + (engine::DeviceProfile::Current().IsPhone() ? 0 : firstLevelOfPcs));
}
