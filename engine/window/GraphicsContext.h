// The OpenGL context: the window's or, without a window, that of a hidden one.
#pragma once

namespace engine {

class GraphicsContext {
public:
    /// Makes sure that a context is current; logs an error and returns false if none is available.
    static bool Open();
    /// Sets the OpenGL attributes for the next window.
    static void Describe();
};

}  // namespace engine
