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

    bool isHidden = false;  ///< from eyes outside as well
};

}  // namespace engine
