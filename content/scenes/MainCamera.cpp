#include "content/scenes/MainCamera.h"

#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "game/character/camera/PlayerCamera.h"

using namespace engine;

Camera& Content::AddMainCamera() {
    SceneObject& eye = SceneObject::Create("Main Camera");
    eye.tag = Camera::MainTag;
    Camera& camera = eye.Add<Camera>();
    const Ref<AudioListener> ear = eye.Add<AudioListener>();
    SceneObject::Create("Player Camera").Add<PlayerCamera>([&](PlayerCamera& made) { made._audioListener = ear; });
    return camera;
}
