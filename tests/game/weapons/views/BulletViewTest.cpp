/*
 * Explodes a grenade launcher shell on the underside of a thin slab, at 2.53 - 0.07 = 2.46, and
 * expects the effect's floor at ground height 0.
 */
#include "content/weapons/projectiles/ProjectileViews.h"
#include "game/weapons/views/projectiles/FiredViews.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

namespace engine::test {

using BulletViews = ArmedPlayer;

TEST_F(BulletViews, AnExplosionBelowAThinRoofLiesOnTheFloor) {
    AddWall({0, 2.53f, 5}, {4, 0.14f, 4});
    GrenadeLauncherBulletView& shell = ProjectileViews::AddShell(SceneObject::Create("Shell"));
    Wait(frame);
    shell.Explode({0, 2.46f, 5});
    EXPECT_NEAR(shell._explosionVfx->settings.floor, 0, 0.001f);
}

}  // namespace engine::test
