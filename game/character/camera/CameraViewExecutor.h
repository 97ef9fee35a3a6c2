// Gives the virtual camera on its object the field of view of the player's camera.
#pragma once

#include "engine/scene/SceneObject.h"

class PlayerCamera;

class CameraViewExecutor : public engine::Component {
public:
    void SetFOV(float fov);
    bool IsActive() const { return _camera != nullptr; }
    /// For a player's camera that came later than this one.
    void Join();

    void OnStart() override { SetActive(true); }
    void OnEnable() override { SetActive(true); }
    void OnDisable() override { SetActive(false); }

private:
    /// Does nothing while there is no player's camera.
    void SetActive(bool isActive);

    engine::Ref<PlayerCamera> _camera;  ///< the camera it registered with; a new scene may have replaced it
};
