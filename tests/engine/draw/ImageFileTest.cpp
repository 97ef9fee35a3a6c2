/*
 * Encodes small pictures and decodes them with stb_image, a separate reader, and checks scaling
 * against means worked out by hand.
 */
#include "engine/draw/ImageFile.h"

#include "engine/draw/Color.h"
#include "tests/support/Frames.h"

#include <stb_image.h>

namespace engine {
namespace {

/// Red above, half transparent blue below.
Image TwoHalves(int width, int height) {
    Image image{width, height, {}, 0};
    // Red is in the lowest byte and alpha in the highest: 0xFF0000FF is opaque red, 0x80FF0000
    // blue with alpha 128.
    for (int i = 0; i < width * height; ++i) image.pixels.push_back(i < width * height / 2 ? 0xFF0000FF : 0x80FF0000);
    return image;
}

Image Decode(const std::string& file, int channels) {
    Image image;
    int found = 0;
    auto* bytes = reinterpret_cast<const stbi_uc*>(file.data());
    // Always asks for 4 channels, to fit the packed pixels; found still tells how many the file
    // itself has.
    auto* pixels = reinterpret_cast<uint32_t*>(
        stbi_load_from_memory(bytes, int(file.size()), &image.width, &image.height, &found, 4));
    EXPECT_EQ(found, channels);
    image.pixels.assign(pixels, pixels + image.width * image.height);
    stbi_image_free(pixels);
    return image;
}

TEST(ImageFile, PngKeepsEveryPixel) {
    Image image = TwoHalves(7, 4);
    Image read = Decode(EncodePng(image), 4);
    EXPECT_EQ(read.width, 7);
    EXPECT_EQ(read.pixels, image.pixels);
}

TEST(ImageFile, JpegIsSmallerWithLessQuality) {
    Image image = TwoHalves(64, 64);
    // Gives every third pixel a different red, detail that costs bytes at high quality; an even
    // picture would leave little to save.
    for (size_t i = 0; i < image.pixels.size(); i += 3) image.pixels[i] = 0xFF00FF00 + uint32_t(i * 7919 % 256);
    std::string fine = EncodeJpeg(image, 95), coarse = EncodeJpeg(image, 10);
    EXPECT_LT(coarse.size() * 2, fine.size());
    EXPECT_EQ(Decode(fine, 3).width, 64);
}

TEST(ImageFile, ScalingTakesTheMeanOfWhatIsCovered) {
    Image image = TwoHalves(10, 4);
    EXPECT_EQ(Scaled(image, 5, 2).pixels, TwoHalves(5, 2).pixels);
    // Colours are weighted by alpha: red is 255 * 255 / (255 + 128) = 170 (AA), blue 255 * 128 /
    // 383 = 85 (55). Alpha is the plain mean of 255 and 128, rounded to 192 (C0).
    EXPECT_EQ(Scaled(image, 1, 1).pixels, std::vector<uint32_t>{0xC05500AA});
    Image same = Scaled(image, 10, 4);
    EXPECT_EQ(same.pixels, image.pixels);
}

TEST(ImageFile, AnEmptyPictureIsRefused) {
    // The plus turns each lambda into a plain function pointer, which gives the list a single
    // type.
    for (auto encode : {+[] { EncodePng({}); }, +[] { EncodeJpeg({}, 80); }, +[] { Scaled({}, 1, 1); }}) {
        EXPECT_THROW(encode(), std::invalid_argument);
    }
}

}  // namespace
}  // namespace engine
