// How each sort of weapon is replayed in another player's hands: the weapon, and the replica of its bullet.
#pragma once

#include "content/weapons/WeaponDesign.h"

namespace RemoteDesigns {

using Remote = WeaponDesign::Remote;

Remote StandardGun();
Remote Shotgun();
Remote Minigun();
Remote SniperRifle();
Remote ExoGun();
Remote EnergyRifle();

Remote Bow();
Remote Slingshot();
Remote PaintballGun();
Remote FreezeRay();
Remote GrenadeLauncher();
Remote RocketLauncher();

Remote Grenade();
Remote FlashGrenade();
Remote SmokeGrenade();
Remote Molotov();
Remote Tripmine();
Remote PortalGem();
Remote PortalGun();
Remote JumpPadPlacer();

Remote Melee();
Remote Chainsaw();

}  // namespace RemoteDesigns
