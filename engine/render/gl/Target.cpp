/*
 * Owns an offscreen framebuffer with colour and depth, and copies colours between framebuffers.
 * Resize rebuilds everything when the size or sample count changes. Multisampled colour lives in a
 * renderbuffer, which shaders can't read, so it must go through CopyColors into a single-sampled
 * target first.
 */
#include "engine/render/gl/Target.h"

#include <epoxy/gl.h>

namespace engine::gl {

void Framebuffer::Bind() const {
    // The viewport isn't part of a framebuffer's state, so it has to follow each change of target.
    glBindFramebuffer(GL_FRAMEBUFFER, id);
    glViewport(0, 0, width, height);
}

Target::~Target() { Free(); }

void Target::Free() {
    if (!_framebuffer.id) return;
    glDeleteFramebuffers(1, &_framebuffer.id);
    // GL ignores the name 0, so the colour buffer that wasn't made needs no check.
    glDeleteTextures(1, &_texture);
    glDeleteRenderbuffers(1, &_color);
    glDeleteRenderbuffers(1, &_depth);
    _texture = _color = _depth = 0;
}

const Framebuffer& Target::Resize(int width, int height, int samples) {
    // The framebuffer is bound only when rebuilt, so callers can't rely on this call to bind it.
    if (_framebuffer.width == width && _framebuffer.height == height && _samples == samples) return _framebuffer;
    Free();
    _framebuffer = {0, width, height};
    _samples = samples;
    glGenFramebuffers(1, &_framebuffer.id);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.id);

    if (samples > 1) {
        glGenRenderbuffers(1, &_color);
        glBindRenderbuffer(GL_RENDERBUFFER, _color);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _color);
    } else {
        glGenTextures(1, &_texture);
        glBindTexture(GL_TEXTURE_2D, _texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The default filter expects mipmaps; without them the texture would be incomplete.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
    }
    glGenRenderbuffers(1, &_depth);
    glBindRenderbuffer(GL_RENDERBUFFER, _depth);
    // Colour and depth must have equal sample counts, or the framebuffer is incomplete.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
    return _framebuffer;
}

void CopyColors(const Framebuffer& from, const Framebuffer& to) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.id);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.id);
    bool isSameSize = from.width == to.width && from.height == to.height;
    glBlitFramebuffer(0, 0, from.width, from.height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT,
                      isSameSize ? GL_NEAREST : GL_LINEAR);
}

}  // namespace engine::gl
