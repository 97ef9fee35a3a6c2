// An image in memory: RGBA pixels, top row first.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;  ///< 0xAABBGGRR
    uint32_t revision = 0;         ///< increment after changing the pixels of an image in use
};

}  // namespace engine
