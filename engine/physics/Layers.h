// The 32 layers of scene objects: their names, masks for queries, and the collision matrix. A program names them before
// it loads its first scene.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

/// Bit n stands for layer n.
using LayerMask = uint32_t;

class Layers {
public:
    static constexpr int Count = 32;
    static constexpr int IgnoreRaycast = 2;
    static constexpr LayerMask All = ~LayerMask{0};
    /// The default mask of queries.
    static constexpr LayerMask Standard = All & ~(LayerMask{1} << IgnoreRaycast);

    /// Layer 0 is "Default" and layer 2 "Ignore Raycast" by default.
    static void SetName(int layer, std::string name);
    static const std::string& Name(int layer);
    /// -1 when no layer has this name.
    static int Named(std::string_view name);
    /// Unknown names are ignored.
    static LayerMask Mask(std::initializer_list<std::string_view> names);

    /// All layers collide with each other by default.
    static void SetCollide(int a, int b, bool collide);
    static bool Collide(int a, int b);
    static LayerMask CollidingWith(int layer);
};

}  // namespace engine
