// Colours as four floats from 0 to 1, and their written forms.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static const Color White;
    static const Color Black;
    static const Color Clear;

    /// From a hex literal: Color::Rgb(0xFFD800).
    static constexpr Color Rgb(uint32_t hex, float alpha = 1) {
        return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, alpha};
    }

    /// Hue, saturation and value in 0..1.
    static Color Hsv(float hue, float saturation, float value);

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    /// Exact comparison, to detect any change; to compare colours use Same.
    friend constexpr bool operator==(const Color&, const Color&) = default;
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }

    /// 0xAABBGGRR, as vertices and images store it.
    uint32_t Packed() const;
    static Color FromPacked(uint32_t packed);
    /// "RRGGBBAA" in upper case.
    std::string ToHex() const;
    /// "#RGB", "#RRGGBB", "#RRGGBBAA" or one of the common names, such as "red".
    static std::optional<Color> Parse(std::string_view text);
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

/// Closer than 1e-5.
bool Same(const Color& a, const Color& b);
/// Linear interpolation with t clamped to 0..1.
Color Lerp(const Color& a, const Color& b, float t);

}  // namespace engine
