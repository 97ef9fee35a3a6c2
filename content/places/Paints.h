// The colours that places are painted in. Whoever builds a place takes them from here, so that all belong together.
#pragma once

#include "engine/render/Material.h"

namespace Content {

struct Paints {
    using Material = engine::MaterialRef;

    Material paving, path, sand, planks;          ///< to walk on
    Material grass, leaves, blossom, bark, wood;  ///< what grows, and what is made of it
    Material stone, wall, white, metal;
    Material navy, teal, orange, yellow, pink;
    Material lamp, crystal;  ///< these glow
    Material water, glass;   ///< one sees through them
};

const Paints& Colors();

}  // namespace Content
