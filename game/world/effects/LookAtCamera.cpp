/*
 * Each late update copies the camera's rotation, turns it around or levels it as set, and then
 * scales the object by its distance.
 */
#include "game/world/effects/LookAtCamera.h"

#include "engine/Engine.h"

using namespace engine;

void LookAtCamera::OnLateUpdate() {
    auto camera = Camera::Main();
    if (!camera) return;
    Quaternion rotation = camera->Object().Rotation();
    if (!_inverse) rotation = rotation * AngleAxis(180, Up);
    if (_fixUp) {
        Vector3 forward = rotation * Forward;
        forward.y = 0;
        // Under a camera that looks straight down there is no such direction.
        rotation = LookRotation(SqrLength(forward) < 0.0001f ? Object().Forward() : forward);
    }
    Object().SetRotation(rotation);

    const float distance = Distance(camera->Object().Position(), Object().Position());
    // Computed from the original scale, so it doesn't add up over frames. With the defaults 1.5 m
    // gives half size, and below 0.15 m it stays at a twentieth.
    Object().SetLocalScale(_fullScale * std::clamp(distance / _fullSizeFrom, 0.05f, 1.f));
}
