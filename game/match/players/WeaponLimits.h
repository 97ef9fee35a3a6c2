// The most that each weapon can do to another player, worked out from the balance by which everybody plays. The server
// judges the players' reports by it.
#pragma once

#include "game/weapons/core/WeaponSet.h"

#include <string>

struct WeaponLimits {
    float damage = 0;         ///< of one hit, without the bonus of new players
    float perSecond = 0;      ///< damage in a row, to one body
    float push = 0;           ///< in metres per second
    float freeze = 0;         ///< in seconds
    float interval = 0;       ///< between two attacks, in seconds
    float flight = 0;         ///< for so long it can still hit when it isn't carried any more, in seconds
    bool isPiercing = false;  ///< one attack can do all this to several bodies
    std::string balance;      ///< its part of the balance file

    /// Null for a weapon that the catalogue doesn't have.
    static const WeaponLimits* Of(WeaponKey weapon);
    /// Takes the catalogue's weapons as the remote balance file changes them; that may be empty. Throws when it is
    /// broken, and changes nothing then.
    static void Apply(WeaponItems weapons, const std::string& remoteBalance);
};
