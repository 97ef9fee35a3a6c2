// The one place that decides on the field of view: aiming zooms in, running widens it. All cameras that are registered
// here show the same.
#pragma once

#include "engine/core/Ref.h"

#include <vector>

class CameraViewExecutor;

class CameraViewController {
public:
    /// From top to bottom, in degrees.
    float FOV() const { return startFOV / _zoom.value + _offset.value; }

    // A duration of 0 uses the default. A change starts from the current value.
    /// `scale` is the magnification.
    void ZoomIn(float scale, float duration = 0);
    void ResetZoom(float duration = 0) { ZoomIn(1, duration); }
    /// Widens the view by `offset` degrees.
    void SetChangeFOV(float offset, float duration = 0);
    /// Restores the default view immediately.
    void Reset();

    void AddExecutor(CameraViewExecutor& executor);
    void RemoveExecutor(CameraViewExecutor& executor);

    /// Call once per frame, after all changes are requested.
    void Update();

private:
    struct Transition {
        float value;
        float start = value;
        float target = value;
        float elapsed = 0;
        float duration = 0;  ///< 0 while idle

        void Go(float to, float seconds);
        void Advance();
    };

    void Apply();

    static constexpr float startFOV = 80;
    Transition _zoom{1};
    Transition _offset{0};
    std::vector<engine::Ref<CameraViewExecutor>> _executors;
};
