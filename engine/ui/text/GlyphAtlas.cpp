/*
 * Draws each glyph once per face, size, shift and outline, and keeps it in shared square pages. A
 * lookup packs these values into a key; on a miss the font rasterises the glyph and its coverage
 * is copied into the newest page, or into a fresh one when that is full. Pages and glyph entries
 * must go together, since an entry holds the place of its glyph in a page.
 */
#include "engine/ui/text/GlyphAtlas.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace engine {

namespace {

constexpr int pageSize = 1024;
constexpr size_t maxPages = 16;
constexpr int whiteSize = 4;

/// Filled in rows from the top, each as high as its highest glyph.
struct Page {
    // White with no alpha, so that blending between neighbouring pixels changes only the coverage
    // and never darkens an edge.
    std::shared_ptr<Image> image = std::make_shared<Image>(
        Image{pageSize, pageSize, std::vector<uint32_t>(size_t{pageSize} * pageSize, 0x00FFFFFF)});
    int x = 0;
    int y = 0;
    int rowHeight = 0;

    /// False when there is no room left.
    bool MakeRoom(int width, int height) {
        // Starts a new row below the highest glyph of this one. The height is checked only
        // afterwards, against the row that will really be used.
        if (x + width > pageSize) {
            y += rowHeight;
            x = rowHeight = 0;
        }
        return y + height <= pageSize;
    }
};

struct State {
    std::vector<Page> pages;
    std::unordered_map<uint64_t, AtlasGlyph> glyphs;

    State() { AddPage(); }

    Page& AddPage() {
        if (pages.size() == maxPages) Forget();
        Page& page = pages.emplace_back();
        for (int y = 0; y < whiteSize; ++y) std::fill_n(page.image->pixels.begin() + y * pageSize, whiteSize, ~0u);
        // The first row begins to the right of the white square and is at least as high, with a
        // pixel between.
        page.x = page.rowHeight = whiteSize + 1;
        return page;
    }

    /// Keeps the first page, which has the game's own texts. What is on the screen owns the pages that it needs.
    void Forget() {
        // Drops the pages from the list only; their images live on while others share them. Their
        // glyphs have to go too, or lookups would return places in pages that are no longer
        // listed.
        pages.erase(pages.begin() + 1, pages.end());
        std::erase_if(glyphs, [&](const auto& glyph) { return glyph.second.image != pages.front().image; });
    }
};

State& Get() {
    static auto& state = *new State;
    return state;
}

AtlasGlyph Store(const GlyphPicture& picture) {
    // One empty pixel to the right and below keeps neighbours from bleeding into each other. Blank
    // glyphs and those too large for a page get an empty entry.
    int width = picture.width + 1, height = picture.height + 1;
    if (picture.width == 0 || width > pageSize || height > pageSize - whiteSize) return {};
    Page* page = &Get().pages.back();
    if (!page->MakeRoom(width, height)) {
        // Adding a page may move the others in memory, so the pointer has to be taken anew.
        page = &Get().AddPage();
        page->MakeRoom(width, height);
    }
    Image& image = *page->image;
    for (int row = 0; row < picture.height; ++row) {
        for (int column = 0; column < picture.width; ++column) {
            image.pixels[static_cast<size_t>(page->y + row) * pageSize + page->x + column] =
                uint32_t{picture.coverage[row * picture.width + column]} << 24 | 0xFFFFFF;
        }
    }
    ++image.revision;
    Vector2 corner(page->x, page->y), size(picture.width, picture.height);
    page->x += width;
    page->rowHeight = std::max(page->rowHeight, height);
    return {page->image,
            {corner / float(pageSize), (corner + size) / float(pageSize)},
            {picture.left, picture.bottom},
            size};
}

}  // namespace

// The reference stays valid until a later lookup makes the atlas forget its pages, so copy what
// has to last longer.
const AtlasGlyph& GlyphAtlas::Find(FontFace face, char32_t character, float pixels, int shift, float outline) {
    // Quarters of a pixel are fine enough for sizes and outlines, and keep the number of glyphs down.
    auto size = static_cast<uint64_t>(std::clamp(pixels * 4 + 0.5f, 4.f, 2000.f));
    auto border = static_cast<uint64_t>(std::clamp(outline * 4 + 0.5f, 0.f, 200.f));
    // Each value has its own bits: 21 for the character, 11 for the size (at most 2000), 8 for the
    // outline (at most 200) and 2 for the shift, which must therefore be 0 to 3. A size of 12.3
    // pixels becomes 49 and is drawn at 12.25.
    uint64_t key = uint64_t{character} | size << 21 | border << 32 | uint64_t(shift) << 40 | uint64_t(face) << 42;
    auto found = Get().glyphs.find(key);
    if (found != Get().glyphs.end()) return found->second;
    GlyphPicture picture = Font::Get(face).Draw(character, float(size) / 4, float(shift) / 4, float(border) / 4);
    return Get().glyphs.emplace(key, Store(picture)).first->second;
}

std::shared_ptr<const Image> GlyphAtlas::Picture() { return Get().pages.front().image; }
// The middle of the white square, 2 / 1024 in both directions, has white on all sides. It is at
// the same place in each page.
Vector2 GlyphAtlas::WhiteSpot() { return Vector2(whiteSize) / 2.f / float(pageSize); }
// False for a forgotten page, even while a text still holds its image.
bool GlyphAtlas::Owns(const Image& image) {
    return std::ranges::any_of(Get().pages, [&](const Page& page) { return page.image.get() == &image; });
}

}  // namespace engine
