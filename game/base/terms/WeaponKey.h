// Every weapon by name and number, and the slot of the loadout that it belongs to. Numbers are stored in saves and sent
// on the wire; names appear in saves, in the balance file and in the log. So neither ever changes.
#pragma once

#include "engine/text/EnumNames.h"

#include <cstdint>

enum class WeaponKey : int32_t {
    None = 0,
    SCAR = 1,
    ExoGun = 2,
    GrenadeLauncher = 3,
    Minigun = 4,
    PaintballGun = 5,
    P226 = 6,
    Revolver = 7,
    M16 = 8,
    RPG = 9,
    SawedOff = 10,
    Remington870 = 11,
    Slingshot = 12,
    AWP = 13,
    Uzi = 14,
    Fists = 15,
    Knife = 16,
    Scythe = 17,
    Grenade = 18,
    PortalGun = 19,
    Molotov = 20,
    FlashGrenade = 21,
    SmokeGrenade = 22,
    JumpPadPlacer = 23,
    PortalGem = 24,
    Spray = 25,
    EnergyRifle = 26,
    Bow = 27,
    FreezeRay = 28,
    Chainsaw = 29,
    SubspaceTripmine = 30,
};
BOOST_DESCRIBE_ENUM(WeaponKey, None, SCAR, ExoGun, GrenadeLauncher, Minigun, PaintballGun, P226, Revolver, M16, RPG,
                    SawedOff, Remington870, Slingshot, AWP, Uzi, Fists, Knife, Scythe, Grenade, PortalGun, Molotov,
                    FlashGrenade, SmokeGrenade, JumpPadPlacer, PortalGem, Spray, EnergyRifle, Bow, FreezeRay, Chainsaw,
                    SubspaceTripmine)

enum class WeaponCategory : int32_t { Main = 0, Secondary = 1, CloseCombat = 2, Utility = 3 };
BOOST_DESCRIBE_ENUM(WeaponCategory, Main, Secondary, CloseCombat, Utility)
