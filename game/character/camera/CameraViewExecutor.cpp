#include "game/character/camera/CameraViewExecutor.h"

#include "engine/render/VirtualCamera.h"
#include "game/character/camera/PlayerCamera.h"

void CameraViewExecutor::SetFOV(float fov) { Object().Get<engine::VirtualCamera>()->fieldOfView = fov; }

void CameraViewExecutor::Join() {
    _isActive = false;
    SetActive(true);
}

void CameraViewExecutor::SetActive(bool isActive) {
    auto camera = PlayerCamera::Instance();
    if (isActive == _isActive || !camera) return;
    _isActive = isActive;
    isActive ? camera->ViewController().AddExecutor(*this) : camera->ViewController().RemoveExecutor(*this);
}
