// Copies an image: blurred with the material "Custom/StochasticBlur", unchanged with any other.
#pragma once

#include "engine/render/Material.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Program.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class Blur {
public:
    explicit Blur(Pictures& pictures);

    void Draw(const std::shared_ptr<const Image>& picture, const Material& material, const Framebuffer& to);

private:
    Pictures& _pictures;
    Program _program;
    unsigned _layout = 0;
};

}  // namespace engine::gl
