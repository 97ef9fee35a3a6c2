// The 32 layers that scene objects stand on: their names, the sets of them that queries take, and which of them
// collide. A program names them before it loads its first scene.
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
    /// What a query looks at unless it is told otherwise.
    static constexpr LayerMask Standard = All & ~(LayerMask{1} << IgnoreRaycast);

    /// Layer 0 is "Default" and layer 2 "Ignore Raycast" from the start.
    static void SetName(int layer, std::string name);
    static const std::string& Name(int layer);
    /// -1 when no layer has this name.
    static int Named(std::string_view name);
    /// A name that no layer has adds nothing.
    static LayerMask Mask(std::initializer_list<std::string_view> names);

    /// All layers collide with each other until they are told not to.
    static void SetCollide(int a, int b, bool collide);
    static bool Collide(int a, int b);
    static LayerMask CollidingWith(int layer);
};

}  // namespace engine
