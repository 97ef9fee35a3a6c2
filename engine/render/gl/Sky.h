// The sky with the sun and drifting clouds, drawn wherever no geometry covers it.
#pragma once

#include "engine/render/SceneLight.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Program.h"

namespace engine::gl {

class Sky {
public:
    explicit Sky(Pictures& pictures);

    void Draw(const Viewpoint& view, const SceneLight& light);

private:
    Pictures& _pictures;
    Program _program;
    unsigned _layout = 0;
};

}  // namespace engine::gl
