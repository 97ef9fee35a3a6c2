/*
 * Generates the primitive meshes and keeps the shared ones until the program ends. Round shapes
 * are outlines that Turned revolves, and FinishRound builds them at both detail levels. Wedge,
 * plane and quad come from Mesh::AddFlat, while the box has its own builder because its bevel
 * needs extra triangles. Finish measures a mesh and makes it shared, so whatever else changes in
 * it, such as its rough version, has to be set before.
 */
#include "engine/render/meshes/Shapes.h"

#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>

#include <cmath>
#include <map>

namespace engine {

namespace {

/// Tessellation of round shapes: segments around, and per quarter arc.
struct Detail {
    int sides;
    int steps;
};
constexpr Detail fine{20, 5}, rough{8, 2};

MeshRef Finish(Mesh mesh) {
    mesh.MeasureSize();
    return std::make_shared<Mesh>(std::move(mesh));
}

// One ring of the outline. A radius of exactly 0 marks a pole, and the normal may have any length
// since Turned normalizes it.
struct RingPoint {
    float radius;
    float height;
    Vector2 normal;  ///< outwards and up
};

/// Revolves a profile, given bottom to top, about the y axis.
Mesh Turned(std::string name, const std::vector<RingPoint>& outline, int sides) {
    Mesh mesh;
    mesh.name = std::move(name);
    for (const RingPoint& point : outline) {
        // The last vertex repeats the first one's place with u at 1 instead of 0, so that the
        // texture doesn't run backwards across the seam.
        for (int side = 0; side <= sides; ++side) {
            float share = float(side) / float(sides);
            float angle = glm::two_pi<float>() * share;
            float x = std::sin(angle), z = std::cos(angle);
            mesh.vertices.push_back({{x * point.radius, point.height, z * point.radius},
                                     Normalized(Vector3(x * point.normal.x, point.normal.y, z * point.normal.x)),
                                     {share, 1 - (point.height + 0.5f)}});
        }
    }
    for (uint32_t ring = 0; ring + 1 < outline.size(); ++ring) {
        for (int side = 0; side < sides; ++side) {
            // Rings hold sides + 1 vertices each: with 20 sides, ring 1 and side 3 give low 24,
            // and high 45 just above it.
            uint32_t low = ring * (sides + 1) + side, high = low + sides + 1;
            // At a pole all vertices of the ring coincide, so one of the two triangles would have
            // no area and is left out.
            if (outline[ring].radius > 0) mesh.indices.insert(mesh.indices.end(), {low, low + 1, high});
            if (outline[ring + 1].radius > 0) mesh.indices.insert(mesh.indices.end(), {low + 1, high + 1, high});
        }
    }
    return mesh;
}

/// An arc of a sphere's profile, from one angle above the horizon to another.
void AddArc(std::vector<RingPoint>& outline, float radius, float height, float from, float to, int steps) {
    for (int i = 0; i <= steps; ++i) {
        float angle = glm::radians(from + (to - from) * float(i) / float(steps));
        // In floats the cosine of 90 degrees is tiny but not 0. Without the snap Turned wouldn't
        // recognize the pole.
        float out = std::abs(std::cos(angle)) < 1e-5f ? 0 : std::cos(angle);
        outline.push_back({out * radius, height + std::sin(angle) * radius, {out, std::sin(angle)}});
    }
}

/// With sharp edges only the first twelve triangles are left, those of the faces.
Mesh MakeBox(bool hasSoftEdges) {
    Mesh mesh;
    mesh.name = "Box";
    mesh.hasSoftEdges = hasSoftEdges;
    // Each face has its own vertices, all at the box's corners. The shader insets them by the edge width, and the
    // degenerate strips between the faces become the rounded edges.
    const Vector3 axes[] = {Right, Up, Forward};
    auto corner = [](int face, int x, int y, int z) {
        // The corner of this face's four that lies at these signs.
        int axis = face / 2;
        // Repeats the numbering of the vertex loop below: bit 0 is the sign along the next axis,
        // bit 1 along the one after. On face 3, which is +y, the corner x 1, z 0 is vertex 12 + 0
        // + 2 = 14.
        int bits[] = {x, y, z};
        return static_cast<uint32_t>(face * 4 + bits[(axis + 1) % 3] + bits[(axis + 2) % 3] * 2);
    };
    for (int face = 0; face < 6; ++face) {
        int axis = face / 2;
        // Even faces lie on the negative side of their axis and odd ones on the positive. The edge
        // and corner loops count on this when they compute face numbers.
        float side = face % 2 ? 1.f : -1.f;
        for (int i = 0; i < 4; ++i) {
            Vector3 u = axes[(axis + 1) % 3] * (i & 1 ? 0.5f : -0.5f);
            Vector3 v = axes[(axis + 2) % 3] * (i & 2 ? 0.5f : -0.5f);
            mesh.vertices.push_back({axes[axis] * side * 0.5f + u + v, axes[axis] * side, {0, 0}});
        }
    }
    for (MeshVertex& v : mesh.vertices) {
        Vector3 p = v.position, n = v.normal;
        v.uv = n.x != 0 ? Vector2(p.z * -n.x, -p.y) : n.y != 0 ? Vector2(p.x, -p.z * n.y) : Vector2(p.x * n.z, -p.y);
        // Moves the range from -0.5 to 0.5 up to 0 to 1. On the upright faces v is 0 at the top.
        v.uv += 0.5f;
    }
    // The winding is chosen from the outward direction.
    auto triangle = [&](uint32_t a, uint32_t b, uint32_t c, const Vector3& outwards) {
        // Edge and corner triangles have no area yet, so their winding is tested on a trial inset.
        // The corner (0.5, 0.5, 0.5) of the +y face goes to (0.4, 0.5, 0.4): inwards within its
        // face, but not off it. The stored vertices stay as they are.
        Vector3 inset[3];
        uint32_t corners[] = {a, b, c};
        for (int i = 0; i < 3; ++i) {
            const MeshVertex& v = mesh.vertices[corners[i]];
            inset[i] = v.position * 0.8f + v.normal * 0.1f;
        }
        bool clockwise = glm::dot(glm::cross(inset[1] - inset[0], inset[2] - inset[0]), outwards) > 0;
        mesh.indices.insert(mesh.indices.end(), {a, clockwise ? b : c, clockwise ? c : b});
    };
    for (uint32_t face = 0; face < 6; ++face) {
        Vector3 outwards = mesh.vertices[face * 4].normal;
        triangle(face * 4, face * 4 + 1, face * 4 + 2, outwards);
        triangle(face * 4 + 1, face * 4 + 3, face * 4 + 2, outwards);
    }
    if (!hasSoftEdges) return mesh;
    // Twelve edges: four run along each axis, and the bits of i pick the sides on the other two.
    // Axis 1 with i = 1 is the upright edge between +z and -x, faces 5 and 0. Each gets two
    // triangles that join the vertices of both faces.
    for (int axis = 0; axis < 3; ++axis) {
        for (int i = 0; i < 4; ++i) {
            int one = (axis + 1) % 3, two = (axis + 2) % 3;
            int signs[3] = {0, 0, 0};
            signs[one] = i & 1;
            signs[two] = i >> 1;
            Vector3 outwards = axes[one] * (signs[one] ? 1.f : -1.f) + axes[two] * (signs[two] ? 1.f : -1.f);
            int faceOne = one * 2 + signs[one], faceTwo = two * 2 + signs[two];
            int low[3] = {signs[0], signs[1], signs[2]}, high[3] = {signs[0], signs[1], signs[2]};
            low[axis] = 0;
            high[axis] = 1;
            uint32_t a = corner(faceOne, low[0], low[1], low[2]), b = corner(faceOne, high[0], high[1], high[2]);
            uint32_t c = corner(faceTwo, low[0], low[1], low[2]), d = corner(faceTwo, high[0], high[1], high[2]);
            triangle(a, b, c, outwards);
            triangle(b, d, c, outwards);
        }
    }
    // Each corner joins its three faces' vertices with one triangle. For i = 5 the signs are x 1,
    // y 0, z 1, so the faces are 1, 2 and 5.
    for (int i = 0; i < 8; ++i) {
        int x = i & 1, y = i >> 1 & 1, z = i >> 2;
        triangle(corner(x, x, y, z), corner(2 + y, x, y, z), corner(4 + z, x, y, z),
                 Vector3(x * 2 - 1, y * 2 - 1, z * 2 - 1));
    }
    return mesh;
}

Mesh MakeSphere(Detail detail) {
    std::vector<RingPoint> outline;
    // The steps cover half a circle: 12 of 15 degrees in fine detail, 6 of 30 in rough.
    AddArc(outline, 0.5f, 0, -90, 90, detail.steps * 2 + 2);
    return Turned("Sphere", outline, detail.sides);
}

Mesh MakeCapsule(float radius, float height, Detail detail) {
    // Half the length of the straight wall: 0.5 for radius 0.5 and height 2. The wall itself is
    // the strip that Turned puts between the two arcs. A height below the diameter gives a sphere
    // of the full radius, taller than asked for.
    float straight = std::max(height / 2 - radius, 0.f);
    std::vector<RingPoint> outline;
    AddArc(outline, radius, -straight, -90, 0, detail.steps);
    AddArc(outline, radius, straight, 0, 90, detail.steps);
    return Turned("Capsule", outline, detail.sides);
}

/// The rims are rounded a little, so that light catches them.
Mesh MakeCylinder(Detail detail) {
    constexpr float rim = 0.03f;
    // Normals turn from down to outwards between radius 0.47 and 0.5, and shading blends them
    // across that strip.
    std::vector<RingPoint> outline = {{0, -0.5f, {0, -1}},         {0.5f - rim, -0.5f, {0, -1}},
                                      {0.5f, -0.5f + rim, {1, 0}}, {0.5f, 0.5f - rim, {1, 0}},
                                      {0.5f - rim, 0.5f, {0, 1}},  {0, 0.5f, {0, 1}}};
    return Turned("Cylinder", outline, detail.sides);
}

Mesh MakeCone(Detail detail) {
    // The side falls by 1 over a radius of 0.5, which makes (2, 1) its normal. The tip has a
    // vertex for each side, so it keeps the normals of the slope around it.
    std::vector<RingPoint> outline = {
        {0, -0.5f, {0, -1}}, {0.48f, -0.5f, {0, -1}}, {0.5f, -0.48f, {2, 1}}, {0, 0.5f, {2, 1}}};
    return Turned("Cone", outline, detail.sides);
}

/// Both detail levels of a round shape.
template <class Make>
MeshRef FinishRound(Make make) {
    Mesh mesh = make(fine);
    mesh.rough = Finish(make(rough));
    return Finish(std::move(mesh));
}

Mesh MakeWedge() {
    Mesh mesh;
    mesh.name = "Wedge";
    constexpr float h = 0.5f;
    // Corners are clockwise from the lower left of each face as seen from outside, as AddFlat
    // expects. The first face is the slope, from the low edge at -z to the high one at +z.
    Vector3 frontLeft{-h, -h, -h}, frontRight{h, -h, -h}, backLeft{-h, -h, h}, backRight{h, -h, h};
    Vector3 topLeft{-h, h, h}, topRight{h, h, h};
    mesh.AddFlat({frontLeft, topLeft, topRight, frontRight});
    mesh.AddFlat({backRight, topRight, topLeft, backLeft});
    mesh.AddFlat({backLeft, frontLeft, frontRight, backRight});
    mesh.AddFlat({backLeft, topLeft, frontLeft});
    mesh.AddFlat({frontRight, topRight, backRight});
    return mesh;
}

Mesh MakeFlat(std::string name, const Vector3& right, const Vector3& up) {
    Mesh mesh;
    mesh.name = std::move(name);
    Vector3 u = right * 0.5f, v = up * 0.5f;
    // Only one side is visible, the one that cross(up, right) points to: up for the plane, towards
    // -z for the quad.
    mesh.AddFlat({-u - v, -u + v, u + v, u - v});
    return mesh;
}

}  // namespace

MeshRef Shapes::Box() {
    // The pointer is allocated and never freed, so the mesh can still be used while other statics
    // are destroyed at exit.
    static const MeshRef& mesh = *new MeshRef([] {
        Mesh box = MakeBox(true);
        // The rough box isn't marked as soft, so MeshBuilder leaves its corners in place instead
        // of insetting them.
        box.rough = Finish(MakeBox(false));
        return Finish(std::move(box));
    }());
    return mesh;
}
MeshRef Shapes::Sphere() {
    static const MeshRef& mesh = *new MeshRef(FinishRound(MakeSphere));
    return mesh;
}
// Comes without a rough version, and with center and halfSize still zero: after reshaping, the
// caller has to call MeasureSize.
Mesh Shapes::Sphere(int sides) { return MakeSphere({sides, sides / 4}); }
MeshRef Shapes::Cylinder() {
    static const MeshRef& mesh = *new MeshRef(FinishRound(MakeCylinder));
    return mesh;
}
MeshRef Shapes::Cone() {
    static const MeshRef& mesh = *new MeshRef(FinishRound(MakeCone));
    return mesh;
}
MeshRef Shapes::Wedge() {
    static const MeshRef& mesh = *new MeshRef(Finish(MakeWedge()));
    return mesh;
}
MeshRef Shapes::Plane() {
    static const MeshRef& mesh = *new MeshRef(Finish(MakeFlat("Plane", Right, Forward)));
    return mesh;
}
MeshRef Shapes::Quad() {
    static const MeshRef& mesh = *new MeshRef(Finish(MakeFlat("Quad", Right, Up)));
    return mesh;
}

MeshRef Shapes::Capsule(float radius, float height) {
    static auto& made = *new std::map<std::pair<float, float>, MeshRef>;
    // A new size inserts a null entry, which is then filled. Each distinct pair of radius and
    // height keeps its mesh until exit.
    MeshRef& mesh = made[{radius, height}];
    if (!mesh) mesh = FinishRound([&](Detail detail) { return MakeCapsule(radius, height, detail); });
    return mesh;
}

}  // namespace engine
