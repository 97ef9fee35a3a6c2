// The device's copies of pictures, made when one is first drawn and renewed when its pixels have changed.
#pragma once

#include "engine/draw/Image.h"

#include <memory>
#include <unordered_map>

namespace engine::gl {

class Pictures {
public:
    Pictures();

    /// Flat ones are shown as they are; on solids they repeat and grow smooth with the distance.
    enum class Use { Flat, OnSolids };
    /// Binds to the first texture unit; white when there is no picture.
    void Bind(const std::shared_ptr<const Image>& image, Use use);

    /// Drops what nobody holds any more.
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
