// GPU textures for images, created on first draw and updated when the pixels change.
#pragma once

#include "engine/draw/Image.h"

#include <memory>
#include <unordered_map>

namespace engine::gl {

class Pictures {
public:
    Pictures();

    /// Flat textures are shown as they are; on meshes they repeat and are mipmapped.
    enum class Use { Flat, OnSolids };
    /// Binds to the first texture unit; white when there is no image.
    void Bind(const std::shared_ptr<const Image>& image, Use use);

    /// Whether meshes blend between mipmaps, or take the nearest.
    void SetTrilinear(bool isTrilinear);

    /// Frees the textures of destroyed images.
    void Tidy();

private:
    struct Copy {
        std::weak_ptr<const Image> image;
        unsigned texture = 0;
        uint32_t revision = 0;
        bool hasSmallerCopies = false;
    };

    std::unordered_map<const Image*, Copy> _copies;
    unsigned _white = 0;
    unsigned _samplers[2] = {};
};

}  // namespace engine::gl
