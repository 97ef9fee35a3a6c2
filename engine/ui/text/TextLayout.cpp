/*
 * Gives each character of a parsed text a pen position on a line, within a given room. Setter
 * works in passes that build on each other: Measure finds sizes and advances, FindLineEnd and
 * AddLine make lines from the top until the text or the room ends, CutLines trims them unless text
 * may spill, and Align moves the finished lines into place. Until Align, lines start at x = 0 and
 * the first one's top is at y = 0, with lower lines at lower y.
 */
#include "engine/ui/text/TextLayout.h"

#include <algorithm>
#include <string_view>

namespace engine {

namespace {

constexpr char32_t ellipsisCode = 0x2026;
constexpr float spriteHeight = 1.15f;  ///< of the text's size
constexpr float tabWidth = 4;          ///< in spaces

bool IsSpace(char32_t code) { return code == ' ' || code == '\t' || code == '\n' || code == 0x3000; }
/// Scripts without spaces break anywhere.
bool IsIdeograph(char32_t code) { return code >= 0x2E80 && code < 0xFE00; }
bool MayBreakAfter(char32_t code) { return IsSpace(code) || code == '-' || IsIdeograph(code); }
/// No line of Japanese begins with one of these.
bool StaysWithPrevious(char32_t code) {
    constexpr std::u32string_view marks = U"、。，．・：；！？）」』】〉》々ー～…ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    // FindLineEnd passes 0 at the end of the text. It isn't found here, since the view leaves out
    // the literal's terminator.
    return marks.find(code) != marks.npos;
}

/// Loanwords are written in these. The middle dot between their parts is not one.
bool IsKatakana(char32_t code) { return code >= 0x30A1 && code <= 0x30FC && code != 0x30FB; }

// Tags add to the label's face but can't take from it: <b> in an Italic label gives BoldItalic.
FontFace FaceFor(FontFace face, const CharacterStyle& style) {
    bool isBold = style.isBold || face == FontFace::Bold || face == FontFace::BoldItalic;
    bool isItalic = style.isItalic || face == FontFace::Italic || face == FontFace::BoldItalic;
    return isBold ? (isItalic ? FontFace::BoldItalic : FontFace::Bold)
                  : (isItalic ? FontFace::Italic : FontFace::Regular);
}

class Setter {
public:
    Setter(const RichText& text, const TextSetting& setting, const Vector2& room)
        : _text(text), _setting(setting), _room(room) {
        _layout.places.resize(text.characters.size());
    }

    TextLayout Set() {
        Measure();
        size_t first = 0;
        bool endsWithBreak = true;  // an empty text has one empty line
        while (first < _text.characters.size()) {
            size_t end = FindLineEnd(first);
            if (!AddLine(first, end)) break;
            // FindLineEnd returns at least first + 1, so there is a last character to look at and
            // the loop moves on.
            endsWithBreak = _text.characters[end - 1].code == '\n';
            first = end;
        }
        // A text that ends with a line break has an empty line after it, but only if all before it
        // found room.
        if (first == _text.characters.size() && endsWithBreak) AddLine(first, first);
        // Forgets the characters that got no line. From here on, fewer places than characters
        // means that text was cut, and CutLines relies on that.
        _layout.places.resize(_layout.lines.empty() ? 0 : _layout.lines.back().end);
        if (_layout.places.size() < _text.characters.size()) _layout.overflows = true;
        if (_setting.overflow != Overflow::Spill) CutLines();
        // Has to follow CutLines, which compares pen positions with the room's width and so needs
        // lines that still start at 0.
        Align();
        return std::move(_layout);
    }

private:
    const CharacterStyle& StyleOf(size_t i) const { return _text.styles[_text.characters[i].style]; }

    /// Everything about the characters that does not depend on their line.
    void Measure() {
        for (size_t i = 0; i < _layout.places.size(); ++i) {
            TextLayout::Place& place = _layout.places[i];
            const CharacterStyle& style = StyleOf(i);
            char32_t code = _text.characters[i].code;
            place.size = style.SizeIn(_setting.size);
            place.face = FaceFor(_setting.face, style);
            Font& font = Font::Get(place.face);
            if (code == '\n') {
                place.advance = 0;
            } else if (code == '\t') {
                // A tab has a fixed width and doesn't advance to a tab stop.
                place.advance = font.Advance(' ') * place.size * tabWidth;
            } else if (code == RichText::SpriteCode && style.sprite) {
                Vector2 size = style.sprite->Size();
                // The width follows from the sprite's proportions: one of 64 by 32 is 2.3 times
                // the text size wide, and 2.54 with its margins, so 60.96 at size 24. Without a
                // height it counts as square.
                const float width = spriteHeight * (size.y > 0 ? size.x / size.y : 1);
                place.advance = place.size * (width + 2 * TextLayout::SpriteMargin);
            } else {
                place.advance = font.Advance(code) * place.size;
                bool isPair = i + 1 < _layout.places.size() && !IsSpace(code);
                // Kerning is part of the left character's advance, so later steps need only add up
                // advances.
                if (isPair) place.advance += font.Kerning(code, _text.characters[i + 1].code) * place.size;
            }
        }
    }

    // Takes characters until one crosses the right edge, then goes back to the last place where a
    // break is allowed, or cuts the word if there is none. Spaces may hang over the edge without
    // causing a wrap. The first character is accepted however narrow the room is, so a line is
    // never empty.
    size_t FindLineEnd(size_t first) {
        float pen = 0;
        size_t lastBreak = first;
        for (size_t i = first; i < _text.characters.size(); ++i) {
            char32_t code = _text.characters[i].code;
            if (code == '\n') return i + 1;
            pen += _layout.places[i].advance;
            // A rounding error must not wrap a text in a box of exactly its own width.
            if (_setting.wraps && pen > _room.x + 0.01f && !IsSpace(code) && i > first) {
                if (lastBreak > first) return LeaveNoWordAlone(first, lastBreak);
                _layout.breaksWords = true;
                return i;
            }
            const char32_t next = i + 1 < _text.characters.size() ? _text.characters[i + 1].code : 0;
            const bool isJoined = StaysWithPrevious(next) || (IsKatakana(code) && IsKatakana(next));
            // The break comes after this character. None is allowed before closing marks or small
            // kana, nor between two katakana, which keeps loanwords whole.
            if (MayBreakAfter(code) && !isJoined) lastBreak = i + 1;
        }
        return _text.characters.size();
    }

    /// A paragraph's last word isn't left alone on its line where the word before it has room there, too.
    size_t LeaveNoWordAlone(size_t first, size_t end) const {
        const auto codeAt = [&](size_t i) { return _text.characters[i].code; };
        // `before` moves back to the start of the last word on this line, `last` forward to the
        // end of the word after the break. If "one two three four" would wrap before "four", they
        // enclose "three four", and "three" moves down too if both fit.
        size_t before = end, last = end;
        while (before > first && IsSpace(codeAt(before - 1))) --before;
        if (before == end) return end;  // after a hyphen or a Japanese letter
        while (before > first && !MayBreakAfter(codeAt(before - 1))) --before;
        while (last < _text.characters.size() && !MayBreakAfter(codeAt(last))) ++last;
        const bool isLastWord = last == _text.characters.size() || codeAt(last) == '\n';
        // If the line has only one word, moving it would leave an empty line, and Set would never
        // get past it.
        if (!isLastWord || before == first) return end;
        float width = 0;
        for (size_t i = before; i < last; ++i) width += _layout.places[i].advance;
        return width > _room.x ? end : before;
    }

    /// False when there is no room for it.
    bool AddLine(size_t first, size_t end) {
        // An empty line has no characters to measure, so it takes the label's size. Otherwise the
        // largest character decides.
        float size = first < end ? 0 : _setting.size, factor = _setting.lineSpacing;
        for (size_t i = first; i < end; ++i) size = std::max(size, _layout.places[i].size);
        // The style of the line's last character sets the line height for all of it.
        if (first < end) factor *= StyleOf(end - 1).lineHeight;
        float top = _layout.lines.empty() ? 0 : _layout.lines.back().bottom;
        TextLayout::Line line{first, end, 0, top, top - Font::LineHeight * size * factor};
        // Unless text may spill, this can refuse even the first line, and the layout then has no
        // lines.
        if (-line.bottom > _room.y + 0.01f) {
            _layout.overflows = true;
            if (_setting.overflow != Overflow::Spill) return false;
        }

        // Half of the extra spacing goes above the text and half below: with a factor of 1.2, the
        // base line sinks by a tenth of the normal line height.
        float baseLine = line.top - Font::Ascent * size - Font::LineHeight * size * (factor - 1) / 2;
        float pen = 0;
        for (size_t i = first; i < end; ++i) {
            _layout.places[i].pen = {pen, baseLine + StyleOf(i).rise};
            pen += _layout.places[i].advance;
            // Spaces at the end don't count, so they neither shift an aligned line nor make it too
            // wide.
            if (!IsSpace(_text.characters[i].code)) line.width = pen;
        }
        if (line.width > _room.x + 0.01f) _layout.overflows = true;
        _layout.lines.push_back(line);
        return true;
    }

    /// Trims lines that are too wide, leaving room for an ellipsis.
    void CutLines() {
        if (_layout.lines.empty()) return;
        bool isCut = _layout.places.size() < _text.characters.size();
        for (TextLayout::Line& line : _layout.lines) {
            bool isLast = &line == &_layout.lines.back();
            bool isTooWide = line.width > _room.x + 0.01f;
            bool wantsEllipsis = _setting.overflow == Overflow::Ellipsis && isLast;
            // A last line that fits is still trimmed if text is missing after it, as it must make
            // room for the ellipsis.
            if (!isTooWide && !(isCut && wantsEllipsis)) continue;
            TextLayout::Place dots{{0, 0}, 0, _setting.size, _setting.face};
            if (wantsEllipsis) dots.advance = Font::Get(dots.face).Advance(ellipsisCode) * dots.size;

            size_t end = line.end;
            auto endOf = [&](size_t i) { return _layout.places[i].pen.x + _layout.places[i].advance; };
            // With a room of 100, dots of 12 and characters of 10, eight characters stay and the
            // line becomes 92 wide. Spaces before the cut go as well, so the dots follow a word
            // directly.
            while (end > line.first &&
                   (IsSpace(_text.characters[end - 1].code) || endOf(end - 1) + dots.advance > _room.x + 0.01f)) {
                --end;
            }
            line.width = end > line.first ? endOf(end - 1) : 0;
            // Only the last line can give up its places, because later lines would lose their
            // indices. In earlier lines the characters stay and get size 0 below.
            if (isLast) _layout.places.resize(line.end = end);
            for (size_t i = end; i < line.end; ++i) _layout.places[i].size = 0;
            if (!wantsEllipsis) continue;
            // The dots share the pen height of the line's first character. If no character is
            // left, the base line is computed from the label's size.
            dots.pen = {line.width,
                        end > line.first ? _layout.places[line.first].pen.y : line.top - Font::Ascent * dots.size};
            line.width += dots.advance;
            _layout.ellipsis = dots;
            _layout.hasEllipsis = true;
        }
    }

    void Align() {
        for (const TextLayout::Line& line : _layout.lines) _layout.size.x = std::max(_layout.size.x, line.width);
        _layout.size.y = _layout.lines.empty() ? 0 : -_layout.lines.back().bottom;
        // An infinite room would give infinite shifts. If either side is unlimited, the text stays
        // at the top left in both directions.
        if (_room.x == TextLayout::Unlimited || _room.y == TextLayout::Unlimited) return;
        Vector2 point = PointOf(_setting.alignment);
        // This is how far the text moves down: 60 high in a room of 100, it moves by 20 when
        // point.y is 0.5 and stays put when it is 1. For text higher than the room it is negative,
        // so centered text spills evenly above and below.
        float rise = (_room.y - _layout.size.y) * (1 - point.y);
        for (TextLayout::Line& line : _layout.lines) {
            Vector2 shift{(_room.x - line.width) * point.x, -rise};
            for (size_t i = line.first; i < line.end; ++i) _layout.places[i].pen += shift;
            line.top -= rise;
            line.bottom -= rise;
            if (_layout.hasEllipsis && &line == &_layout.lines.back()) _layout.ellipsis.pen += shift;
        }
    }

    // Held by reference, so both arguments must outlive the Setter; in Make it lasts for one
    // expression.
    const RichText& _text;
    const TextSetting& _setting;
    Vector2 _room;
    TextLayout _layout;
};

}  // namespace

TextLayout TextLayout::Make(const RichText& text, const TextSetting& setting, const Vector2& room) {
    return Setter(text, setting, room).Set();
}

}  // namespace engine
