// Test driver for debug windows: reads the controls as last drawn, and presses them by their text. Works without a
// display.
#pragma once

#include "engine/math/Area.h"

#include <span>
#include <string>
#include <string_view>

namespace engine {

struct GuiControl {
    std::string kind;   ///< "Label", "Button", "Toggle", "Option" of a toolbar, "TextField"
    std::string text;   ///< its caption; for a text field, its name
    std::string value;  ///< of a text field
    bool isOn = false;
    bool isEnabled = true;
    Area area;  ///< in units from the top left corner
};

class GuiHand {
public:
    static std::span<const GuiControl> Controls();
    /// The first control with exactly this text; null when there is none.
    static const GuiControl* Find(std::string_view text);

    /// Take effect when the control is drawn next; lost when it is not, or is disabled.
    static void Press(std::string text);
    static void Type(std::string fieldName, std::string text);
};

}  // namespace engine
