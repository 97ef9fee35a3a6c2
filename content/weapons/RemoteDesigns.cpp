/*
 * Pairs builder functions for each sort of weapon: one for the weapon in the other player's hands,
 * one for its bullet and, for the Molotov, one for the flame. The functions in RemoteDesigns build
 * nothing themselves; they return the builders, which WeaponCatalogue turns into templates. Most
 * builders come from Plain, which adds a component, and Viewed, which also adds a view; the
 * special ones are written out.
 */
#include "content/weapons/RemoteDesigns.h"

#include "content/sounds/GameMixer.h"
#include "content/weapons/PortalLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "content/weapons/projectiles/ProjectileViews.h"
#include "game/weapons/views/remotebullets/FiredBulletsRemote.h"
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"
#include "game/weapons/views/remotebullets/ThrownBulletsRemote.h"
#include "game/weapons/views/remoteweapons/GunsRemote.h"
#include "game/weapons/views/remoteweapons/MeleeRemote.h"
#include "game/weapons/views/remoteweapons/PlacersRemote.h"
#include "game/weapons/views/remoteweapons/ProjectileWeaponsRemote.h"

using namespace engine;
using namespace ProjectileViews;

namespace {

template <class T>
void Plain(SceneObject& root) {
    root.Add<T>();
}

// The view function is a template argument, so each pair gives an ordinary function without
// captures. Bullet needs a `_view` that can take what addView returns.
template <class Bullet, auto addView>
void Viewed(SceneObject& root) {
    // The right side runs first: the view is on the root before the bullet component is added.
    root.Add<Bullet>()._view = addView(root);
}

// Shared by the guns whose bullets look the same: standard gun, shotgun and minigun.
constexpr auto trace = Viewed<BulletHitScanStandardRemote, AddTrace>;

/// For continuous sounds alongside the shots.
AudioSourceProxy& AddMotor(SceneObject& root) {
    // Fully spatial, so the sound comes from the other player's position. The source goes on
    // before its proxy, on the same object.
    Content::AddSource(root).spatialBlend = 1;
    return root.Add<AudioSourceProxy>();
}

void BuildMinigun(SceneObject& root) { root.Add<MinigunRemote>()._audioWarmingUp = AddMotor(root); }
void BuildChainsaw(SceneObject& root) { root.Add<ChainsawRemote>()._audioWarming = AddMotor(root); }

void BuildPortalGun(SceneObject& root) {
    auto& gun = root.Add<PortalGunRemote>();
    // The model without a passage, unlike the owner's gun, which takes ownerPortal.
    gun._portalPrefab = &PortalLooks::model;
    gun._defaultPortalSkin = PortalLooks::DefaultSkin();
}

}  // namespace

namespace RemoteDesigns {

Remote StandardGun() { return {Plain<GunStandardRemote>, trace}; }
Remote Shotgun() { return {Plain<GunShootInPatternRemote>, trace}; }
Remote Minigun() { return {BuildMinigun, trace}; }
Remote SniperRifle() { return {Plain<AWPRemote>, Viewed<BulletHitScanThroughRemote, AddSniperTrace>}; }
Remote ExoGun() { return {Plain<ExogunRemote>, Viewed<BulletExogunRemote, AddExoBolt>}; }
Remote EnergyRifle() { return {Plain<EnergyRifleRemote>, Viewed<BulletLaserRayRemote, AddBeam>}; }

Remote Bow() { return {Plain<BowRemote>, Viewed<BulletBowRemote, AddArrow>}; }
Remote Slingshot() { return {Plain<SlingshotRemote>, Viewed<BulletSlingshotRemote, AddStone>}; }
Remote PaintballGun() { return {Plain<PaintballGunRemote>, Viewed<BulletPaintballRemote, AddPaintball>}; }
Remote FreezeRay() { return {Plain<FreezeRayRemote>, Viewed<BulletFreezeRayRemote, AddFreezeBolt>}; }
Remote GrenadeLauncher() { return {Plain<GrenadeLauncherRemote>, Viewed<BulletGrenadeLauncherRemote, AddShell>}; }
Remote RocketLauncher() { return {Plain<RPGRemote>, Viewed<BulletRPGRemote, AddRocket>}; }

Remote Grenade() { return {Plain<ExplosiveGrenadeRemote>, Viewed<BulletExplosiveGrenadeRemote, AddGrenade>}; }
Remote FlashGrenade() { return {Plain<FlashGrenadeRemote>, Viewed<BulletFlashGrenadeRemote, AddFlashGrenade>}; }
Remote SmokeGrenade() { return {Plain<SmokeGrenadeRemote>, Viewed<BulletSmokeGrenadeRemote, AddSmokeGrenade>}; }
// The one design with a third builder, for the flame.
Remote Molotov() { return {Plain<MolotowRemote>, Viewed<BulletMolotovRemote, AddMolotov>, OwnerBullets::RemoteFlame}; }
Remote Tripmine() { return {Plain<SubspaceTripmineRemote>, Viewed<BulletSubspaceTripmineRemote, AddTripmine>}; }
Remote PortalGem() { return {Plain<PortalGemRemote>, Viewed<BulletPortalGemRemote, AddPortalGem>}; }
Remote PortalGun() { return {BuildPortalGun, Viewed<BulletPortalGunRemote, AddPortalShot>}; }
// This bullet has no view, hence Plain for both.
Remote JumpPadPlacer() { return {Plain<JumpPadPlacerRemote>, Plain<BulletJumpPadPlacerRemote>}; }

// Without a bullet builder, the catalogue keeps a null template for the bullet.
Remote Melee() { return {Plain<MeleeStandardRemote>}; }
Remote Chainsaw() { return {BuildChainsaw}; }

}  // namespace RemoteDesigns
