// Remote config values, with defaults that apply until the service answers. Fetched once per launch and frozen before
// the game starts, so a launch never mixes two configurations.
#pragma once

#include "game/base/terms/WeaponKey.h"
#include "game/profile/identity/ABTestService.h"

#include <vector>

struct PlayerProgress;

class FirebaseRemoteConfigLoader {
public:
    /// Fetches the values; only the first call does anything. No failure reaches the caller.
    static engine::Task<> LoadAsync();

    /// Sets the experiment's defaults. Throws std::out_of_range for an invalid mode or group.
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

    /// Gives a newly created profile the starting weapons, replacing its own.
    static void ApplyNewPlayerWeapons(PlayerProgress& progress);
    /// Lent to new players for a set number of hours.
    static const std::vector<WeaponKey>& NewPlayerBonusWeapons();
    static double NewPlayerBonusDurationHours();
    /// One for each of a new player's first matches.
    static const std::vector<float>& NewPlayerDamageMultipliers();
    static const std::vector<float>& NewPlayerAimMultipliers();
};
