// Tells the renderer that an eye may get into this object: while it is in one of the parts, nothing of the object or
// below it is drawn, where otherwise shards of it would cover the picture.
#pragma once

#include "engine/render/Renderer.h"
#include "engine/scene/Listed.h"

namespace engine {

class HollowBody : public Listed<HollowBody> {
public:
    // Set by the scene
    std::vector<Ref<MeshRenderer>> parts;
    float margin = 0;  ///< an eye this close to one of the parts counts as within it
};

}  // namespace engine
