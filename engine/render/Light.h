// A light at its object's position. The sun shines along its object's forward direction.
#pragma once

#include "engine/draw/Color.h"
#include "engine/scene/Listed.h"

namespace engine {

enum class LightKind { Sun, Point };

class Light : public Listed<Light> {
public:
    // Set by the scene
    LightKind kind = LightKind::Point;
    Color color = Color::White;
    float intensity = 1;
    float range = 10;  ///< of a point light, in metres
    bool castsShadow = true;
};

}  // namespace engine
