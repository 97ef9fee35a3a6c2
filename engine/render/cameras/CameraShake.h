// Shakes the rendered view, not the camera: aiming and everything else that reads the camera's pose stay steady.
#pragma once

#include "engine/math/Vector.h"

namespace engine {

class CameraShake {
public:
    /// The magnitude is roughly the peak rotation in degrees, the roughness the number of swings per second.
    static void Once(float magnitude, float roughness, float fadeInSeconds, float fadeOutSeconds);

    /// The current combined rotation of all shakes.
    static Vector3 Degrees();
};

}  // namespace engine
