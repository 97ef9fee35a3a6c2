// Lays out text in lines. All measurements are in the label's units, so they are the same on every screen.
#pragma once

#include "engine/ui/Placement.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/RichText.h"

#include <limits>
#include <vector>

namespace engine {

/// What happens to text that does not fit.
enum class Overflow { Spill, Cut, Ellipsis };

/// The text settings that affect character positions.
struct TextSetting {
    FontFace face = FontFace::Regular;
    float size = 24;
    Anchor alignment = Anchor::Center;
    bool wraps = true;
    Overflow overflow = Overflow::Spill;
    float lineSpacing = 1;

    friend bool operator==(const TextSetting&, const TextSetting&) = default;
};

struct TextLayout {
    static constexpr float Unlimited = std::numeric_limits<float>::infinity();
    static constexpr float SpriteMargin = 0.12f;  ///< on both sides of a sprite, times its text size

    struct Place {
        Vector2 pen{0};  ///< on the base line, from the area's top left corner; y grows upwards
        float advance = 0;
        float size = 0;
        FontFace face = FontFace::Regular;
    };
    struct Line {
        size_t first = 0;
        size_t end = 0;  ///< just after its last character, a line break included
        float width = 0;
        float top = 0;
        float bottom = 0;
    };

    static TextLayout Make(const RichText& text, const TextSetting& setting, const Vector2& room);

    std::vector<Place> places;  ///< one for each character that was laid out
    std::vector<Line> lines;
    Vector2 size{0};
    bool overflows = false;    ///< there was more text than room
    bool breaksWords = false;  ///< a word had to be cut in two
    bool hasEllipsis = false;
    Place ellipsis;
};

}  // namespace engine
