// Windows for testers, described anew in every frame: no objects, no scene. Places and sizes are in units, with the
// origin at the screen's top left corner; SetScale says how many pixels make a unit. Tests read and press the controls
// with GuiHand.
#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Color.h"
#include "engine/math/Area.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

struct GuiText {
    float size = 15;
    bool isBold = false;
    bool isItalic = false;
    bool wraps = true;
    bool isCentered = false;
    Color color = Color::White;
};

class Gui {
public:
    static constexpr float RowHeight = 36;

    /// Raised in each frame, for whoever has something to show.
    static Event<Gui&>& Drawing();

    void SetScale(float pixels);

    // Layout: from the top down, each thing as wide as what it stands in.
    using Content = std::function<void()>;
    void Panel(const Area& area, const Content& content);
    /// Takes the rest of its panel. The position says how far its content is moved up.
    void Scroll(float& position, const Content& content);
    /// The next things stand side by side. Those of width 0 share what the others leave.
    void Row(std::vector<float> widths);
    /// Several things in the place of one.
    void Column(const Content& content);
    void Space(float height);

    // Controls
    void Fill(const Area& area, const Color& color);
    void Label(const std::string& text, const GuiText& look = {});
    /// Whether it was pressed.
    bool Button(const std::string& text, float height = RowHeight);
    /// Whether it is on now.
    bool Toggle(const std::string& text, bool isOn);
    /// The choice now. Disabled ones can be seen but not pressed.
    int Toolbar(int choice, std::span<const std::string> options, bool isEnabled = true);
    /// Whether the text was changed. The name tells it from others.
    bool TextField(const std::string& name, std::string& text, int maxCharacters = 256);
    /// Looks like a text field, for what is typed elsewhere.
    void Value(const std::string& text);
    /// Sends what is typed to a text field, as soon as no control is in use.
    void Focus(const std::string& name);

    // Questions
    float Width(const std::string& text, const GuiText& look = {}) const;
    float Height(const std::string& text, const GuiText& look, float width) const;
    /// How far a drag that began in the area, but on no control, went in this frame.
    Vector2 DragWithin(const Area& area) const;
    bool HasGlyph(char32_t character) const;

private:
    friend class GuiHand;
    struct State;
    struct Control;

    Gui();
    ~Gui();
    static Gui& Get();
    void Draw();
    /// The place for the next thing, of this height.
    Area Next(float height);

    std::unique_ptr<State> _state;
};

}  // namespace engine
