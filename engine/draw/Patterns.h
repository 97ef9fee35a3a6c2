// Procedural textures, each generated once.
#pragma once

#include "engine/draw/Image.h"

#include <memory>

namespace engine {

class Patterns {
public:
    /// White, fading out from the middle: a spark, a puff, a glow.
    static const std::shared_ptr<const Image>& SoftDot();
    /// A tile with its joints, for floors and walls; repeats.
    static const std::shared_ptr<const Image>& Tile();
    /// Cloud density for the sky; repeats.
    static const std::shared_ptr<const Image>& Clouds();
};

}  // namespace engine
