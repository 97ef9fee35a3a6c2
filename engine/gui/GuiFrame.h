// The Dear ImGui backend of the debug windows: frame, fonts, input and draw data.
#pragma once

#include "engine/draw/DrawList.h"

struct ImFont;

namespace engine {

class GuiFrame {
public:
    GuiFrame();

    /// Nothing is set up and nothing runs until the first control of a frame. The scale is that of the text.
    void Begin(float scale);
    /// Returns the triangles; empty when nothing was drawn.
    const DrawList& End();

    ImFont* Font(bool isBold, bool isItalic) const { return _fonts[isBold ? 1 : isItalic ? 2 : 0]; }

private:
    void MakeFonts(float pixels);
    void TakeInput();

    DrawList _list;
    std::shared_ptr<Image> _glyphs;
    ImFont* _fonts[3] = {};
    float _fontPixels = 0;
    bool _hasBegun = false;
};

}  // namespace engine
