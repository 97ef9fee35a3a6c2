/*
 * Checks the field of view, the choice of the one active listener and the boom that keeps a camera
 * out of walls. The camera settings meet in the player camera: a zoom or widening set on its view
 * controller reaches the main camera and each virtual camera with an executor. Tests change a
 * setting, run frames of a known length and compare with values worked out by hand.
 */
#include "engine/render/cameras/VirtualCamera.h"
#include "game/character/camera/CameraOutsideController.h"
#include "game/character/camera/CameraViewExecutor.h"
#include "game/character/camera/OverrideAudioListener.h"
#include "game/character/camera/PlayerCamera.h"
#include "tests/engine/physics/Solids.h"

namespace engine::test {
namespace {

// The tag makes this eye the main camera, and its listener is the one that the player camera falls
// back to.
struct View {
    View() {
        SceneObject& eye = SceneObject::Create("Eye");
        eye.tag = Camera::MainTag;
        eye.Add<Camera>();
        ear = eye.Add<AudioListener>();
        camera = SceneObject::Create("Player Camera").Add<PlayerCamera>([&](PlayerCamera& camera) {
            camera._audioListener = ear;
        });
    }
    CameraViewController& Fov() const { return camera->ViewController(); }

    Frames frames;
    Ref<AudioListener> ear;
    Ref<PlayerCamera> camera;
};

TEST(PlayerCamera, ZoomsAndWidensForAllCameras) {
    View view;
    SceneObject& object = SceneObject::Create("Virtual");
    Ref<VirtualCamera> camera = object.Add<VirtualCamera>();
    object.Add<CameraViewExecutor>();
    EXPECT_EQ(camera->fieldOfView, 80);
    view.Fov().ZoomIn(2);
    view.Fov().SetChangeFOV(10, 0.5f);
    view.frames.Run(5, 0.05);
    // Zooming by 2 turns 80 into 40. After 5 * 0.05 = 0.25 of 0.5 seconds, half of the widening by
    // 10 is added, which makes 45.
    EXPECT_NEAR(camera->fieldOfView, 45, 0.01f);
    // Half-way it turns back from where it is.
    view.Fov().SetChangeFOV(0, 0.2f);
    view.frames.Run(1, 0.05);
    // The way back starts from the 5 reached so far. After 0.05 of 0.2 seconds a quarter is gone:
    // 40 + 3.75 = 43.75.
    EXPECT_NEAR(camera->fieldOfView, 40 + 5 * 0.75f, 0.01f);
    EXPECT_EQ(Camera::Main()->fieldOfView, camera->fieldOfView);

    LogRecorder log;
    view.Fov().ZoomIn(0);
    EXPECT_TRUE(log.Contains("ZoomIn scale must be greater than 0"));
    view.Fov().Reset();
    // Holds without a frame in between, so the reset ends zoom and widening at once.
    EXPECT_EQ(camera->fieldOfView, 80);
}

TEST(PlayerCamera, LeadsTheCamerasThatWereThereBefore) {
    SceneObject& object = SceneObject::Create("Virtual");
    Ref<VirtualCamera> camera = object.Add<VirtualCamera>();
    object.Add<CameraViewExecutor>();
    // Comes after the executor on purpose: a camera that was there first must still receive the
    // angle of 80.
    View view;
    EXPECT_EQ(camera->fieldOfView, 80);
}

TEST(PlayerCamera, LetsOneEarHear) {
    View view;
    auto other = [](const char* name) -> SceneObject& {
        SceneObject& object = SceneObject::Create(name);
        object.Add<AudioListener>();
        object.Add<OverrideAudioListener>();
        return object;
    };
    SceneObject& first = other("First");
    SceneObject& second = other("Second");
    // The latest override wins, and each other listener is switched off.
    EXPECT_EQ(view.camera->AudioListener(), second.Get<AudioListener>());
    EXPECT_FALSE(view.ear->IsEnabled());
    EXPECT_FALSE(first.Get<AudioListener>()->IsEnabled());
    second.Destroy();
    view.frames.Run(1);
    // With the second one destroyed, hearing goes back to the camera's own ear and not to the
    // first override.
    EXPECT_EQ(view.camera->AudioListener(), view.ear);
    EXPECT_TRUE(view.ear->IsEnabled());
}

TEST(CameraOutsideController, ShortensItsBoomBeforeAWall) {
    Frames frames;
    SceneObject& boom = SceneObject::Create("Boom");
    SceneObject& camera = SceneObject::Create("Camera", &boom);
    std::vector<float> told;
    auto& controller = boom.Add<CameraOutsideController>([&](CameraOutsideController& controller) {
        controller._offsetContainer = camera;
        controller._offset = {0, 0, -3};
    });
    auto subscription = controller.OnChangingDistanceEvent.Subscribe([&](float distance) { told.push_back(distance); });
    SceneObject& wall = MakeBox({0, 0, -2}, {4, 4, 1}).Object();
    frames.Run(60);
    // The wall's near face is at -2 + 0.5 = -1.5, and the camera stops 0.2 before it.
    EXPECT_NEAR(camera.LocalPosition().z, -1.3f, 1e-3f);
    wall.SetActive(false);
    frames.Run(60);
    EXPECT_NEAR(camera.LocalPosition().z, -3, 1e-3f);
    // Told twice in 120 frames: once for the shorter distance and once for the full one, not in
    // every frame.
    ASSERT_EQ(told.size(), 2u);
    EXPECT_NEAR(told[0], 1.3f, 1e-3f);
    EXPECT_EQ(told[1], 3);
    wall.SetActive(true);
    // A single frame has to be enough on the way in, unlike the way out, which is given 60.
    frames.Run(1);
    EXPECT_NEAR(camera.LocalPosition().z, -1.3f, 1e-3f) << "Later it would have been in the wall";
}

}  // namespace
}  // namespace engine::test
