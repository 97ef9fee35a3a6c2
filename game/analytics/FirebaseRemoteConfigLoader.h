// The values that can be tuned for everybody from outside, with what holds until the service has answered.
#pragma once

#include <vector>

struct PlayerProgress;

class FirebaseRemoteConfigLoader {
public:
    /// Replaces the weapons of a profile that was just made by those every player starts with.
    static void ApplyNewPlayerWeapons(PlayerProgress& progress);

    /// One for each of a new player's first matches.
    static const std::vector<float>& NewPlayerDamageMultipliers();
    static const std::vector<float>& NewPlayerAimMultipliers();
};
