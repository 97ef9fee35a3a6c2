// What can be read on the screen.
#pragma once

#include "engine/Engine.h"

class BridgeTexts {
public:
    struct Text {
        engine::Vector2 center{0};  ///< in pixels
        std::string path;
        std::string text;
        std::string behind;  ///< the window that covers it
    };

    /// Those that contain `grep`, on objects whose paths contain `under`, in reading order.
    static std::vector<Text> Visible(std::string_view under, std::string_view grep);

    /// Without tags and line breaks, and not too long.
    static std::string Clean(std::string_view text, size_t maxLength);
};
