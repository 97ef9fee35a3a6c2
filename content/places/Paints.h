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
    Material backdrop;       ///< for meshes far away, in colours of their own
};

const Paints& Colors();

// For what only one place has. Colours are 0xRRGGBB.
engine::MaterialRef Paint(const char* name, uint32_t color, float alpha = 1);
engine::MaterialRef Glowing(const char* name, uint32_t color, uint32_t glow);
/// Tiling is in tiles per metre.
engine::MaterialRef Tiled(const char* name, uint32_t color, float perMetre);
/// Bricks, slabs or boards of that length and height, in metres.
engine::MaterialRef Laid(const char* name, uint32_t color, const engine::Vector2& piece);

}  // namespace Content
