/*
 * Converts colours between float channels, packed pixels, HSV and text. Floats become bytes in
 * Channel alone, so Packed and ToHex clamp and round alike. Packed values hold red in the lowest
 * byte, while the literals that Rgb takes hold it in the highest, so the two must not be mixed.
 */
#include "engine/draw/Color.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr std::pair<std::string_view, uint32_t> names[] = {
    {"black", 0x000000}, {"blue", 0x0000FF},   {"green", 0x00FF00},  {"orange", 0xFF8000}, {"purple", 0xA020F0},
    {"red", 0xFF0000},   {"yellow", 0xFFEB04}, {"white", 0xFFFFFF},  {"grey", 0x808080},   {"gray", 0x808080},
    {"cyan", 0x00FFFF},  {"lime", 0x00FF00},   {"magenta", 0xFF00FF}};

// Clamped first, so that a value above 1 can't spill into the neighbouring channel. 0.5 gives
// 127.5, which rounds to 128.
uint32_t Channel(float value) { return static_cast<uint32_t>(std::lround(std::clamp(value, 0.f, 1.f) * 255)); }

}  // namespace

uint32_t Color::Packed() const { return Channel(a) << 24 | Channel(b) << 16 | Channel(g) << 8 | Channel(r); }

Color Color::FromPacked(uint32_t packed) {
    return {float(packed & 255) / 255, float(packed >> 8 & 255) / 255, float(packed >> 16 & 255) / 255,
            float(packed >> 24) / 255};
}

Color Color::Hsv(float hue, float saturation, float value) {
    // One curve serves all three channels, shifted by the offset. For hue 0, k is 5, 3 and 1 and
    // the clamped terms are 0, 1 and 1: red keeps the full value, green and blue lose value *
    // saturation.
    auto channel = [&](float offset) {
        float k = std::fmod(offset + hue * 6, 6.f);
        return value - value * saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f);
    };
    return {channel(5), channel(3), channel(1)};
}

std::string Color::ToHex() const {
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", Channel(r), Channel(g), Channel(b), Channel(a));
}

std::optional<Color> Color::Parse(std::string_view text) {
    if (!text.starts_with('#')) {
        auto found = std::ranges::find(names, text, &std::pair<std::string_view, uint32_t>::first);
        if (found == std::end(names)) return std::nullopt;
        return Rgb(found->second);
    }
    text.remove_prefix(1);
    uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // Every character must be a digit: "#12G456" stops at the G and is refused, and so is a lone
    // "#".
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    switch (text.size()) {
        // Each digit is doubled: #F80 becomes 0xFF8800.
        case 3: return Rgb((value >> 8) * 0x110000 | (value >> 4 & 15) * 0x1100 | (value & 15) * 0x11);
        case 6: return Rgb(value);
        case 8: return Rgb(value >> 8, float(value & 255) / 255);
        default: return std::nullopt;
    }
}

bool Same(const Color& a, const Color& b) {
    float r = a.r - b.r, g = a.g - b.g, blue = a.b - b.b, alpha = a.a - b.a;
    // Compares squares to spare the root: 1e-10 is 1e-5 squared.
    return r * r + g * g + blue * blue + alpha * alpha < 1e-10f;
}

Color Lerp(const Color& a, const Color& b, float t) {
    t = std::clamp(t, 0.f, 1.f);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

}  // namespace engine
