// What weapons are modelled from: outlines drawn from the side, and profiles turned on a lathe. Lengths are in
// centimetres; z points to the muzzle and y up.
#pragma once

#include "engine/render/meshes/Mesh.h"

#include <span>

namespace Modelling {

struct Paint {
    enum Slot {
        Body,    ///< takes the skin's first colour
        Detail,  ///< takes its second
        Plain,   ///< the same in every skin
        Glow,    ///< the same, and unlit
    };
    Slot slot;
    uint32_t rgb = 0xFFFFFF;  ///< multiplied with the skin's colour
};

inline constexpr Paint body{Paint::Body}, shaded{Paint::Body, 0xB4B4B4};
inline constexpr Paint accent{Paint::Detail}, dark{Paint::Detail, 0xA8A8A8};
inline constexpr Paint steel{Paint::Plain, 0x9AA2AD}, iron{Paint::Plain, 0x555B65}, black{Paint::Plain, 0x24262B};
inline constexpr Paint brass{Paint::Plain, 0xD9A441}, red{Paint::Plain, 0xC8382E};
constexpr Paint Plain(uint32_t rgb) { return {Paint::Plain, rgb}; }
constexpr Paint Glow(uint32_t rgb) { return {Paint::Glow, rgb}; }

struct Solid {
    Paint paint;
    std::vector<engine::MeshVertex> vertices = {};
    std::vector<uint32_t> indices = {};

    Solid Moved(const engine::Vector3& by) const;
    Solid Turned(const engine::Vector3& degrees, const engine::Vector3& about = engine::Zero) const;
    Solid Aside(float x) const { return Moved({x, 0, 0}); }
    /// What lay along z now stands along y.
    Solid Upright() const { return Turned({-90, 0, 0}); }

    /// One on each side.
    Solid Pair(float x) const { return Aside(-x).Row(2, {2 * x, 0, 0}); }
    Solid Row(int count, const engine::Vector3& step) const;
    /// Evenly around the axis along z at this height.
    Solid Around(int count, float y = 0) const;
};
using Solids = std::vector<Solid>;

/// The outline's corners are (z, y), and its edges get a small chamfer.
Solid Slab(Paint paint, float width, std::vector<engine::Vector2> outline);
/// A slab that is ground sharp over this distance from its edges.
Solid Blade(Paint paint, float width, float edge, std::vector<engine::Vector2> outline);
Solid Box(Paint paint, float width, float back, float front, float low, float high);

/// Around the axis along z at this height. The profile's points are (z, diameter), from the back to the front.
/// Six sides or fewer are flat facets.
Solid Lathe(Paint paint, float y, std::vector<engine::Vector2> profile, int sides = 12);
Solid Rod(Paint paint, float y, float back, float front, float diameter);
/// Can be looked through.
Solid Tube(Paint paint, float y, float back, float front, float diameter, float wall);
Solid Ball(Paint paint, float z, float y, float diameter);
/// A rod between any two points.
Solid Bar(Paint paint, const engine::Vector3& from, const engine::Vector3& to, float diameter);

inline Solids operator+(Solids some, const Solids& more) {
    some.insert(some.end(), more.begin(), more.end());
    return some;
}

constexpr engine::Vector3 Metres(const engine::Vector3& centimetres) { return centimetres * 0.01f; }

/// In metres from the origin, with a part for each list of slots. Null when no solid has any of them.
engine::MeshRef MakeMesh(const Solids& solids, const std::vector<std::vector<Paint::Slot>>& parts,
                         const engine::Vector3& origin = engine::Zero);

}  // namespace Modelling
