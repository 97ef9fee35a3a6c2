// Counts what this device's player kills with in a match.
#pragma once

#include <string>

class MatchKillTracker {
public:
    /// Called at launch; again it changes nothing.
    static void Subscribe();
    /// "Knife:2,M16:1"; empty when there were none in this match.
    static std::string KillsByWeaponWire();
};
