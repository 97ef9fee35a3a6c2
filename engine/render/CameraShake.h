// Shakes the picture, not the camera: aiming and everything else that reads the camera's pose stay steady.
#pragma once

#include "engine/math/Vector.h"

namespace engine {

class CameraShake {
public:
    /// The magnitude is about the largest turn in degrees, the roughness the number of turns in a second.
    static void Once(float magnitude, float roughness, float fadeInSeconds, float fadeOutSeconds);

    /// What all shakes together do to the picture now.
    static Vector3 Degrees();
};

}  // namespace engine
