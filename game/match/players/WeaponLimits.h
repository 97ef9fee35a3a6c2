// The most that each weapon can do to the other players, worked out from the balance by which everybody plays. The
// server judges the players' reports by it.
#pragma once

#include "game/weapons/core/WeaponSet.h"

#include <string>

struct WeaponLimits {
    // One hit
    float damage = 0;     ///< without the bonus of new players
    float push = 0;       ///< in metres per second
    float freeze = 0;     ///< in seconds
    float leastHarm = 0;  ///< of a hit that also pushes or freezes

    // One attack
    int32_t hits = 1;         ///< on one body
    bool isPiercing = false;  ///< as many on each of the others
    bool hitsFirst = false;   ///< the hits are reported just before the attack
    int32_t pending = 1;      ///< so many of the latest attacks can still hit
    int32_t events = 1;       ///< of what it leaves in the room
    int32_t flames = 0;

    // Many attacks
    float interval = 0;    ///< between two, in seconds
    float reload = 0;      ///< what reloading adds to that
    int32_t capacity = 0;  ///< attacks before the first reload
    int32_t reserve = 0;   ///< and after it, until the next life

    std::string balance;  ///< its part of the balance file

    /// Null for a weapon that the catalogue doesn't have.
    static const WeaponLimits* Of(WeaponKey weapon);
    /// Takes the catalogue's weapons as the remote balance file changes them; that may be empty. Throws when it is
    /// broken, and changes nothing then.
    static void Apply(WeaponItems weapons, const std::string& remoteBalance);
};
