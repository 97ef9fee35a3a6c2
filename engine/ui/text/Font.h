// The typeface of all texts. Metrics come from the font's own units and are the same on every machine; glyphs are
// rasterised for a pixel size.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

enum class FontFace : uint8_t { Regular, Bold, Italic, BoldItalic };

/// How much of each pixel a glyph covers, with the place of its lower left corner relative to the pen.
struct GlyphPicture {
    int width = 0;
    int height = 0;
    int left = 0;
    int bottom = 0;
    std::vector<uint8_t> coverage;  ///< from the top row down
};

class Font {
public:
    static Font& Get(FontFace face);

    // For a size of 1. The typeface's own lines are taller, and letters sit too low in them.
    static constexpr float Ascent = 0.928f;
    static constexpr float LineHeight = 1.164f;

    float Advance(char32_t character);
    float Kerning(char32_t left, char32_t right);
    bool Has(char32_t character) const;

    /// `shift` moves the glyph by a part of a pixel to the right; `outline` makes it wider on all sides.
    GlyphPicture Draw(char32_t character, float pixels, float shift = 0, float outline = 0);

    ~Font();

private:
    explicit Font(FontFace face);

    struct Library;
    Library& LibraryOf(char32_t character) const;

    std::unique_ptr<Library> _library;
    std::unique_ptr<Library> _smallBold;  ///< for small letters of a bold typeface
    std::unordered_map<char32_t, float> _advances;
    std::unordered_map<uint64_t, float> _kernings;
};

}  // namespace engine
