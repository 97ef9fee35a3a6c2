// A picture in memory, as pixels of red, green, blue and opacity from the top row down.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;  ///< 0xAABBGGRR
    uint32_t revision = 0;         ///< counted up by whoever changes the pixels of a picture in use
};

}  // namespace engine
