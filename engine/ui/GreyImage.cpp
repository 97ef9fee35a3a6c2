/*
 * Mixes the channels of packed colours towards their brightness, and applies this to whole images
 * through a shared list of finished copies, so that repeated requests for the same image, revision
 * and saturation return the same one.
 */
#include "engine/ui/GreyImage.h"

#include <algorithm>
#include <vector>

namespace engine {

uint32_t Greyed(uint32_t color, float saturation) {
    auto share = static_cast<int>(std::clamp(saturation, 0.f, 1.f) * 256);
    int r = color & 255, g = color >> 8 & 255, b = color >> 16 & 255;
    // The weights add up to 256, so white stays 255 and greys keep their value.
    int grey = (r * 77 + g * 150 + b * 29) >> 8;
    auto mix = [&](int channel) { return static_cast<uint32_t>(grey + ((channel - grey) * share >> 8)); };
    return (color & 0xFF000000) | mix(b) << 16 | mix(g) << 8 | mix(r);
}

std::shared_ptr<const Image> Greyed(const std::shared_ptr<const Image>& image, float saturation) {
    struct Copy {
        std::weak_ptr<const Image> original;
        uint32_t revision;
        float saturation;
        std::shared_ptr<const Image> grey;
    };
    static auto& copies = *new std::vector<Copy>;
    // Copies are dropped only here, on the next call after their original is gone.
    std::erase_if(copies, [](const Copy& copy) { return copy.original.expired(); });
    for (const Copy& copy : copies) {
        if (copy.original.lock() == image && copy.revision == image->revision && copy.saturation == saturation) {
            return copy.grey;
        }
    }
    auto grey = std::make_shared<Image>(*image);
    for (uint32_t& pixel : grey->pixels) pixel = Greyed(pixel, saturation);
    copies.push_back({image, image->revision, saturation, grey});
    return grey;
}

}  // namespace engine
