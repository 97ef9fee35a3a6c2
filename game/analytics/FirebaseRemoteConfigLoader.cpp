/*
 * Keeps the tunable values in one process-wide Values, which starts with built-in defaults. Only
 * ConfigureABTestDefaults changes them here; the getters read them, and ApplyNewPlayerWeapons
 * copies the weapon list into a profile.
 */
#include "game/analytics/FirebaseRemoteConfigLoader.h"

#include "game/profile/PlayerProgress.h"

namespace {

using enum WeaponKey;

struct Values {
    ABTestService::TestMode abTestMode = ABTestService::TestMode::Testing;
    int abTestAcceptedVariant = 0;
    std::vector<WeaponKey> newPlayerWeapons{SCAR, P226, Fists, Grenade, Bow, Spray, Knife, SmokeGrenade};
    // Ordered by match: 1.75 for the first, 1.5 for the second, 1.25 for the third.
    std::vector<float> newPlayerDamageMultipliers{1.75f, 1.5f, 1.25f};
    std::vector<float> newPlayerAimMultipliers{1.5f, 1.3f, 1.15f};
};

Values& Current() {
    static auto& values = *new Values;
    return values;
}

}  // namespace

void FirebaseRemoteConfigLoader::ConfigureABTestDefaults(ABTestService::TestMode mode, int acceptedVariant) {
    // An enum cast from a number may match no member. Both checks run before either assignment, so
    // a throw leaves the earlier mode and variant in place.
    if (!engine::FindEnumMember(engine::MembersOf<ABTestService::TestMode>(), int64_t(mode))) {
        throw std::out_of_range("mode");
    }
    if (acceptedVariant < 0 || acceptedVariant >= ABTestService::VariantsCount) {
        throw std::out_of_range("acceptedVariant");
    }
    Current().abTestMode = mode;
    Current().abTestAcceptedVariant = acceptedVariant;
}

ABTestService::TestMode FirebaseRemoteConfigLoader::ABTestMode() { return Current().abTestMode; }
int FirebaseRemoteConfigLoader::ABTestAcceptedVariant() { return Current().abTestAcceptedVariant; }

void FirebaseRemoteConfigLoader::ApplyNewPlayerWeapons(PlayerProgress& progress) {
    auto& owned = progress.weaponUnlockedStorage;
    // Owned skins and selection are both emptied first, so nothing from before the call remains.
    owned.weaponSkins.clear();
    progress.weaponSelectStorage.selectedWeaponSkins.clear();
    for (WeaponKey weapon : Current().newPlayerWeapons) owned.weaponSkins[weapon] = {PlayerProgress::StandardSkinKey};
    // Comes after the refill, so that it works on the starting weapons and an empty selection.
    owned.BindSelection(progress.weaponSelectStorage);
}

// The reference stays valid for the whole process, as Values is never destroyed.
const std::vector<float>& FirebaseRemoteConfigLoader::NewPlayerDamageMultipliers() {
    return Current().newPlayerDamageMultipliers;
}

const std::vector<float>& FirebaseRemoteConfigLoader::NewPlayerAimMultipliers() {
    return Current().newPlayerAimMultipliers;
}
