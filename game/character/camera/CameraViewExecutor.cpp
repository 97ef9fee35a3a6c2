#include "game/character/camera/CameraViewExecutor.h"

#include "engine/render/cameras/VirtualCamera.h"
#include "game/character/camera/PlayerCamera.h"

void CameraViewExecutor::SetFOV(float fov) { Object().Get<engine::VirtualCamera>()->fieldOfView = fov; }

void CameraViewExecutor::Join() {
    // Forgetting the old camera makes this executor count as inactive; otherwise SetActive would
    // return early.
    _camera = nullptr;
    SetActive(true);
}

void CameraViewExecutor::SetActive(bool isActive) {
    if (isActive == IsActive()) return;
    // Leaves the controller it joined, even if another player's camera is current by now.
    if (!isActive) return std::exchange(_camera, nullptr)->ViewController().RemoveExecutor(*this);
    _camera = PlayerCamera::Instance();
    if (_camera) _camera->ViewController().AddExecutor(*this);
}
