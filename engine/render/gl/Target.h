// Something to draw into: a window's surface, or a picture in the device's memory.
#pragma once

namespace engine::gl {

/// What drawing writes to, with its size in pixels.
struct Framebuffer {
    unsigned id = 0;
    int width = 0;
    int height = 0;

    void Bind() const;
};

class Target {
public:
    Target() = default;
    ~Target();
    Target(const Target&) = delete;

    /// Keeps what is there when it fits. More than one sample for each pixel smooths edges.
    const Framebuffer& Resize(int width, int height, int samples = 1);
    const Framebuffer& GetFramebuffer() const { return _framebuffer; }
    /// Colour only, as a picture for shaders; 0 with several samples.
    unsigned Texture() const { return _texture; }

private:
    void Free();

    Framebuffer _framebuffer;
    int _samples = 0;
    unsigned _texture = 0;
    unsigned _color = 0;
    unsigned _depth = 0;
};

/// Copies colours from one surface to another, stretched when the sizes differ.
void CopyColors(const Framebuffer& from, const Framebuffer& to);

}  // namespace engine::gl
