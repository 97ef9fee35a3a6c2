// A text on the screen. It is laid out on demand, so all measurements below are always current.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextLayout.h"

#include <string>

namespace engine {

struct TextStyle : TextSetting {
    /// Whether tags are parsed; see text/RichText.h.
    bool isRich = true;
    /// Takes the largest size between these two at which the text fits, in place of the fixed one.
    bool fitsSize = false;
    float minSize = 10;
    float maxSize = 40;
    float outline = 0;
    Color outlineColor = Color::Black.WithAlpha(0.8f);
    Vector2 shadowOffset{0};
    Color shadowColor = Color::Black.WithAlpha(0.5f);

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

class Label final : public Graphic, public LayoutSource {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);

    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);
    /// The size in use: the fitted one when fitting is on.
    float FontSize() const;
    void SetSizeRange(float min, float max);
    void SetFitsSize(bool fits);

    /// Without wrapping, at the fixed font size.
    float PreferredWidth() const { return PreferredSize().x; }
    Vector2 PreferredSize(float widthLimit = TextLayout::Unlimited) const;
    int LineCount() const { return static_cast<int>(Lines().lines.size()); }
    /// There is more text than the rectangle has room for.
    bool Overflows() const { return Lines().overflows; }
    /// The position in Text() just after the last character that was laid out; 0 when none was. A text that
    /// spills over its rectangle is laid out to its end.
    size_t LaidOutEnd() const;
    const TextLayout& Lines() const;

    Label();
    float Measure(Axis axis) const override;

protected:
    void Build(DrawList& mesh, const PixelGrid& grid) override;
    bool TakeChanges() override;

private:
    const RichText& Parsed() const;
    TextSetting Setting() const;
    float FitSize() const;
    void Changed();
    void AddGlyphs(DrawList& mesh, const PixelGrid& grid, float outline, const Vector2& offset,
                   const std::optional<Color>& color) const;

    std::string _text;
    TextStyle _style;
    uint32_t _version = 1;
    uint32_t _builtVersion = 0;

    mutable RichText _parsed;
    mutable uint32_t _parsedVersion = 0;
    mutable TextLayout _lines;
    mutable uint32_t _linesVersion = 0;
    mutable Vector2 _linesRoom{-1};
    mutable float _linesSize = 0;
    mutable Vector2 _preferred{0};
    mutable float _preferredLimit = 0;
    mutable uint32_t _preferredVersion = 0;
};

}  // namespace engine
