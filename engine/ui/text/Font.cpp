#include "engine/ui/text/Font.h"

#include "engine/text/Unicode.h"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace engine {

namespace {

constexpr const char* folder = "/usr/share/fonts/truetype/";
constexpr const char* files[] = {"open-sans/OpenSans-Regular.ttf", "open-sans/OpenSans-ExtraBold.ttf",
                                 "open-sans/OpenSans-Italic.ttf", "open-sans/OpenSans-ExtraBoldItalic.ttf"};
/// Below this size in pixels, the gaps in extra bold letters fill up, so thinner ones are drawn in their place.
constexpr float smallSizes = 20;
constexpr const char* smallFiles[] = {nullptr, "open-sans/OpenSans-Bold.ttf", nullptr,
                                      "open-sans/OpenSans-BoldItalic.ttf"};
/// For all typefaces: symbols and most alphabets, Japanese letters, emoji, Chinese and Korean letters, Thai letters.
constexpr const char* fallbackFiles[] = {"dejavu/DejaVuSansCondensed.ttf", "vlgothic/VL-Gothic-Regular.ttf",
                                         "ancient-scripts/Symbola_hint.ttf", "wqy/wqy-microhei.ttc", "tlwg/Loma.ttf"};

FT_Library FreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("The font library can't be started");
        return made;
    }();
    return library;
}

/// Starts anew when it is full, since players write any letters.
template <class Key>
auto FindOrAdd(std::unordered_map<Key, float>& cache, Key key) {
    if (cache.size() == 50'000) cache.clear();
    return cache.try_emplace(key, 0.f);
}

FT_Pos To26Dot6(float pixels) { return std::lround(pixels * 64); }

/// A missing letter is drawn as a box, but not a missing accent or joiner.
bool IsLeftOut(const Font& font, char32_t character) {
    return (IsMark(character) || IsFormat(character)) && !font.Has(character);
}

}  // namespace

/// One font file.
struct Font::Library {
    explicit Library(const char* file) {
        const std::string path = std::string(folder) + file;
        if (FT_New_Face(FreeType(), path.c_str(), 0, &face)) {
            throw std::runtime_error(fmt::format("The font {} can't be read", path));
        }
        unit = 1.f / static_cast<float>(face->units_per_EM);
    }
    ~Library() { FT_Done_Face(face); }

    bool Has(char32_t character) const { return FT_Get_Char_Index(face, character) != 0; }

    float Advance(char32_t character) const {
        FT_Load_Glyph(face, FT_Get_Char_Index(face, character), FT_LOAD_NO_SCALE);
        return static_cast<float>(face->glyph->metrics.horiAdvance) * unit;
    }

    /// The first one when none has the character: it draws a box, which newer releases of Open Sans lack.
    static Library* FindFallback(char32_t character) {
        static Library* libraries[std::size(fallbackFiles)] = {};
        for (size_t i = 0; i < std::size(fallbackFiles); ++i) {
            if (!libraries[i]) {
                // Without that font, its letters are boxes.
                if (!std::filesystem::exists(std::filesystem::path(folder) / fallbackFiles[i])) continue;
                libraries[i] = new Library(fallbackFiles[i]);
            }
            if (libraries[i]->Has(character)) return libraries[i];
        }
        return libraries[0];
    }

    void SetPixels(float size) {
        if (pixels == size) return;
        FT_Set_Char_Size(face, 0, To26Dot6(size), 72, 72);
        pixels = size;
    }

    FT_Face face = nullptr;
    float unit = 1;    ///< one font unit as a fraction of the font size
    float pixels = 0;  ///< the size that is set
};

Font& Font::Get(FontFace face) {
    static Font* fonts[std::size(files)] = {};
    auto index = static_cast<size_t>(face);
    if (!fonts[index]) fonts[index] = new Font(face);
    return *fonts[index];
}

Font::Font(FontFace face) : _library(std::make_unique<Library>(files[static_cast<size_t>(face)])) {
    if (const char* file = smallFiles[static_cast<size_t>(face)]) _smallBold = std::make_unique<Library>(file);
}

Font::~Font() = default;

bool Font::Has(char32_t character) const { return LibraryOf(character).Has(character); }

Font::Library& Font::LibraryOf(char32_t character) const {
    if (_library->Has(character)) return *_library;
    Library* fallback = Library::FindFallback(character);
    return fallback ? *fallback : *_library;
}

float Font::Advance(char32_t character) {
    auto [entry, isNew] = FindOrAdd(_advances, character);
    if (isNew && !IsLeftOut(*this, character)) entry->second = LibraryOf(character).Advance(character);
    return entry->second;
}

float Font::Kerning(char32_t left, char32_t right) {
    auto [entry, isNew] = FindOrAdd(_kernings, uint64_t{left} << 32 | right);
    if (isNew) {
        FT_Face face = _library->face;
        FT_Vector kerning{0, 0};
        FT_Get_Kerning(face, FT_Get_Char_Index(face, left), FT_Get_Char_Index(face, right), FT_KERNING_UNSCALED,
                       &kerning);
        entry->second = static_cast<float>(kerning.x) * _library->unit;
    }
    return entry->second;
}

GlyphPicture Font::Draw(char32_t character, float pixels, float shift, float outline) {
    if (IsLeftOut(*this, character)) return {};
    Library* library = &LibraryOf(character);
    const bool isSmall = pixels < smallSizes, lacksBold = _smallBold && library != _library.get();
    if (isSmall && _smallBold && !lacksBold) {
        library = _smallBold.get();
        shift += (Advance(character) - library->Advance(character)) / 2 * pixels;  // in the middle of the same width
    }
    FT_Face face = library->face;
    library->SetPixels(pixels);
    // Light hinting sharpens the horizontal strokes and leaves the widths alone.
    if (FT_Load_Glyph(face, FT_Get_Char_Index(face, character), FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    if (lacksBold) FT_Outline_Embolden(&face->glyph->outline, To26Dot6(pixels / (isSmall ? 48 : 24)));
    FT_Outline_Translate(&face->glyph->outline, To26Dot6(shift), 0);
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FreeType(), &stroker);
        FT_Stroker_Set(stroker, To26Dot6(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    GlyphPicture picture;
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto& drawn = *reinterpret_cast<FT_BitmapGlyph>(glyph);
        picture.width = static_cast<int>(drawn.bitmap.width);
        picture.height = static_cast<int>(drawn.bitmap.rows);
        picture.left = drawn.left;
        picture.bottom = drawn.top - picture.height;
        for (int row = 0; row < picture.height; ++row) {
            const uint8_t* line = drawn.bitmap.buffer + row * drawn.bitmap.pitch;
            picture.coverage.insert(picture.coverage.end(), line, line + picture.width);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}

}  // namespace engine
