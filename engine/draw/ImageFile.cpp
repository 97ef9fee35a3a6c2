#include "engine/draw/ImageFile.h"

#include <png.h>

#include <algorithm>
#include <cstdio>  // jpeglib.h needs FILE declared first
#include <cstdlib>
#include <memory>
#include <stdexcept>

#include <jpeglib.h>

namespace engine {

namespace {

void CheckFilled(const Image& image) {
    if (image.width <= 0 || image.height <= 0 || image.pixels.size() < size_t(image.width) * image.height) {
        throw std::invalid_argument("The picture is empty");
    }
}

// Without this the library ends the process.
[[noreturn]] void Throw(j_common_ptr info) {
    char words[JMSG_LENGTH_MAX];
    info->err->format_message(info, words);
    throw std::runtime_error(words);
}

}  // namespace

std::string EncodeJpeg(const Image& image, int quality) {
    CheckFilled(image);
    jpeg_error_mgr errors;
    jpeg_compress_struct encoder;
    encoder.err = jpeg_std_error(&errors);
    errors.error_exit = Throw;
    jpeg_create_compress(&encoder);
    std::unique_ptr<jpeg_compress_struct, void (*)(j_compress_ptr)> ended(&encoder, jpeg_destroy_compress);

    unsigned char* buffer = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &buffer, &size);
    encoder.image_width = static_cast<unsigned>(image.width);
    encoder.image_height = static_cast<unsigned>(image.height);
    encoder.input_components = 4;
    encoder.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, std::clamp(quality, 1, 100), true);
    jpeg_start_compress(&encoder, true);
    while (encoder.next_scanline < encoder.image_height) {
        const uint32_t* row = &image.pixels[size_t(encoder.next_scanline) * image.width];
        auto* bytes = reinterpret_cast<JSAMPROW>(const_cast<uint32_t*>(row));
        jpeg_write_scanlines(&encoder, &bytes, 1);
    }
    jpeg_finish_compress(&encoder);
    std::string file(reinterpret_cast<char*>(buffer), size);
    std::free(buffer);
    return file;
}

std::string EncodePng(const Image& image) {
    CheckFilled(image);
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.width = static_cast<png_uint_32>(image.width);
    file.height = static_cast<png_uint_32>(image.height);
    file.format = PNG_FORMAT_RGBA;
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(file), 0);
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&file, bytes.data(), &size, 0, image.pixels.data(), 0, nullptr)) {
        throw std::runtime_error(file.message);
    }
    bytes.resize(size);
    return bytes;
}

Image Scaled(const Image& image, int width, int height) {
    CheckFilled(image);
    Image result{std::max(width, 1), std::max(height, 1), {}, 0};
    result.pixels.reserve(size_t(result.width) * result.height);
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
            uint64_t mean = (opacity + count / 2) / count;
            for (int i = 2; i >= 0; --i) mean = mean << 8 | (opacity > 0 ? (colors[i] + opacity / 2) / opacity : 0);
            result.pixels.push_back(uint32_t(mean));
        }
    }
    return result;
}

}  // namespace engine
