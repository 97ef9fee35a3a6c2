/*
 * Checks how cameras map points, which camera is the main one, and what drives it. The first two
 * tests ask a Camera directly and need no frames. Virtual cameras and shakes act over time, so
 * their tests run frames before they look at the main camera or the shake's angle.
 */
#include "engine/render/cameras/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/render/cameras/CameraShake.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

Camera& AddCamera(const char* tag = Camera::MainTag) {
    SceneObject& object = SceneObject::Create("Camera");
    object.tag = tag;
    return object.Add<Camera>();
}

TEST(Camera, FindsPointsOnTheScreenAndBack) {
    Screen::Set({1000, 500});
    Camera& camera = AddCamera();
    // At 90 degrees half the height equals the distance, and the 2 to 1 screen doubles that to the
    // sides.
    camera.fieldOfView = 90;
    camera.Object().SetPose({1, 2, 3}, Euler(0, 90, 0));  // looks along x

    // At 10 m the picture reaches 10 m up and 20 m to each side; the right hand points along -z.
    struct {
        Vector3 world, viewport;
    } cases[] = {{{11, 2, 3}, {0.5f, 0.5f, 10}},
                 {{11, 12, 3}, {0.5f, 1, 10}},
                 {{11, 2, -17}, {1, 0.5f, 10}},
                 {{-9, 2, 3}, {0.5f, 0.5f, -10}}};
    // The third component is the depth along the view. It is negative for the point behind the
    // camera, can be mapped back all the same, and is not scaled to pixels.
    for (const auto& [world, viewport] : cases) {
        EXPECT_LT(Distance(camera.WorldToViewport(world), viewport), 1e-4f);
        EXPECT_LT(Distance(camera.ViewportToWorld(viewport), world), 1e-4f);
        EXPECT_LT(Distance(camera.WorldToScreen(world), viewport * Vector3(1000, 500, 1)), 1e-2f);
    }
    camera.isOrthographic = true;
    camera.orthographicSize = 10;
    // The orthographic size is half the height, so the point 10 up is again on the upper edge.
    EXPECT_LT(Distance(camera.WorldToViewport({11, 12, 3}), {0.5f, 1, 10}), 1e-4f);
}

TEST(Camera, MainIsTheEnabledOneWithTheTag) {
    EXPECT_FALSE(Camera::Main());
    AddCamera("");
    EXPECT_FALSE(Camera::Main());
    Camera& first = AddCamera();
    Camera& second = AddCamera();
    EXPECT_EQ(Camera::Main().Get(), &first);
    first.Object().SetActive(false);
    // Of two cameras with the tag the earlier one wins, until its object is switched off.
    EXPECT_EQ(Camera::Main().Get(), &second);
}

TEST(VirtualCamera, TheLiveOneLeadsTheMainCamera) {
    test::Frames frames;
    Camera& main = AddCamera();
    auto place = [](float x, float view, int priority) -> VirtualCamera& {
        SceneObject& object = SceneObject::Create("View");
        object.SetPosition({x, 0, 0});
        return object.Add<VirtualCamera>([&](VirtualCamera& camera) {
            camera.fieldOfView = view;
            camera.priority = priority;
        });
    };
    place(1, 80, 0);
    VirtualCamera& newer = place(2, 70, 0);
    VirtualCamera& higher = place(3, 50, 5);
    // The highest priority leads, and among equals the one added last. The exact comparisons also
    // demand a cut without any blending.
    auto expect = [&](float x, float view) {
        frames.Run(2);
        EXPECT_EQ(main.Object().Position().x, x);
        EXPECT_EQ(main.fieldOfView, view);
    };
    expect(3, 50);
    higher.Object().SetActive(false);
    expect(2, 70);
    newer.SetEnabled(false);
    expect(1, 80);
}

TEST(CameraShake, FadesInAndOutAgain) {
    test::Frames frames;
    CameraShake::Once(2, 10, 0.1f, 0.4f);
    float largest = 0;
    // 25 frames of 0.02 s fill the 0.1 s of fading in and the 0.4 s of fading out. The two frames
    // after them must find exactly zero.
    for (int i = 0; i < 25; ++i) {
        frames.Run(1);
        largest = std::max(largest, Length(CameraShake::Degrees()));
    }
    EXPECT_GT(largest, 0.2f);
    EXPECT_LT(largest, 4);
    frames.Run(2);
    EXPECT_EQ(CameraShake::Degrees(), Zero);
}

}  // namespace
}  // namespace engine
