// The lighting and fog for one camera, gathered from the lights and the environment. Colours are squared, since light
// adds up in linear space.
#pragma once

#include "engine/render/Environment.h"
#include "engine/render/cameras/Viewpoint.h"

#include <vector>

namespace engine {

struct SceneLight {
    Vector3 toSun = Up;
    Vector3 sun{0};
    Vector3 shadow{0};  ///< the fraction of sunlight left in shadow
    bool castsShadow = false;

    Vector3 above{0}, around{0}, below{0};

    /// Position and 1 / range², then colour, for each point light.
    std::vector<Vector4> points;

    Vector3 fog{0};
    float fogStart = 0;
    float fogEnd = 0;  ///< none when 0

    Vector3 skyTop{0}, skyHorizon{0}, skyGround{0};

    /// The fog's start distance, and its increase per metre from there.
    Vector2 FogRange() const { return {fogStart, fogEnd > fogStart ? 1 / (fogEnd - fogStart) : 0}; }

    static SceneLight Gather(const Viewpoint& view, int maxPointLights);
    /// What the sun sees of the space in front of a camera, for a shadow map of this many pixels.
    Viewpoint SunView(const Viewpoint& view, float reach, int pixels) const;
};

Vector3 Squared(const Color& color);

}  // namespace engine
