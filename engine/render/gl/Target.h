// A render target: a window's surface, or an offscreen buffer.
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

    /// Keeps the buffers if they already match. More than one sample enables MSAA.
    const Framebuffer& Resize(int width, int height, int samples = 1);
    /// The colour texture, for shaders; 0 when multisampled.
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
