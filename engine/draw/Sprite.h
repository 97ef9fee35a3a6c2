// An image, or a part of one, as widgets and sprite renderers show it. They keep the sprite alive.
#pragma once

#include "engine/draw/Image.h"
#include "engine/math/Area.h"

#include <memory>
#include <string>

namespace engine {

struct Sprite {
    std::string name;
    std::shared_ptr<const Image> image;
    Area part;       ///< in pixels from the lower left corner; empty means the whole image
    Vector4 border;  ///< left, bottom, right, top: the nine-slice border, which is not stretched

    Vector2 Size() const {
        if (part.Width() > 0) return part.Size();
        return image ? Vector2(image->width, image->height) : Vector2(0);
    }
};

using SpriteRef = std::shared_ptr<const Sprite>;

}  // namespace engine
