/*
 * Sets up a scene's view as two objects: an eye with camera and listener, and a PlayerCamera
 * linked to it. The match variant hangs an overlay camera under the eye and gives its
 * CopyCameraSettings to the PlayerCamera, so eye and overlay must exist before AddPlayerCamera
 * runs.
 */
#include "content/scenes/MainCamera.h"

#include "engine/audio/AudioListener.h"
#include "engine/physics/Layers.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/camera/CopyCameraSettings.h"
#include "game/character/camera/PlayerCamera.h"

using namespace engine;

static Camera& AddEye() {
    SceneObject& eye = SceneObject::Create("Main Camera");
    eye.tag = Camera::MainTag;
    eye.Add<AudioListener>();
    auto& camera = eye.Add<Camera>();
    // The third-person camera keeps 0.2 m from walls. On a wide screen, the corners of a farther plane would reach
    // them.
    camera.nearPlane = 0.07f;
    return camera;
}

static void AddPlayerCamera(Camera& main, const std::vector<Ref<CopyCameraSettings>>& overlays) {
    SceneObject::Create("Player Camera").Add<PlayerCamera>([&](PlayerCamera& made) {
        // Finds the listener that AddEye put on the camera's object.
        made._audioListener = main.Object().Get<AudioListener>();
        made._additionalCameras = overlays;
    });
}

Camera& Content::AddMainCamera() {
    Camera& camera = AddEye();
    AddPlayerCamera(camera, {});
    return camera;
}

Camera& Content::AddMatchCamera() {
    Camera& camera = AddEye();
    SceneObject& weapons = SceneObject::Create("Weapon Camera", &camera.Object());
    weapons.Add<Camera>([](Camera& overlay) {
        overlay.isOverlay = true;
        // Limits this camera to one layer; things on it farther away than 20 are cut off by the
        // far plane.
        overlay.layers = Layers::Mask({"Player Screen Overlay"});
        overlay.nearPlane = 0.02f;
        overlay.farPlane = 20;
    });
    AddPlayerCamera(camera, {weapons.Add<CopyCameraSettings>()});
    return camera;
}
