/*
 * Runs two independent transitions, a zoom factor and an offset in degrees, and sends the combined
 * field of view to the registered executors. Requests only start a transition; Update advances
 * both and passes the result on.
 */
#include "game/character/camera/CameraViewController.h"

#include "engine/Engine.h"
#include "game/character/camera/CameraViewExecutor.h"

using namespace engine;

void CameraViewController::Transition::Go(float to, float seconds) {
    // Repeating a reached target does nothing. During a transition, even the same target starts
    // afresh from the current value.
    if (duration == 0 && Same(to, target)) return;
    *this = {.value = value, .start = value, .target = to, .duration = std::max(seconds, 0.0001f)};
}

void CameraViewController::Transition::Advance() {
    if (duration == 0) return;
    elapsed += Time::Delta();
    value = Lerp(start, target, elapsed / duration);
    if (elapsed >= duration) duration = 0;
}

void CameraViewController::ZoomIn(float scale, float duration) {
    // The field of view is divided by the scale, so 0 is refused.
    if (scale <= 0) return Log::Error("ZoomIn scale must be greater than 0");
    _zoom.Go(scale, duration > 0 ? duration : 0.1f);
}

void CameraViewController::SetChangeFOV(float offset, float duration) {
    _offset.Go(offset, duration > 0 ? duration : 0.25f);
}

void CameraViewController::Reset() {
    // Replacing the whole transition also drops one that is still running.
    _zoom = {1};
    _offset = {0};
    Apply();
}

void CameraViewController::Update() {
    // A transition that ends in this frame is still sent, since its duration becomes 0 only below.
    if (_zoom.duration == 0 && _offset.duration == 0) return;
    _zoom.Advance();
    _offset.Advance();
    Apply();
}

void CameraViewController::Apply() {
    // A zoom of 2 with an offset of 10 gives 80 / 2 + 10 = 50 degrees.
    for (auto& executor : _executors) executor->SetFOV(FOV());
}

void CameraViewController::AddExecutor(CameraViewExecutor& executor) {
    if (std::ranges::count(_executors, Ref(executor)) > 0) {
        return Log::Error("CameraViewExecutor {} is already included in the control list", executor.Object().name);
    }
    _executors.push_back(executor);
    // Sent at once, because Update sends nothing while both transitions rest.
    executor.SetFOV(FOV());
}

void CameraViewController::RemoveExecutor(CameraViewExecutor& executor) {
    if (std::erase(_executors, Ref(executor)) == 0) {
        Log::Error("CameraViewExecutor {} is not included in the control list", executor.Object().name);
    }
}
