/*
 * Puts a weapon into a WeaponInfo with both state bytes at zero.
 */
#include "game/match/players/WeaponInfo.h"

#include "game/diagnostics/DebugMode.h"

void WeaponInfo::Clear(WeaponKey weapon) {
    *this = {weapon};
    DebugMode::Log("WeaponInfo.Clear({})", weapon);
}
