// Graphics quality. Levels 0 to 2 are for phones, 3 to 5 for PCs.
#pragma once

#include <string>

namespace engine {

struct QualityLevel {
    std::string name;
    float renderScale;           ///< scene resolution relative to the screen
    int samples;                 ///< MSAA samples per pixel
    int shadowPixels;            ///< of the shadow map's side; 0 for no shadows
    float shadowDistance;        ///< metres
    int pointLights;             ///< at most, the nearest first
    bool hasFineFilters = true;  ///< soft shadow edges and trilinear textures
};

class Quality {
public:
    static int Level();
    /// Clamped to the existing levels.
    static void SetLevel(int level);
    static int LevelCount();
    static const QualityLevel& Current();
};

}  // namespace engine
