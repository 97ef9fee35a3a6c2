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
    /// Bricks, slabs or boards, each in a tone of its own. Every other course is shifted by half a piece; repeats.
    static const std::shared_ptr<const Image>& Courses();
    static constexpr int CourseCount = 8, PiecesInCourse = 4;
    /// Cloud density for the sky; repeats.
    static const std::shared_ptr<const Image>& Clouds();
};

}  // namespace engine
