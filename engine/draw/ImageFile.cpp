/*
 * Encodes images as JPEG or PNG into a string of bytes, and resizes them by averaging areas. The
 * three public functions first refuse an image without enough pixels for its size, since the code
 * after that reads width * height of them unchecked. The encoders get the pixels as they lie in
 * memory, four bytes each.
 */
#include "engine/draw/ImageFile.h"

#include <stb_image_write.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

void CheckFilled(const Image& image) {
    if (image.width <= 0 || image.height <= 0 || image.pixels.size() < size_t(image.width) * image.height) {
        throw std::invalid_argument("The picture is empty");
    }
}

// The encoders hand over a file in pieces.
void Append(void* file, void* bytes, int size) {
    static_cast<std::string*>(file)->append(static_cast<const char*>(bytes), size_t(size));
}

}  // namespace

std::string EncodeJpeg(const Image& image, int quality) {
    CheckFilled(image);
    std::string file;
    stbi_write_jpg_to_func(Append, &file, image.width, image.height, 4, image.pixels.data(), quality);
    return file;
}

std::string EncodePng(const Image& image) {
    CheckFilled(image);
    std::string file;
    // A stride of 0 tells the encoder that rows follow each other without gaps.
    stbi_write_png_to_func(Append, &file, image.width, image.height, 4, image.pixels.data(), 0);
    return file;
}

Image Scaled(const Image& image, int width, int height) {
    CheckFilled(image);
    Image result{std::max(width, 1), std::max(height, 1), {}, 0};
    result.pixels.reserve(size_t(result.width) * result.height);
    // Range of source pixels under one new pixel, with the end exclusive. The start rounds down
    // and the end up, so neighbours can share a pixel: from 5 to 2 gives 0..3 and 2..5. When
    // enlarging, the range still holds at least one pixel.
    auto covered = [](int place, int from, int to) {
        int first = static_cast<int>(int64_t(place) * from / to);
        int end = static_cast<int>((int64_t(place + 1) * from + to - 1) / to);
        return std::pair(first, std::max(end, first + 1));
    };
    for (int y = 0; y < result.height; ++y) {
        auto [top, bottom] = covered(y, image.height, result.height);
        for (int x = 0; x < result.width; ++x) {
            auto [left, right] = covered(x, image.width, result.width);
            // Weighted by alpha, so that transparent pixels don't affect the colour.
            uint64_t colors[3] = {}, opacity = 0;
            for (int row = top; row < bottom; ++row) {
                for (int column = left; column < right; ++column) {
                    uint32_t pixel = image.pixels[size_t(row) * image.width + column], alpha = pixel >> 24;
                    for (uint64_t& color : colors) {
                        color += (pixel & 255) * alpha;
                        pixel >>= 8;
                    }
                    opacity += alpha;
                }
            }
            uint64_t count = uint64_t(bottom - top) * (right - left);
            // Opacity is averaged over all covered pixels, but colour over opacity alone. One
            // opaque red and one clear pixel give alpha (255 + 1) / 2 = 128 and a red of 255, not
            // half of it.
            uint64_t mean = (opacity + count / 2) / count;
            // Starts from alpha and shifts in blue, green and red, which leaves alpha in the top
            // byte. Fully transparent areas become 0 instead of dividing by zero.
            for (int i = 2; i >= 0; --i) mean = mean << 8 | (opacity > 0 ? (colors[i] + opacity / 2) / opacity : 0);
            result.pixels.push_back(uint32_t(mean));
        }
    }
    return result;
}

}  // namespace engine
