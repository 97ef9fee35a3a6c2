/*
 * Turns an empty object into a projectile or something left behind. Most builders first let
 * ProjectileViews create the visible part, then add the component that decides the behaviour and
 * hand it that view. Mines and flames also get a trigger zone.
 */
#include "content/weapons/projectiles/OwnerBullets.h"

#include "content/effects/FireAndSmoke.h"
#include "content/places/Mechanisms.h"
#include "content/weapons/projectiles/ProjectileViews.h"
#include "game/weapons/kinds/bullets/BulletMolotov.h"
#include "game/weapons/kinds/bullets/BulletSubspaceTripmine.h"
#include "game/weapons/kinds/bullets/FiredBullets.h"
#include "game/weapons/kinds/bullets/Grenades.h"
#include "game/weapons/kinds/bullets/InstantBullets.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"

using namespace engine;
using namespace ProjectileViews;
using namespace WeaponSpace;

namespace OwnerBullets {

// The view is an argument, so it is complete before the component is added. `_view` is set only
// after that, so nothing that runs during root.Add can use it yet.
template <class Kind, class View>
static Kind& Add(SceneObject& root, View& view) {
    auto& bullet = root.Add<Kind>();
    bullet._view = view;
    return bullet;
}

// Shared by the mine and the own flames, so a change of the mode affects both.
static TriggerZoneShooter& AddTriggerForAll(SceneObject& root, float radius) {
    TriggerZoneShooter& zone = Effects::AddTrigger(root, radius);
    zone._mode = TriggerZoneShooter::ModeType::OwnerAndRemote;
    return zone;
}

void Standard(SceneObject& root) { Add<BulletHitScanStandard>(root, AddTrace(root)); }
void Piercing(SceneObject& root) { Add<BulletHitScanThrough>(root, AddSniperTrace(root)); }
void Beam(SceneObject& root) { Add<BulletLaserRay>(root, AddBeam(root)); }

/// The balance file has no say in this curve: a DamageFalloff block never reaches the bolt.
void ExoBolt(SceneObject& root) {
    // Damage falls in a straight line from 1 at 0.8 to 0.4 at 2.5, so halfway, at 1.65, it is 0.7.
    Add<BulletExogun>(root, AddExoBolt(root))._explosionDamageFalloff = Curve::Linear(0.8f, 1, 2.5f, 0.4f);
}

void Rocket(SceneObject& root) { Add<BulletRPG>(root, AddRocket(root)); }
void Shell(SceneObject& root) { Add<BulletGrenadeLauncher>(root, AddShell(root)); }
void Paintball(SceneObject& root) { Add<BulletPaintball>(root, AddPaintball(root)); }
void FreezeBolt(SceneObject& root) { Add<BulletFreezeRay>(root, AddFreezeBolt(root)); }
void Arrow(SceneObject& root) { Add<BulletBow>(root, AddArrow(root)); }
void Stone(SceneObject& root) { Add<BulletSlingshot>(root, AddStone(root)); }

// The views of these thrown weapons also put the box collider and the Rigidbody on the root, so
// both are there before the bullet component is.
void Grenade(SceneObject& root) { Add<BulletExplosiveGrenade>(root, AddGrenade(root)); }
void FlashGrenade(SceneObject& root) { Add<BulletFlashGrenade>(root, AddFlashGrenade(root)); }
void SmokeGrenade(SceneObject& root) { Add<BulletSmokeGrenade>(root, AddSmokeGrenade(root)); }
void Molotov(SceneObject& root) { Add<BulletMolotov>(root, AddMolotov(root)); }

void Tripmine(SceneObject& root) {
    // The right side of an assignment is evaluated first, so the zone is made before the view, the
    // body and the bullet.
    Add<BulletSubspaceTripmine>(root, AddTripmine(root))._triggerZone = AddTriggerForAll(root, 1.6f);
}

// No view is made for this one, so `_view` keeps its default.
void PadShot(SceneObject& root) { root.Add<BulletJumpPadPlacer>(); }
void PortalShot(SceneObject& root) { Add<BulletPortalGun>(root, AddPortalShot(root)); }
void PortalGem(SceneObject& root) { Add<BulletPortalGem>(root, AddPortalGem(root)); }

void Pad(SceneObject& root) { Content::MakeJumpPad(root); }

void Flame(SceneObject& root) {
    Effects::AddFire(root);
    root.Add<FlameFragment>()._trigger = AddTriggerForAll(root, 0.95f);
}

// Looks the same as the own flame, but has no trigger zone.
void RemoteFlame(SceneObject& root) {
    Effects::AddFire(root);
    root.Add<FlameFragmentRemote>();
}

}  // namespace OwnerBullets
