#include "content/weapons/projectiles/ProjectileViews.h"
#include "game/weapons/views/projectiles/FiredViews.h"
#include "tests/game/support/Stage.h"

using namespace engine;

namespace {

TEST(BulletView, AnExplosionBelowAThinRoofLiesOnTheFloor) {
    test::Stage stage;
    Ref<GrenadeLauncherBulletView> shell;
    const auto addSlab = [](float top, float height) {
        SceneObject& slab = SceneObject::Create("Slab");
        slab.SetPosition(Up * (top - height / 2));
        slab.Add<BoxCollider>().SetSize({40, height, 40});
    };
    stage.Load([&] {
        addSlab(0, 1);
        addSlab(2.6f, 0.14f);
        shell = ProjectileViews::AddShell(SceneObject::Create("Shell"));
    });
    stage.frames.Run(2);
    shell->Explode(Up * 2.46f);
    EXPECT_NEAR(shell->_explosionVfx->settings.floor, 0, 0.001f);
}

}  // namespace
