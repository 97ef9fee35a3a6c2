// A place's sky and lighting.
#pragma once

#include "engine/math/Vector.h"

namespace Content {

/// Colours are 0xRRGGBB. The defaults are a clear day.
struct Sky {
    uint32_t top = 0x2F7FD6;
    uint32_t horizon = 0xBFE3F7;  ///< also of the fog
    uint32_t ground = 0x7FB4D9;
    float ambient = 1.1f;
    uint32_t shadow = 0x8497BE;
    engine::Vector2 fog{60, 330};  ///< start and end distance, in metres
    uint32_t sun = 0xFFD898;
    float sunIntensity = 1.7f;
    engine::Vector2 sunAngles{46, 38};  ///< pitch and yaw of its light
};

/// Takes over from any sky that was there before.
void AddSky(const Sky& sky = {});

}  // namespace Content
