// What the system gives for drawing: the window's OpenGL context or, without a window, that of a hidden one.
#pragma once

namespace engine {

class GraphicsContext {
public:
    /// Makes sure that one is current; false, with an error in the log, when the system has none to give.
    static bool Open();
    /// Says what the next window must support.
    static void Describe();
};

}  // namespace engine
