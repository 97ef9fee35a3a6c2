// The values that can be tuned for everybody from outside, with what holds until the service has answered. They are
// fetched once per launch, and frozen before the game begins: no launch mixes two configurations.
#pragma once

#include "game/base/terms/WeaponKey.h"
#include "game/profile/identity/ABTestService.h"

#include <vector>

struct PlayerProgress;

class FirebaseRemoteConfigLoader {
public:
    /// Fetches the values; only the first call does anything. No failure reaches the caller.
    static engine::Task<> LoadAsync();

    /// What holds for the experiment until the service says otherwise. Raises std::out_of_range for a mode or a group
    /// that there is not.
    static void ConfigureABTestDefaults(ABTestService::TestMode mode, int acceptedVariant);
    /// From now on nothing changes until the next launch.
    static void FreezeSessionValues();
    static ABTestService::TestMode ABTestMode();
    static int ABTestAcceptedVariant();

    /// New players get the tutorial.
    static bool TutorialEnabled();
    /// "remote", "default", or "none" before the service was asked.
    static const std::string& TutorialEnabledSource();
    /// How many weapons are offered before a match, 0 to 4.
    static int PreMatchWeaponOfferCount();

    /// Replaces the weapons of a profile that was just made by those every player starts with.
    static void ApplyNewPlayerWeapons(PlayerProgress& progress);
    /// Lent to new players, for so many hours.
    static const std::vector<WeaponKey>& NewPlayerBonusWeapons();
    static double NewPlayerBonusDurationHours();
    /// One for each of a new player's first matches.
    static const std::vector<float>& NewPlayerDamageMultipliers();
    static const std::vector<float>& NewPlayerAimMultipliers();
};
