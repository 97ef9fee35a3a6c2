#include "engine/render/gl/ShadowMap.h"

#include <epoxy/gl.h>

namespace engine::gl {

namespace {

const std::string shadowVertexSource = std::string(Solids::VertexSource) + R"(
uniform mat4 worldToClip;
void main() { gl_Position = worldToClip * vec4(ToWorld(position), 1.0); })";

}  // namespace

ShadowMap::ShadowMap() : _program(shadowVertexSource, "void main() {}") {
    glGenFramebuffers(1, &_framebuffer);
    glGenRenderbuffers(1, &_depth);
    glGenTextures(1, &_texture);
}

void ShadowMap::Resize(int pixels) {
    if (_pixels == pixels) return;
    _pixels = pixels;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, pixels, pixels, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindRenderbuffer(GL_RENDERBUFFER, _depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, pixels, pixels);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
}

void ShadowMap::Draw(Solids& solids, const std::vector<SolidBatch>& batches, const Viewpoint& sunView, int pixels) {
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, _texture);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    Resize(pixels);
    glViewport(0, 0, pixels, pixels);
    glDepthRange(0, 1);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    // Bias away from the sun to avoid shadow acne.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    _program.Use();
    _program.Set("worldToClip", sunView.worldToClip);
    for (const SolidBatch& batch : batches) solids.Draw(batch, true);
    glDisable(GL_POLYGON_OFFSET_FILL);
    // While a texture that was drawn into is bound, the software driver can fall into waiting for all its cores at each
    // change of texture, which halves the frame rate for minutes. With a copy it waits once, here.
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, pixels, pixels);
}

}  // namespace engine::gl
