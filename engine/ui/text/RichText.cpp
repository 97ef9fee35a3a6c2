/*
 * Turns a tagged string into a list of characters and a list of styles that the characters refer
 * to by index. Parser walks the source once: at a '<', ReadTag either consumes a whole tag or
 * declines, and then the '<' is added like any other character. A tag that changes the look
 * appends a new style instead of editing the last one, so characters added earlier keep theirs.
 * Sprites are looked up by name during parsing, so they must be in TextSprites before that.
 */
#include "engine/ui/text/RichText.h"

#include "engine/text/Unicode.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <string>

namespace engine {

namespace {

enum class Tag { Bold, Italic, Color, Alpha, Size, Rise, LineHeight, Sprite, Break, NoParse };

constexpr std::pair<std::string_view, Tag> tagNames[] = {{"b", Tag::Bold},
                                                         {"i", Tag::Italic},
                                                         {"color", Tag::Color},
                                                         {"alpha", Tag::Alpha},
                                                         {"size", Tag::Size},
                                                         {"voffset", Tag::Rise},
                                                         {"line-height", Tag::LineHeight},
                                                         {"sprite", Tag::Sprite},
                                                         {"br", Tag::Break},
                                                         {"noparse", Tag::NoParse}};

// Counted in bytes from the '<': without a '>' among them, the '<' is plain text. This also bounds
// the search in a text full of '<'.
constexpr size_t longestTag = 128;
constexpr float largestMeasure = 1000;

// Changes ASCII letters only, whatever the locale; the bytes of longer UTF-8 characters pass
// unchanged.
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }

bool SameName(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return Lower(x) == Lower(y); });
}

struct Measure {
    float value = 0;
    bool isShare = false;   ///< "150%" or "1.5em"
    bool isSigned = false;  ///< "+4"
};

// "120%" gives a share of 1.2 and "1.5em" one of 1.5, while "8" and "8px" are both a plain 8. A
// leading plus is removed because from_chars rejects it; a minus it reads itself. The limit
// applies before the division by 100, so "1000%" is the largest percentage. Its comparison is
// negated so that a NaN, which from_chars can read, is refused too.
std::optional<Measure> ReadMeasure(std::string_view text) {
    Measure measure;
    measure.isSigned = text.starts_with('+') || text.starts_with('-');
    if (text.starts_with('+')) text.remove_prefix(1);
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), measure.value);
    // Texts also come from other players, whose size tags must not break the layout.
    if (error != std::errc() || !(std::abs(measure.value) <= largestMeasure)) return std::nullopt;
    std::string_view unit = text.substr(end - text.data());
    if (unit == "%") measure.value /= 100;
    measure.isShare = unit == "%" || unit == "em";
    if (!measure.isShare && !unit.empty() && unit != "px") return std::nullopt;
    return measure;
}

class Parser {
public:
    Parser(std::string_view source, bool hasTags) : _source(source), _hasTags(hasTags) {
        // Style 0 is the default one, so styles.back() is valid from the start.
        _text.styles.emplace_back();
        _text.characters.reserve(source.size());
    }

    RichText Parse() {
        while (_at < _source.size()) {
            if (_hasTags && _source[_at] == '<' && ReadTag()) continue;
            char32_t code = NextCharacter(_source, _at);
            // Dropping '\r' makes "\r\n" a single line break.
            if (code != '\r') Add(code);
        }
        return std::move(_text);
    }

private:
    // Expects _at to be past the character or tag already, as it is stored as the character's end
    // in the source.
    void Add(char32_t code) {
        _text.characters.push_back({code, static_cast<uint32_t>(_text.styles.size() - 1), static_cast<uint32_t>(_at)});
    }

    /// Returns false if this is plain text, not a tag.
    bool ReadTag() {
        size_t end = _source.substr(0, std::min(_source.size(), _at + longestTag)).find('>', _at);
        if (end == std::string_view::npos) return false;
        std::string_view inside = _source.substr(_at + 1, end - _at - 1);
        bool isClosing = inside.starts_with('/');
        if (isClosing) inside.remove_prefix(1);
        // "size=150%" splits into "size" and "=150%", "sprite name=X" into "sprite" and " name=X".
        // With neither separator the whole is the name and the value is empty.
        size_t nameEnd = std::min(inside.find_first_of("= "), inside.size());
        std::string_view name = inside.substr(0, nameEnd), value = inside.substr(nameEnd);

        const auto* known =
            std::ranges::find_if(tagNames, [&](const auto& entry) { return SameName(entry.first, name); });
        if (known == std::end(tagNames)) return false;
        Tag tag = known->second;
        // After <noparse> only its own closing tag is consumed; other tags are declined and so
        // show up as written.
        if (_isPlain) {
            if (tag != Tag::NoParse || !isClosing) return false;
            _isPlain = false;
        } else if (isClosing) {
            Close(tag);
        } else if (!Open(tag, value)) {
            return false;
        }
        // Must precede the calls of Add below, which record _at as the end of the character.
        _at = end + 1;
        if (tag == Tag::Break) Add('\n');
        if (tag == Tag::Sprite && !isClosing) {
            Add(RichText::SpriteCode);
            // The placeholder uses the style that Open has just pushed. What follows gets a copy
            // without the sprite, or it would refer to the image as well.
            CharacterStyle next = _text.styles.back();
            next.sprite = nullptr;
            _text.styles.push_back(std::move(next));
        }
        return true;
    }

    // Checks the value before it pushes anything, so a refused tag leaves the styles untouched and
    // appears as text.
    bool Open(Tag tag, std::string_view value) {
        if (value.starts_with('=')) value.remove_prefix(1);
        if (tag == Tag::Sprite) {
            size_t name = value.find("name=");
            if (name != std::string_view::npos) value.remove_prefix(name + 5);
        }
        value = value.substr(std::min(value.find_first_not_of("\" "), value.size()));
        // When nothing is left, find_last_not_of returns npos, and npos + 1 wraps to 0, which
        // gives an empty value.
        value = value.substr(0, value.find_last_not_of("\" ") + 1);

        CharacterStyle style = _text.styles.back();
        switch (tag) {
            case Tag::Bold: style.isBold = true; break;
            case Tag::Italic: style.isItalic = true; break;
            case Tag::Break: return true;
            case Tag::NoParse: _isPlain = true; return true;
            case Tag::Sprite: style.sprite = TextSprites::Find(value); break;
            case Tag::Color:
                style.color = Color::Parse(value);
                if (!style.color) return false;
                // A color starts at full alpha whatever an outer <alpha> has set, which is why
                // Close restores the alpha along with the color.
                style.alpha = 1;
                break;
            case Tag::Alpha: {
                unsigned alpha = 0;
                if (!value.starts_with('#')) return false;
                // All of the value after the '#' must be hexadecimal: "#99" is 153, so an alpha of
                // 0.6, while "#1FF" exceeds 255 and is refused.
                auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), alpha, 16);
                if (error != std::errc() || end != value.data() + value.size() || alpha > 255) return false;
                style.alpha = static_cast<float>(alpha) / 255;
                break;
            }
            case Tag::Size:
            case Tag::Rise:
            case Tag::LineHeight: {
                auto measure = ReadMeasure(value);
                if (!measure) return false;
                if (tag == Tag::Rise) {
                    style.rise = measure->value;
                } else if (tag == Tag::LineHeight) {
                    if (!measure->isShare) return false;
                    style.lineHeight = measure->value;
                } else {
                    // For a label of size 24, "150%" gives 36, "+4" gives 28 and "30" gives 30.
                    // Shares refer to the label's size, so nested size tags replace each other and
                    // don't multiply.
                    style.sizeShare = measure->isShare ? measure->value : measure->isSigned ? 1.f : 0.f;
                    style.sizeExtra = measure->isShare ? 0 : measure->value;
                }
                break;
            }
        }
        // Keeps the style from before the tag, for Close to take the old values from.
        _open.emplace_back(tag, _text.styles.back());
        _text.styles.push_back(std::move(style));
        return true;
    }

    /// Restores only what this tag changed: tags may overlap.
    void Close(Tag tag) {
        // Finds the innermost open tag of this kind. A closing tag without one changes no style,
        // yet ReadTag still consumes it.
        auto opened = std::find_if(_open.rbegin(), _open.rend(), [&](const auto& entry) { return entry.first == tag; });
        if (opened == _open.rend()) return;
        const CharacterStyle& before = opened->second;
        // Starts from the current style, not the saved one: in "<b>x<i>y</b>z</i>" the z is no
        // longer bold but still italic.
        CharacterStyle style = _text.styles.back();
        switch (tag) {
            case Tag::Bold: style.isBold = before.isBold; break;
            case Tag::Italic: style.isItalic = before.isItalic; break;
            case Tag::Color: style.color = before.color; [[fallthrough]];
            case Tag::Alpha: style.alpha = before.alpha; break;
            case Tag::Size:
                style.sizeShare = before.sizeShare;
                style.sizeExtra = before.sizeExtra;
                break;
            case Tag::Rise: style.rise = before.rise; break;
            case Tag::LineHeight: style.lineHeight = before.lineHeight; break;
            case Tag::Sprite:
            case Tag::Break:
            case Tag::NoParse: break;
        }
        _text.styles.push_back(std::move(style));
        // Comes last because `before` refers into this entry. The base of a reverse iterator is
        // one element further on, hence the std::next.
        _open.erase(std::next(opened).base());
    }

    std::string_view _source;
    bool _hasTags;
    bool _isPlain = false;
    size_t _at = 0;
    RichText _text;
    std::vector<std::pair<Tag, CharacterStyle>> _open;
};

// The map is never destroyed, so it can be used even while the process exits. std::less<> lets
// Find search by string_view without making a string.
auto& Sprites() {
    static auto& sprites = *new std::map<std::string, SpriteRef, std::less<>>;
    return sprites;
}

}  // namespace

RichText RichText::Parse(std::string_view source, bool hasTags) { return Parser(source, hasTags).Parse(); }

// The sprite must not be null. A later one of the same name replaces the earlier.
void TextSprites::Add(SpriteRef sprite) { Sprites()[sprite->name] = sprite; }

SpriteRef TextSprites::Find(std::string_view name) {
    auto found = Sprites().find(name);
    return found == Sprites().end() ? nullptr : found->second;
}

}  // namespace engine
