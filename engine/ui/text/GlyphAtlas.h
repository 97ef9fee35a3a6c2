// The glyph atlas. Glyphs are rasterised on first use, and forgotten when there are too many: players write any
// letters.
#pragma once

#include "engine/draw/Image.h"
#include "engine/math/Area.h"
#include "engine/ui/text/Font.h"

#include <memory>

namespace engine {

struct AtlasGlyph {
    std::shared_ptr<const Image> image;  ///< null for a blank glyph
    Area uv;
    Vector2 offset{0};  ///< of its lower left corner from the pen, in pixels
    Vector2 size{0};
};

class GlyphAtlas {
public:
    /// `shift` is a subpixel offset, in quarter pixels. The next call may end the reference, but not its image.
    static const AtlasGlyph& Find(FontFace face, char32_t character, float pixels, int shift = 0, float outline = 0);

    /// The first page, which also has a white spot for plain shapes.
    static std::shared_ptr<const Image> Picture();
    static Vector2 WhiteSpot();
    static bool Owns(const Image& image);
};

}  // namespace engine
