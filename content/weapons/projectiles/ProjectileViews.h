// How every projectile looks and sounds. Each function adds one view as a child of a bullet's root, so that the local
// player's bullets and the replicas of other players' look alike.
#pragma once

#include "game/weapons/views/projectiles/RayViews.h"
#include "game/weapons/views/projectiles/ThrownViews.h"
#include "game/weapons/views/projectiles/TraceViews.h"

namespace ProjectileViews {

HitScanStandardBulletView& AddTrace(engine::SceneObject& bullet);
HitScanStandardBulletView& AddSniperTrace(engine::SceneObject& bullet);
ExogunBulletView& AddExoBolt(engine::SceneObject& bullet);
BulletLaserRayView& AddBeam(engine::SceneObject& bullet);
BulletPortalGunView& AddPortalShot(engine::SceneObject& bullet);

RPGBulletModelView& AddRocket(engine::SceneObject& bullet);
GrenadeLauncherBulletView& AddShell(engine::SceneObject& bullet);
PaintballBulletView& AddPaintball(engine::SceneObject& bullet);
BulletFreezeRayView& AddFreezeBolt(engine::SceneObject& bullet);
BowBulletView& AddArrow(engine::SceneObject& bullet);
SlingshotBulletView& AddStone(engine::SceneObject& bullet);

// What is thrown also gets its rigid body, collider and layer, on the root.
BulletExplosiveGrenadeView& AddGrenade(engine::SceneObject& bullet);
BulletFlashGrenadeView& AddFlashGrenade(engine::SceneObject& bullet);
BulletSmokeGrenadeView& AddSmokeGrenade(engine::SceneObject& bullet);
BulletMolotovView& AddMolotov(engine::SceneObject& bullet);
BulletSubspaceTripmineView& AddTripmine(engine::SceneObject& bullet);
BulletPortalGemView& AddPortalGem(engine::SceneObject& bullet);

}  // namespace ProjectileViews
