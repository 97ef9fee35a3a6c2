// Global lighting, sky and fog settings, which each scene overwrites.
#pragma once

#include "engine/render/Light.h"
#include "engine/render/Material.h"

namespace engine {

enum class AmbientMode {
    Sky,       ///< follows the colours of the sky
    Gradient,  ///< from above, from the sides, from below
    Flat,
};

struct Environment {
    Ref<Light> sun;                            ///< the first enabled sun when none is set
    MaterialRef sky;                           ///< of the shader "Sky"; a blue one when null
    Color shadowColor{0.42f, 0.478f, 0.627f};  ///< the fraction of sunlight left in shadow

    AmbientMode ambientMode = AmbientMode::Sky;
    float ambientIntensity = 1;  ///< of the sky's light
    Color ambientSky{0.212f, 0.227f, 0.259f};
    Color ambientEquator{0.114f, 0.125f, 0.133f};
    Color ambientGround{0.047f, 0.043f, 0.035f};
    Color ambientColor{0.212f, 0.227f, 0.259f};  ///< of the flat mode

    bool hasFog = true;
    Color fogColor{0.72f, 0.82f, 0.92f};
    float fogStart = 40;  ///< metres
    float fogEnd = 300;

    static Environment& Current();
};

}  // namespace engine
