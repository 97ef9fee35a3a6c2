// Image file formats and resizing.
#pragma once

#include "engine/draw/Image.h"

#include <string>

namespace engine {

/// Quality from 1 to 100. Alpha is dropped.
std::string EncodeJpeg(const Image& image, int quality);
std::string EncodePng(const Image& image);

/// Each new pixel is the mean of those that it covers.
Image Scaled(const Image& image, int width, int height);

}  // namespace engine
