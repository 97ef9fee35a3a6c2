// Reads the tags in a text. Known are <b>, <i>, <color=#RRGGBB>, <alpha=#99>, <size=150%>, <voffset=8>,
// <line-height=120%>, <sprite name=X>, <br> and <noparse>, inside which tags are ignored. All else is plain text.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

struct CharacterStyle {
    std::optional<Color> color;  ///< the label's own when none
    float alpha = 1;
    float sizeShare = 1;  ///< of the label's size,
    float sizeExtra = 0;  ///< and units beyond it
    float rise = 0;
    float lineHeight = 1;
    bool isBold = false;
    bool isItalic = false;
    SpriteRef sprite;

    float SizeIn(float labelSize) const { return std::max(labelSize * sizeShare + sizeExtra, 0.f); }
};

struct RichText {
    struct Character {
        char32_t code;
        uint32_t style;
        uint32_t end;  ///< where the next one begins in the source, in bytes
    };

    static constexpr char32_t SpriteCode = 0xFFFC;

    static RichText Parse(std::string_view source, bool hasTags);

    std::vector<Character> characters;
    std::vector<CharacterStyle> styles;
};

/// The sprites that texts can embed by name, such as currency icons.
class TextSprites {
public:
    static void Add(SpriteRef sprite);
    static SpriteRef Find(std::string_view name);
};

}  // namespace engine
