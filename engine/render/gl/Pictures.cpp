/*
 * Keeps one GPU texture per image and binds it for drawing. Bind creates the texture on the first
 * draw, uploads again when the image's revision differs from the stored one, and builds mipmaps
 * only once the image is used on a mesh. Filtering and wrapping sit in sampler objects, so one
 * texture serves both uses. Tidy drops the entries whose image is gone.
 */
#include "engine/render/gl/Pictures.h"

#include <epoxy/gl.h>

namespace engine::gl {

namespace {

void Upload(const uint32_t* pixels, int width, int height) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

}  // namespace

Pictures::Pictures() {
    glGenTextures(1, &_white);
    glBindTexture(GL_TEXTURE_2D, _white);
    const uint32_t white = 0xFFFFFFFF;
    Upload(&white, 1, 1);

    glGenSamplers(2, _samplers);
    unsigned flat = _samplers[int(Use::Flat)];
    glSamplerParameteri(flat, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glSamplerParameteri(flat, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(flat, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Pictures::SetTrilinear(bool isTrilinear) {
    glSamplerParameteri(_samplers[int(Use::OnSolids)], GL_TEXTURE_MIN_FILTER,
                        isTrilinear ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
}

void Pictures::Bind(const std::shared_ptr<const Image>& image, Use use) {
    glActiveTexture(GL_TEXTURE0);
    glBindSampler(0, _samplers[int(use)]);
    if (!image || image->pixels.size() < size_t(image->width) * image->height || image->pixels.empty()) {
        // The white texture has a single level. A mipmapping filter would find it incomplete and
        // sample black, so the flat sampler replaces the one bound above.
        glBindSampler(0, _samplers[int(Use::Flat)]);
        glBindTexture(GL_TEXTURE_2D, _white);
        return;
    }

    Copy& copy = _copies[image.get()];
    bool isNew = copy.image.lock() != image;
    if (isNew) {
        // This image may have reused a destroyed one's address.
        if (!copy.texture) glGenTextures(1, &copy.texture);
        copy.image = image;
    }
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    if (isNew || copy.revision != image->revision) {
        Upload(image->pixels.data(), image->width, image->height);
        copy.revision = image->revision;
        // The upload replaces level 0 only, so the smaller levels still hold the old pixels.
        copy.hasSmallerCopies = false;
    }
    if (use == Use::OnSolids && !copy.hasSmallerCopies) {
        glGenerateMipmap(GL_TEXTURE_2D);
        copy.hasSmallerCopies = true;
    }
}

void Pictures::Tidy() {
    std::erase_if(_copies, [](auto& entry) {
        if (!entry.second.image.expired()) return false;
        glDeleteTextures(1, &entry.second.texture);
        return true;
    });
}

}  // namespace engine::gl
