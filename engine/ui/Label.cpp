/*
 * Turns a text and its style into glyph quads. Setters raise a version and tell the layout; parsed
 * characters, preferred size and lines are cached with the version they were made from, and are
 * remade when next asked for. Building first brings the lines up to date, then draws the glyphs in
 * up to three passes, shadow, outline and fill, each reading the cached characters and places side
 * by side. Glyph images come from the atlas at their size in pixels.
 */
#include "engine/ui/Label.h"

#include "engine/ui/FlatShapes.h"
#include "engine/ui/text/GlyphAtlas.h"

#include <cmath>

namespace engine {

namespace {

/// Above this size in pixels, a quarter-pixel glyph offset is invisible.
constexpr float shiftedSizes = 30;

}  // namespace

// Pointers are meant for the widget under a label, if any.
Label::Label() { catchesPointers = false; }

void Label::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    Changed();
}

void Label::SetStyle(const TextStyle& style) {
    if (style == _style) return;
    _style = style;
    Changed();
}

void Label::SetFontSize(float size) {
    TextStyle style = _style;
    style.size = size;
    SetStyle(style);
}

void Label::SetSizeRange(float min, float max) {
    TextStyle style = _style;
    style.minSize = min;
    style.maxSize = max;
    SetStyle(style);
}

void Label::SetFitsSize(bool fits) {
    TextStyle style = _style;
    style.fitsSize = fits;
    SetStyle(style);
}

// A change of text or style must come through here, or the caches keep serving old results. The
// version starts at 1 and theirs at 0, so the first read computes them.
void Label::Changed() {
    ++_version;
    Layout::MarkChanged(Object());
}

const RichText& Label::Parsed() const {
    if (_parsedVersion != _version) {
        _parsed = RichText::Parse(_text, _style.isRich);
        _parsedVersion = _version;
    }
    return _parsed;
}

Vector2 Label::PreferredSize(float widthLimit) const {
    // One result is kept, so asking by turns for two widths lays the text out every time.
    if (_preferredVersion != _version || _preferredLimit != widthLimit) {
        TextSetting setting = _style;
        setting.overflow = Overflow::Spill;
        setting.wraps = widthLimit != TextLayout::Unlimited;
        _preferred = TextLayout::Make(Parsed(), setting, {widthLimit, TextLayout::Unlimited}).size;
        _preferredVersion = _version;
        _preferredLimit = widthLimit;
    }
    return _preferred;
}

float Label::Measure(Axis axis) const {
    if (axis == Axis::X) return std::ceil(PreferredWidth());
    // The height of wrapped text depends on the rectangle's width, so the width must be settled
    // first.
    return PreferredSize(_style.wraps ? Rect().Width() : TextLayout::Unlimited).y;
}

const TextLayout& Label::Lines() const {
    Vector2 room = glm::max(Rect().Size(), Vector2(0));
    if (_linesVersion != _version || _linesRoom != room) {
        TextSetting setting = _style;
        if (_style.fitsSize) setting.size = FitSize();
        _lines = TextLayout::Make(Parsed(), setting, room);
        _linesSize = setting.size;
        _linesVersion = _version;
        _linesRoom = room;
    }
    return _lines;
}

float Label::FontSize() const {
    Lines();
    return _linesSize;
}

float Label::FitSize() const {
    const auto layOut = [&](float size) {
        TextSetting setting = _style;
        setting.size = size;
        setting.overflow = Overflow::Spill;
        return TextLayout::Make(Parsed(), setting, glm::max(Rect().Size(), Vector2(0)));
    };
    const auto fits = [&](float size) {
        const TextLayout lines = layOut(size);
        return !lines.overflows && !lines.breaksWords;
    };
    // The smallest size is not tested: it is the result when no tried size fits.
    float low = _style.minSize, high = _style.maxSize;
    if (fits(high)) low = high;
    // From 10 to 40 takes seven halvings, down to a gap of 0.23; low holds the largest size found
    // to fit.
    while (high - low > 0.25f) {
        float middle = (low + high) / 2;
        (fits(middle) ? low : high) = middle;
    }
    // Slightly smaller letters look better than a last word that has a line to itself.
    const float smaller = std::max(low * 0.95f, _style.minSize);
    // If 20 gives three lines and 19 gives two, 19 is used.
    const size_t lines = layOut(low).lines.size();
    return lines > 1 && layOut(smaller).lines.size() < lines ? smaller : low;
}

size_t Label::LaidOutEnd() const {
    size_t count = Lines().places.size();
    return count == 0 ? 0 : Parsed().characters[count - 1].end;
}

bool Label::TakeChanges() {
    // Covers text and style only; a new colour or rectangle does not show here.
    bool changed = _builtVersion != _version;
    _builtVersion = _version;
    return changed;
}

void Label::Build(DrawList& mesh, const PixelGrid& grid) {
    // The passes read the cached lines and characters directly, so these must be current.
    Lines();
    float opacity = Tint().a;
    Color outline = _style.outlineColor, shadow = _style.shadowColor;
    outline.a *= opacity;
    shadow.a *= opacity;
    if (_style.shadowOffset != Vector2(0)) AddGlyphs(mesh, grid, _style.outline, _style.shadowOffset, shadow);
    if (_style.outline > 0) AddGlyphs(mesh, grid, _style.outline, {0, 0}, outline);
    AddGlyphs(mesh, grid, 0, {0, 0}, std::nullopt);
}

void Label::AddGlyphs(DrawList& mesh, const PixelGrid& grid, float outline, const Vector2& offset,
                      const std::optional<Color>& color) const {
    const Area& area = Rect().Local();
    Vector2 corner = Vector2(area.min.x, area.max.y) + offset;
    Color tint = Tint();
    // A widget that is being scaled reuses the glyphs of its normal size, scaled.
    float pixel = 1 / grid.unitPixels;
    // With 2 pixels per unit a pixel is 0.5 long; in a widget scaled by 2 it is 0.25 in the
    // widget's own space, so those glyphs are not snapped.
    bool isExact = grid.isAligned && std::abs(grid.pixel / pixel - 1) < 1e-3f;

    auto add = [&](char32_t code, const TextLayout::Place& place, uint32_t glyphColor) {
        if (place.size <= 0) return;
        float pixels = place.size * grid.unitPixels;
        Vector2 pen = corner + place.pen;
        int shift = 0;
        if (isExact) {
            Vector2 onScreen = (pen - grid.origin) / grid.pixel;
            // At 10.3 a small glyph goes to pixel 10 with shift 1, a large one to pixel 10 with
            // shift 0. Rounding down keeps the shift within 0 to 3 left of the origin too: -0.3
            // gives pixel -1 and shift 3.
            float quarters = pixels < shiftedSizes ? std::floor(onScreen.x * 4 + 0.5f) : std::round(onScreen.x) * 4;
            float whole = std::floor(quarters / 4);
            shift = static_cast<int>(quarters - whole * 4);
            pen = Vector2(whole, std::round(onScreen.y)) * grid.pixel + grid.origin;
        }
        const AtlasGlyph& glyph = GlyphAtlas::Find(place.face, code, pixels, shift, outline * grid.unitPixels);
        if (!glyph.image) return;
        Area quad = Area::FromSize(pen + glyph.offset * pixel, glyph.size * pixel);
        MeshWriter(mesh, glyph.image).Quad(quad, glyph.uv, glyphColor);
    };

    for (size_t i = 0; i < _lines.places.size(); ++i) {
        const RichText::Character& character = _parsed.characters[i];
        const CharacterStyle& style = _parsed.styles[character.style];
        const TextLayout::Place& place = _lines.places[i];
        if (character.code == RichText::SpriteCode && style.sprite) {
            // Sprites belong to the fill pass, the only one without a given colour.
            if (color) continue;
            const float margin = place.size * TextLayout::SpriteMargin;
            Vector2 low = corner + place.pen + Vector2(margin, place.size * -0.25f);
            Area quad = Area::FromSize(low, {place.advance - 2 * margin, place.size * 1.15f});
            AddSprite(mesh, *style.sprite, grid.Snap(quad), Color::White.WithAlpha(tint.a * style.alpha));
            continue;
        }
        if (character.code <= ' ') continue;
        // A tag's colour replaces the tint but still fades with it.
        Color own = style.color ? style.color->WithAlpha(style.color->a * tint.a) : tint;
        if (color) own = *color;
        own.a *= style.alpha;
        add(character.code, place, own.Packed());
    }
    // The ellipsis belongs to no character, so it takes the tint rather than a tag's colour.
    if (_lines.hasEllipsis) add(0x2026, _lines.ellipsis, (color ? *color : tint).Packed());
}

}  // namespace engine
