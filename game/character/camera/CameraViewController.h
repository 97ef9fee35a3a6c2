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

    // Without a duration they take their usual time. A change begins where the last one has come to.
    /// By how much larger things look.
    void ZoomIn(float scale, float duration = 0);
    void ResetZoom(float duration = 0) { ZoomIn(1, duration); }
    /// By so many degrees wider.
    void SetChangeFOV(float offset, float duration = 0);
    /// The usual view, at once.
    void Reset();

    void AddExecutor(CameraViewExecutor& executor);
    void RemoveExecutor(CameraViewExecutor& executor);

    /// Once per frame, when everybody has had a say.
    void Update();

private:
    struct Transition {
        float value;
        float start = value;
        float target = value;
        float elapsed = 0;
        float duration = 0;  ///< 0 while it stands still

        void Go(float to, float seconds);
        void Advance();
    };

    void Apply();

    static constexpr float startFOV = 80;
    Transition _zoom{1};
    Transition _offset{0};
    std::vector<engine::Ref<CameraViewExecutor>> _executors;
};
