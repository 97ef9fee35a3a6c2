// Immediate-mode debug windows for testers: no objects, no scene. Positions and sizes are in units, with the origin at
// the screen's top left corner; SetScale sets the pixels per unit. Tests read and press the controls with GuiHand.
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

    /// Raised every frame; subscribe to draw.
    static Event<Gui&>& Drawing();

    void SetScale(float pixels);

    // Layout: top to bottom, each item as wide as its container.
    using Content = std::function<void()>;
    void Panel(const Area& area, const Content& content);
    /// Fills the rest of its panel. `position` is the scroll offset.
    void Scroll(float& position, const Content& content);
    /// Lays out the next items side by side. Those of width 0 share the remaining width.
    void Row(std::vector<float> widths);
    /// Stacks several items in one cell.
    void Column(const Content& content);
    void Space(float height);

    // Controls
    void Fill(const Area& area, const Color& color);
    void Label(const std::string& text, const GuiText& look = {});
    /// Whether it was pressed.
    bool Button(const std::string& text, float height = RowHeight);
    /// Returns the new state.
    bool Toggle(const std::string& text, bool isOn);
    /// Returns the current choice. A disabled toolbar is visible but can't be pressed.
    int Toolbar(int choice, std::span<const std::string> options, bool isEnabled = true);
    /// Returns whether the text changed. The name is the field's id.
    bool TextField(const std::string& name, std::string& text, int maxCharacters = 256);
    /// A text field that shows asterisks and does not allow copying.
    bool PasswordField(const std::string& name, std::string& text);
    /// Looks like a text field, for what is typed elsewhere.
    void Value(const std::string& text);
    /// Gives a text field the keyboard focus as soon as no control is active.
    void Focus(const std::string& name);

    // Queries
    float Width(const std::string& text, const GuiText& look = {}) const;
    float Height(const std::string& text, const GuiText& look, float width) const;
    /// This frame's delta of a drag that began in the area but not on a control.
    Vector2 DragWithin(const Area& area) const;

private:
    friend class GuiHand;
    struct State;
    struct Control;

    Gui();
    ~Gui();
    static Gui& Get();
    void Draw();
    /// Reserves an area of this height for the next item.
    Area Next(float height);
    bool Field(const std::string& name, std::string& text, int maxCharacters, bool isPassword);

    std::unique_ptr<State> _state;
};

}  // namespace engine
