/*
 * Dresses a two-part projectile in skins of different shapes and checks which materials its
 * renderers end up with. A skin is a list of material groups, spread over the head and tail
 * renderers, and the lease holds it until the object is disabled. Use counts of the skin handles
 * show whether the lease has let go.
 */
#include "game/weapons/views/projectiles/ProjectileSkin.h"

#include "game/skins/WeaponSkinData.h"
#include "tests/support/Frames.h"

using namespace engine;

namespace {

AddrUsageHandle<WeaponSkinData> SkinWith(const std::vector<size_t>& groupSizes) {
    auto skin = std::make_shared<WeaponSkinData>();
    skin->key = "Test";
    for (size_t size : groupSizes) {
        skin->bulletSkinRenderMaterials.push_back({std::vector(size, Material::Make(Color::Black))});
    }
    return skin;
}

// One group serves both renderers and two groups serve one each. In the {2, 1} case the head would
// fit, yet it too must keep its own materials.
TEST(ProjectileSkinLease, IsWornWholeOrNotAtAllUntilTheProjectileIsDisabled) {
    test::Frames frames;
    const std::vector own{Material::Make(Color::White), Material::Make(Color::White)};
    SceneObject& model = SceneObject::Create("Model");
    auto& head = model.Add<MeshRenderer>();
    auto& tail = SceneObject::Create("Tail", &model).Add<MeshRenderer>();
    head.sharedMaterials = tail.sharedMaterials = own;
    auto& lease = model.Add<ProjectileSkinLease>();

    const struct {
        std::vector<size_t> groups;
        bool isWorn;
        const char* error = nullptr;
    } cases[] = {
        {{2}, true},
        {{2, 2}, true},
        {{}, false},
        {{2, 2, 2}, false, "Skin 'Test' does not match the projectile renderer groups on 'Model'."},
        {{2, 1}, false, "Skin 'Test' does not match the material slots on 'Tail'."},
    };
    for (const auto& [groups, isWorn, error] : cases) {
        SCOPED_TRACE(testing::PrintToString(groups));
        test::LogRecorder log;
        const auto earlier = SkinWith({2}), skin = SkinWith(groups);
        lease.SetSkin(earlier, false);
        lease.SetSkin(skin, false);
        // An unworn skin may have no groups, so front() is reached for worn ones alone.
        EXPECT_EQ(head.sharedMaterials, isWorn ? skin->bulletSkinRenderMaterials.front().materials : own);
        EXPECT_EQ(tail.sharedMaterials, isWorn ? skin->bulletSkinRenderMaterials.back().materials : own);
        // Even a skin that is refused must release the one before it.
        EXPECT_EQ(earlier.use_count(), 1);
        EXPECT_TRUE(error ? log.Contains(error) : log.lines.empty());

        model.SetActive(false);
        model.SetActive(true);
        EXPECT_EQ(tail.sharedMaterials, own);
        EXPECT_EQ(skin.use_count(), 1);
    }
}

}  // namespace
