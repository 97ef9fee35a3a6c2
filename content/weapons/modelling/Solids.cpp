/*
 * Builds the solids that weapons are assembled from, and joins them into one mesh. Outlines drawn
 * from the side go through Extrude, which makes flat sides, a rim and bevels; profiles go through
 * Revolve, which sets rings of vertices around an axis along z. The Solid methods return changed
 * copies, so that calls can be chained. Lengths stay in centimetres until MakeMesh picks the
 * solids by paint slot and converts them to metres.
 */
#include "content/weapons/modelling/Solids.h"

#include "engine/render/meshes/Simplified.h"

#include <numbers>

using namespace engine;

namespace Modelling {

namespace {

using Outline = std::vector<Vector2>;

constexpr float chamfer = 0.3f;
constexpr float textureSize = 40;  ///< of a skin's pattern

// Indices count from the start of their own solid, so they are shifted by the number of vertices
// already there, which is read before the insertion. The result keeps the first solid's paint.
void Append(Solid& solid, const Solid& other) {
    const auto first = uint32_t(solid.vertices.size());
    solid.vertices.insert(solid.vertices.end(), other.vertices.begin(), other.vertices.end());
    for (uint32_t index : other.indices) solid.indices.push_back(first + index);
}

/// Texture coordinates on a flat face, in centimetres: unfolded over the upper edges, and nowhere stretched.
Vector2 Unfolded(const Vector3& at, const Vector3& normal) {
    // On a top face at y = 2, the edge at x = 1 gets v = 2 + 1 = 3, just as the upper edge of the
    // side face at x = 1 does, so the pattern runs on across it.
    return Vector2(at.z, at.y) + at.x * Vector2(normal.z, std::min(normal.y + std::abs(normal.x), 1.f));
}

/// Flat, with its corners clockwise as seen from outside.
void AddFace(Solid& solid, std::initializer_list<Vector3> corners) {
    // The triangles fan out from the first corner, so the face must be convex. Vertices are not
    // shared between faces, which keeps the edges hard.
    const Vector3* c = corners.begin();
    const Vector3 normal = Normalized(glm::cross(c[1] - c[0], c[2] - c[0]));
    const auto first = uint32_t(solid.vertices.size());
    for (const Vector3& corner : corners) solid.vertices.push_back({corner, normal, Unfolded(corner, normal)});
    for (uint32_t i = 2; i < corners.size(); ++i) {
        solid.indices.insert(solid.indices.end(), {first, first + i - 1, first + i});
    }
}

/// Positive if the path a, b, c turns left.
float Turn(const Vector2& a, const Vector2& b, const Vector2& c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// The signed triangles add up to twice the area, even for concave outlines, and a negative sum
// means clockwise. With that direction Inset would move the corners outwards and the bands would
// face inwards.
Outline Counterclockwise(Outline outline) {
    float area = 0;
    for (size_t i = 2; i < outline.size(); ++i) area += Turn(outline[0], outline[i - 1], outline[i]);
    if (area < 0) std::ranges::reverse(outline);
    return outline;
}

// Moves each corner so that both its edges shift inwards by the same distance. At a right angle,
// in (1, 0) and out (0, 1) give the mitre (1, 1), and the corner moves by (-by, by). The limit of
// 0.1 keeps the mitre finite where the outline nearly turns back.
Outline Inset(const Outline& outline, float by) {
    Outline inner;
    for (size_t i = 0, count = outline.size(); i < count; ++i) {
        const Vector2 in = Normalized(outline[i] - outline[(i + count - 1) % count]);
        const Vector2 out = Normalized(outline[(i + 1) % count] - outline[i]);
        const Vector2 mitre = (in + out) / std::max(1 + glm::dot(in, out), 0.1f);
        inner.push_back(outline[i] + Vector2(-mitre.y, mitre.x) * by);
    }
    return inner;
}

/// Both flat sides, by ear clipping.
void AddSides(Solid& solid, Outline outline, float x) {
    // A tip is cut off unless it turns right or a corner lies inside its triangle. `misses` counts
    // failures in a row, so the loop ends after a full round without a cut instead of running
    // forever.
    for (size_t i = 0, misses = 0; outline.size() >= 3 && misses < outline.size(); ++i) {
        const size_t count = outline.size(), tip = (i + 1) % count;
        const Vector2 a = outline[i % count], b = outline[tip], c = outline[(i + 2) % count];
        const auto isInside = [&](auto& p) { return Turn(a, b, p) > 0 && Turn(b, c, p) > 0 && Turn(c, a, p) > 0; };
        if (Turn(a, b, c) < 0 || std::ranges::any_of(outline, isInside)) {
            ++misses;
            continue;
        }
        AddFace(solid, {{-x, a.y, a.x}, {-x, b.y, b.x}, {-x, c.y, c.x}});
        AddFace(solid, {{x, c.y, c.x}, {x, b.y, b.x}, {x, a.y, a.x}});
        outline.erase(outline.begin() + tip);
        misses = 0;
    }
}

/// The faces between two outlines, from left to right.
void AddBand(Solid& solid, const Outline& left, float leftX, const Outline& right, float rightX) {
    // Corners are paired by index, so both outlines need the same number of them in the same
    // order.
    for (size_t i = 0; i < left.size(); ++i) {
        const size_t next = (i + 1) % left.size();
        AddFace(solid, {{leftX, left[i].y, left[i].x},
                        {rightX, right[i].y, right[i].x},
                        {rightX, right[next].y, right[next].x},
                        {leftX, left[next].y, left[next].x}});
    }
}

// The flat sides lie at `half` and the full outline at `rimHalf`, with bevels between them. When
// `rimHalf` is 0 there is no rim, and the two bevels meet in a sharp edge.
Solid Extrude(Paint paint, const Outline& outline, float half, float rimHalf, float inset) {
    Solid solid{paint};
    const Outline inner = inset > 0 ? Inset(outline, inset) : outline;
    AddSides(solid, inner, half);
    if (rimHalf > 0) AddBand(solid, outline, -rimHalf, outline, rimHalf);
    if (inset > 0) {
        AddBand(solid, inner, -half, outline, -rimHalf);
        AddBand(solid, outline, rimHalf, inner, half);
    }
    return solid;
}

/// Smooth around the axis, and along it where the profile bends little.
Solid Revolve(Paint paint, float y, const Outline& profile, int sides) {
    Outline normals;  // along z, and outwards
    for (size_t i = 1; i < profile.size(); ++i) {
        const Vector2 way = profile[i] - profile[i - 1];
        // The profile holds diameters, hence the half. Its direction decides which way a face
        // looks: a step forwards gives (0, 1), outwards, and a step backwards (0, -1), towards the
        // axis, as the bore of a Tube needs.
        normals.push_back(Normalized(Vector2(-way.y / 2, way.x)));
    }
    Solid solid{paint};
    for (size_t i = 0; i < normals.size(); ++i) {
        const auto first = uint32_t(solid.vertices.size());
        for (size_t end : {i, i + 1}) {
            // For i = 0 this wraps to a huge number, which the size check on the next line
            // rejects.
            const size_t neighbour = end == i ? i - 1 : i + 1;
            const bool isSmooth = neighbour < normals.size() && glm::dot(normals[i], normals[neighbour]) > 0.8f;
            const Vector2 normal = isSmooth ? Normalized(normals[i] + normals[neighbour]) : normals[i];
            const float radius = profile[end].y / 2, pi = std::numbers::pi_v<float>;
            for (int side = 0; side < sides; ++side) {
                const float angle = 2 * pi * float(side) / float(sides);
                const float right = std::sin(angle), up = std::cos(angle);
                const Vector3 place{right * radius, y + up * radius, profile[end].x};
                // Caps are flat. The rest is unrolled from both sides, which mirror each other at the top and bottom.
                const float arc = radius * (pi / 2 - std::abs(std::remainder(angle, 2 * pi)));
                const Vector2 uv = std::abs(normals[i].x) > 0.8f ? Vector2(place) : Vector2(place.z, y + arc);
                solid.vertices.push_back({place, {right * normal.y, up * normal.y, normal.x}, uv});
            }
        }
        for (int side = 0; side < sides; ++side) {
            const uint32_t back = first + side, next = first + (side + 1) % sides;
            // A ring of diameter 0 is a single point, so the triangle with an edge on it would
            // have no area and is left out.
            if (profile[i].y > 0) solid.indices.insert(solid.indices.end(), {back, back + sides, next});
            if (profile[i + 1].y > 0) solid.indices.insert(solid.indices.end(), {next, back + sides, next + sides});
        }
    }
    return solid;
}

}  // namespace

Solid Solid::Moved(const Vector3& by) const {
    Solid moved = *this;
    for (MeshVertex& vertex : moved.vertices) vertex.position += by;
    return moved;
}

Solid Solid::Turned(const Vector3& degrees, const Vector3& about) const {
    const glm::mat3 rotation = glm::mat3_cast(Euler(degrees));
    Solid turned = *this;
    for (MeshVertex& vertex : turned.vertices) {
        vertex.position = about + rotation * (vertex.position - about);
        vertex.normal = rotation * vertex.normal;
    }
    return turned;
}

Solid Solid::Row(int count, const Vector3& step) const {
    Solid row = *this;
    for (int i = 1; i < count; ++i) Append(row, Moved(step * float(i)));
    return row;
}

Solid Solid::Around(int count, float y) const {
    Solid ring = *this;
    for (int i = 1; i < count; ++i) Append(ring, Turned({0, 0, 360 * float(i) / float(count)}, {0, y, 0}));
    return ring;
}

Solid Slab(Paint paint, float width, Outline outline) {
    float cut = std::min(chamfer, width / 5);
    for (size_t i = 0; i < outline.size(); ++i) {
        cut = std::min(cut, Length(outline[i] - outline[(i + 1) % outline.size()]) / 4);
    }
    // One short edge drops the chamfer of the whole slab, and so does a small width: a width of 1
    // gives a cut of 0.2, under the limit of 0.21.
    if (cut < chamfer * 0.7f) cut = 0;  // too small to be seen
    return Extrude(paint, Counterclockwise(std::move(outline)), width / 2, width / 2 - cut, cut);
}

Solid Blade(Paint paint, float width, float edge, Outline outline) {
    return Extrude(paint, Counterclockwise(std::move(outline)), width / 2, 0, edge);
}

Solid Box(Paint paint, float width, float back, float front, float low, float high) {
    return Slab(paint, width, {{back, low}, {front, low}, {front, high}, {back, high}});
}

Solid Lathe(Paint paint, float y, Outline profile, int sides) {
    // An end that is not on the axis gets a point there at the same z, which closes it with a flat
    // cap.
    if (profile.front().y > 0) profile.insert(profile.begin(), {profile.front().x, 0});
    if (profile.back().y > 0) profile.push_back({profile.back().x, 0});
    const Solid smooth = Revolve(paint, y, profile, sides);
    if (sides > 6) return smooth;
    Solid cut{paint};
    const auto corner = [&](size_t i) { return smooth.vertices[smooth.indices[i]].position; };
    // Revolve shares smooth normals around the axis, so each triangle is built anew with a normal
    // of its own.
    for (size_t i = 0; i < smooth.indices.size(); i += 3) AddFace(cut, {corner(i), corner(i + 1), corner(i + 2)});
    return cut;
}

Solid Rod(Paint paint, float y, float back, float front, float diameter) {
    return Lathe(paint, y, {{back, diameter}, {front, diameter}}, diameter < 2.5f ? 8 : 12);
}

Solid Tube(Paint paint, float y, float back, float front, float diameter, float wall) {
    const float bore = diameter - 2 * wall;
    // The profile is a closed loop: out along the back, forwards, in along the front, and back
    // through the bore. The wall must be thinner than half the diameter for a bore to remain.
    return Revolve(paint, y, {{back, bore}, {back, diameter}, {front, diameter}, {front, bore}, {back, bore}}, 16);
}

Solid Ball(Paint paint, float z, float y, float diameter) {
    // With 6 steps the profile bends by 30 degrees at a time, within the limit of about 37 in
    // Revolve, and is shaded smoothly; with 3 it bends by 60 and keeps its creases.
    const int steps = diameter < 3 ? 3 : 6;
    Outline profile{{z - diameter / 2, 0}};
    for (int i = 1; i < steps; ++i) {
        const float angle = std::numbers::pi_v<float> * float(i) / float(steps);
        profile.push_back({z - std::cos(angle) * diameter / 2, std::sin(angle) * diameter});
    }
    profile.push_back({z + diameter / 2, 0});
    return Revolve(paint, y, profile, steps * 2);
}

Solid Bar(Paint paint, const Vector3& from, const Vector3& to, float diameter) {
    // The rod is turned about the origin, where it starts, and only then moved; the other way
    // round, the move would be turned too.
    return Rod(paint, 0, 0, Distance(from, to), diameter).Turned(EulerAngles(FromTo(Forward, to - from))).Moved(from);
}

MeshRef MakeMesh(const Solids& solids, const std::vector<std::vector<Paint::Slot>>& parts, const Vector3& origin) {
    auto mesh = std::make_shared<Mesh>();
    mesh->name = "Weapon";
    for (const auto& slots : parts) {
        // A part is marked by its first index alone. It is recorded even when no solid matches, so
        // that part numbers agree with the lists.
        mesh->parts.push_back(uint32_t(mesh->indices.size()));
        for (const Solid& solid : solids) {
            if (std::ranges::count(slots, solid.paint.slot) == 0) continue;
            const auto first = uint32_t(mesh->vertices.size());
            const uint32_t color = Color::Rgb(solid.paint.rgb).Packed();
            for (const MeshVertex& vertex : solid.vertices) {
                mesh->vertices.push_back(
                    {Metres(vertex.position - origin), vertex.normal, vertex.uv / textureSize, color});
            }
            for (uint32_t index : solid.indices) mesh->indices.push_back(first + index);
        }
    }
    if (mesh->indices.empty()) return nullptr;
    mesh->MeasureSize();
    mesh->rough = Simplified(*mesh);
    return mesh;
}

}  // namespace Modelling
