// A smoke cloud has to be fair, however it looks: these tests draw it.
#include "content/effects/FireAndSmoke.h"

#include "engine/math/Curve.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

// The scene holds one cloud at the origin, a red body and a camera; the tests move the last two
// and look for red in the captured picture.
class SmokeCloud : public testing::Test {
protected:
    static constexpr float radius = 4;

    SmokeCloud() {
        Screen::Set({480, 270});
        stage.Load([this] {
            camera = SceneObject::Create("Camera").Add<Camera>([](Camera& added) {
                added.clear = CameraClear::Color;
                added.backgroundColor = Color::Black;
            });
            camera->Object().tag = Camera::MainTag;
            zone = Effects::AddSmokeCloud(SceneObject::Create("Grenade"));
            zone->SetValues(radius, 99, Curve::Linear(0, 0, 1, 1));
            zone->Play(1);
            body = SceneObject::Create("Body");
            body->SetLocalScale({0.6f, 1.8f, 0.5f});
            body->Add<MeshRenderer>([](MeshRenderer& renderer) {
                renderer.mesh = Shapes::Box();
                renderer.sharedMaterials = {Material::MakeUnlit(Color::Rgb(0xFF0000))};
            });
        });
    }

    /// Whether anything of a body that stands there shows to an eye at the height of a player's.
    bool IsSeen(const Vector3& foot, const Vector3& eye) {
        // The body is 1.8 high and placed by its middle, so half of that puts its lower end on the
        // foot point.
        body->SetPosition(foot + Up * 0.9f);
        camera->Object().SetPose(eye + Up * 1.6f, LookRotation(foot - eye));
        const Image picture = Graphics::Capture();
        return std::ranges::any_of(picture.pixels, [](uint32_t pixel) {
            const Color color = Color::FromPacked(pixel);
            // Grey smoke and the black background have as much green as red, so a lead of red
            // comes from the body. One such pixel is enough to count as seen.
            return color.r > color.g + 0.1f;
        });
    }

    Stage stage;
    Ref<Camera> camera;
    Ref<SmokeZone> zone;
    Ref<SceneObject> body;
};

TEST_F(SmokeCloud, HidesWhoStandsInItOrBehindIt) {
    // The nearer eye is half a metre outside the radius of 4, the farther one well away. With 4
    // directions and 5 places to stand that makes 40 pictures.
    for (float distance : {4.5f, 15.f}) {
        for (int yaw = 0; yaw < 360; yaw += 90) {
            const Vector3 way = Euler(0, float(yaw), 0) * Forward, aside = glm::cross(Up, way);
            const Vector3 eye = way * -distance;
            for (const Vector3& foot : {Zero, way * -2.f, aside * 2.f, way * 2.f, way * 8.f}) {
                EXPECT_FALSE(IsSeen(foot, eye)) << distance << " m away, " << yaw << " degrees: " << foot.x << foot.z;
            }
        }
    }
    // Here the body stands a metre outside the cloud, on the side of the eye. Without this check,
    // a camera that draws nothing would pass all the others.
    EXPECT_TRUE(IsSeen({0, 0, -5}, {0, 0, -9})) << "in front of it";
}

TEST_F(SmokeCloud, BlindsWhomItHides) {
    const auto& item = *DataBase::StaticData().weaponStorege->GetWeaponItem(WeaponKey::SmokeGrenade);
    const auto& data = dynamic_cast<const SmokeGrenadeData&>(*item.weaponData);
    // The curve must already give its full value of 1 at this argument, exactly and not nearly.
    EXPECT_EQ(data.smokeDensityCurve.Evaluate(1 - zone->_occluder->radius), 1);
}

}  // namespace engine::test
