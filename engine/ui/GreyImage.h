// Greyscale versions of colours and images, for locked or disabled items.
#pragma once

#include "engine/draw/Image.h"

#include <memory>

namespace engine {

/// Saturation 1 leaves the colour as it is, 0 leaves only its brightness.
uint32_t Greyed(uint32_t color, float saturation);
/// Made once, and kept as long as the original.
std::shared_ptr<const Image> Greyed(const std::shared_ptr<const Image>& image, float saturation);

}  // namespace engine
