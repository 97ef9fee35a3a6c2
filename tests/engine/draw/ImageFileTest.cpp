#include "engine/draw/ImageFile.h"

#include "engine/draw/Color.h"
#include "tests/support/Frames.h"

#include <png.h>

#include <cstdio>

#include <jpeglib.h>

namespace engine {
namespace {

/// Red above, half transparent blue below.
Image TwoHalves(int width, int height) {
    Image image{width, height, {}, 0};
    for (int i = 0; i < width * height; ++i) image.pixels.push_back(i < width * height / 2 ? 0xFF0000FF : 0x80FF0000);
    return image;
}

TEST(ImageFile, PngKeepsEveryPixel) {
    Image image = TwoHalves(7, 4);
    std::string file = EncodePng(image);
    png_image read{};
    read.version = PNG_IMAGE_VERSION;
    ASSERT_TRUE(png_image_begin_read_from_memory(&read, file.data(), file.size()));
    read.format = PNG_FORMAT_RGBA;
    std::vector<uint32_t> pixels(read.width * read.height);
    ASSERT_TRUE(png_image_finish_read(&read, nullptr, pixels.data(), 0, nullptr));
    EXPECT_EQ(pixels, image.pixels);
}

TEST(ImageFile, JpegIsSmallerWithLessQuality) {
    Image image = TwoHalves(64, 64);
    for (size_t i = 0; i < image.pixels.size(); i += 3) image.pixels[i] = 0xFF00FF00 + uint32_t(i * 7919 % 256);
    std::string fine = EncodeJpeg(image, 95), coarse = EncodeJpeg(image, 10);
    EXPECT_LT(coarse.size() * 2, fine.size());

    jpeg_decompress_struct decoder;
    jpeg_error_mgr errors;
    decoder.err = jpeg_std_error(&errors);
    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, reinterpret_cast<const unsigned char*>(fine.data()), fine.size());
    EXPECT_EQ(jpeg_read_header(&decoder, true), JPEG_HEADER_OK);
    EXPECT_EQ(decoder.image_width, 64u);
    EXPECT_EQ(decoder.num_components, 3);
    jpeg_destroy_decompress(&decoder);
}

TEST(ImageFile, ScalingTakesTheMeanOfWhatIsCovered) {
    Image image = TwoHalves(10, 4);
    EXPECT_EQ(Scaled(image, 5, 2).pixels, TwoHalves(5, 2).pixels);
    EXPECT_EQ(Scaled(image, 1, 1).pixels, std::vector<uint32_t>{0xC05500AA});
    Image same = Scaled(image, 10, 4);
    EXPECT_EQ(same.pixels, image.pixels);
}

TEST(ImageFile, AnEmptyPictureIsRefused) {
    for (auto encode : {+[] { EncodePng({}); }, +[] { EncodeJpeg({}, 80); }, +[] { Scaled({}, 1, 1); }}) {
        EXPECT_THROW(encode(), std::invalid_argument);
    }
}

}  // namespace
}  // namespace engine
