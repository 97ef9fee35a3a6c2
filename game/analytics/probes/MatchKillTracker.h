// Counts the local player's kills per weapon in a match.
#pragma once

#include <string>

class MatchKillTracker {
public:
    /// Called at launch; idempotent.
    static void Subscribe();
    /// "Knife:2,M16:1"; empty when there were none in this match.
    static std::string KillsByWeaponWire();
};
