// Primitive meshes: unit-sized, centred on the origin, created once and shared.
#pragma once

#include "engine/render/meshes/Mesh.h"

namespace engine {

class Shapes {
public:
    static MeshRef Box();
    static MeshRef Sphere();
    /// A copy of its own, to be reshaped, with this many segments around.
    static Mesh Sphere(int sides);
    /// Upright, with the radius and whole height given in metres.
    static MeshRef Capsule(float radius = 0.5f, float height = 2);
    static MeshRef Cylinder();
    static MeshRef Cone();
    /// A ramp that rises towards z.
    static MeshRef Wedge();
    /// Flat on the ground, facing up.
    static MeshRef Plane();
    /// Upright, facing a viewer who looks along z.
    static MeshRef Quad();

    /// How far a box's edges are rounded, in metres.
    static constexpr float EdgeWidth = 0.025f;
};

}  // namespace engine
