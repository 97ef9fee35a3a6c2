// The values that can be tuned for everybody from outside, with what holds until the service has answered.
#pragma once

#include "game/profile/identity/ABTestService.h"

#include <vector>

struct PlayerProgress;

class FirebaseRemoteConfigLoader {
public:
    /// What holds for the experiment until the service says otherwise. Raises std::out_of_range for a mode or a group
    /// that there is not.
    static void ConfigureABTestDefaults(ABTestService::TestMode mode, int acceptedVariant);
    /// From now on nothing changes until the next launch.
    static void FreezeSessionValues() {}
    static ABTestService::TestMode ABTestMode();
    static int ABTestAcceptedVariant();

    /// Replaces the weapons of a profile that was just made by those every player starts with.
    static void ApplyNewPlayerWeapons(PlayerProgress& progress);

    /// One for each of a new player's first matches.
    static const std::vector<float>& NewPlayerDamageMultipliers();
    static const std::vector<float>& NewPlayerAimMultipliers();
};
