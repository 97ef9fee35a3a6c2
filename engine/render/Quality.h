// How much work goes into the picture. Levels 0 to 2 are for phones, 3 to 5 for PCs.
#pragma once

#include <string>

namespace engine {

struct QualityLevel {
    std::string name;
    float renderScale;     ///< of the scene's picture to the screen
    int samples;           ///< for each pixel, to smooth edges
    int shadowPixels;      ///< of the shadow map's side; 0 for no shadows
    float shadowDistance;  ///< metres
    int pointLights;       ///< at most, the nearest first
};

class Quality {
public:
    static int Level();
    /// Held within the levels that there are.
    static void SetLevel(int level);
    static int LevelCount();
    static const QualityLevel& Current();
};

}  // namespace engine
