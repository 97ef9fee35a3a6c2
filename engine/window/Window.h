// The game window: forwards device events to Input and presents each frame.
#pragma once

#include <string>

namespace engine {

struct WindowOptions {
    std::string title;
    int width = 1280;
    int height = 720;
    int shift = 0;  ///< in pixels, right and down from the middle of the display
};

class Window {
public:
    /// False when there is no display to open it on. The frame loop is the same without.
    static bool Open(const WindowOptions& options);
    static bool IsOpen();

    /// Display refreshes that each frame waits for: 0 or 1.
    static int VSyncCount();
    static void SetVSyncCount(int count);
    /// In hertz; 60 without a window.
    static double RefreshRate();

    /// While it takes no text, an input method leaves all keys to the game.
    static void TakeText(bool takesText);
};

class Clipboard {
public:
    /// Shared with other programs while there is a window.
    static std::string Text();
    static void SetText(const std::string& text);
};

}  // namespace engine
