// Tells the renderer that an eye may get into this object: as long as it is there, nothing of the object or below it is
// drawn, where otherwise shards of it would cover the picture.
#pragma once

#include "engine/scene/Listed.h"

namespace engine {

class HollowBody : public Listed<HollowBody> {
public:
    // Set by the scene
    std::vector<Ref<SceneObject>> middles;  ///< of the spheres that fill it
    float radius = 0.6f;

    bool Holds(const Vector3& eye) const {
        return std::ranges::any_of(middles,
                                   [&](const auto& middle) { return Distance(middle->Position(), eye) < radius; });
    }
};

}  // namespace engine
