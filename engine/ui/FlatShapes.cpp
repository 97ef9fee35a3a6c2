/*
 * Builds the triangles of 2D shapes and appends them to a draw list. All vertices and indices of
 * new shapes go through a MeshWriter, which continues the last command or opens one, and settles
 * its index count when destroyed. Plates, frames and shadows are nested outlines of Rings, added
 * from the outside in; the change of opacity from one ring to the next makes the soft edges. A
 * sprite is up to nine quads, so that its border can keep its size. CutMesh instead works on a
 * mesh that is already there, and rewrites its indices and commands.
 */
#include "engine/ui/FlatShapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

// Only one writer should be open on a mesh at a time, since the destructor sets the count of
// whichever command is last by then.
MeshWriter::MeshWriter(DrawList& mesh, std::shared_ptr<const Image> image) : _mesh(mesh) {
    if (!mesh.commands.empty() && mesh.commands.back().image == image) return;
    // The index count stays 0 until the destructor sets it. The clip is not used by
    // CanvasPainter::Append, which puts in that of the node.
    mesh.commands.push_back({std::move(image), Vector4(0), static_cast<uint32_t>(mesh.indices.size()), 0});
}

MeshWriter::~MeshWriter() {
    DrawCommand& command = _mesh.commands.back();
    // Counted from the command's first index, so a continued command keeps what it had: 6 indices
    // and 6 new ones make 12.
    command.indexCount = static_cast<uint32_t>(_mesh.indices.size()) - command.firstIndex;
}

uint32_t MeshWriter::Vertex(const Vector2& position, uint32_t color, const Vector2& uv) {
    _mesh.vertices.push_back({position, uv, color});
    return static_cast<uint32_t>(_mesh.vertices.size() - 1);
}

void MeshWriter::Triangle(uint32_t a, uint32_t b, uint32_t c) { _mesh.indices.insert(_mesh.indices.end(), {a, b, c}); }

void MeshWriter::Quad(const Area& area, const Area& uv, uint32_t color) {
    // The area's y runs upwards and the texture's downwards, so the bottom corners take the larger
    // v.
    uint32_t first = Vertex(area.min, color, {uv.min.x, uv.max.y});
    Vertex({area.min.x, area.max.y}, color, uv.min);
    Vertex(area.max, color, {uv.max.x, uv.min.y});
    Vertex({area.max.x, area.min.y}, color, uv.max);
    Triangle(first, first + 1, first + 2);
    Triangle(first, first + 2, first + 3);
}

namespace {

/// Concentric rounded outlines, from the outermost to the innermost, joined by triangles.
class Rings {
public:
    /// Corners deviate from an arc by `tolerance` at most.
    Rings(DrawList& mesh, const Area& area, float radius, float tolerance) : _writer(mesh), _area(area) {
        // With a radius above half the shorter side, opposite corners would overlap.
        _radius = std::clamp(radius, 0.f, std::min(area.Width(), area.Height()) / 2);
        // A quarter circle in n steps deviates by 0.31 * radius / n².
        while (_steps < maxSteps && 0.31f * _radius > tolerance * float(_steps * _steps)) ++_steps;
        for (uint32_t i = 0; i < Size(); ++i) {
            // Each corner has both of its end points, so 2 steps give 3 directions. The next
            // corner starts at the angle where this one ends, and the straight side lies between
            // those two vertices.
            const uint32_t corner = i / (_steps + 1), step = i % (_steps + 1);
            const float angle = (float(corner) + float(step) / float(_steps)) * std::numbers::pi_v<float> / 2;
            _directions[i] = {std::cos(angle), std::sin(angle)};
        }
    }

    /// The outline, moved outwards by that distance.
    template <class ColorAt>
    void Add(float outwards, ColorAt colorAt) {
        // The radius changes with the distance, which keeps the arcs concentric. Further inwards
        // than the radius, the corners are sharp.
        float radius = std::max(_radius + outwards, 0.f);
        Area area = _area.Grown(outwards);
        Vector2 center = area.Center();
        // Far inwards, the arc centres of opposite corners would pass each other. They stop at the
        // middle, so that the outline does not turn inside out.
        area = {glm::min(area.min + radius, center), glm::max(area.max - radius, center)};
        uint32_t first = 0;
        for (uint32_t i = 0; i < Size(); ++i) {
            const uint32_t corner = i / (_steps + 1);
            Vector2 middle{corner == 0 || corner == 3 ? area.max.x : area.min.x, corner < 2 ? area.max.y : area.min.y};
            Vector2 point = middle + _directions[i] * radius;
            uint32_t vertex = _writer.Vertex(point, colorAt(point));
            if (i == 0) first = vertex;
        }
        if (_hasRing) {
            // All rings have the same number of vertices, so vertex i of one faces vertex i of the
            // other, and two triangles fill the gap up to the next pair. The last pair joins up
            // with the first.
            for (uint32_t i = 0; i < Size(); ++i) {
                uint32_t next = (i + 1) % Size();
                _writer.Triangle(_last + i, _last + next, first + i);
                _writer.Triangle(_last + next, first + next, first + i);
            }
        }
        _last = first;
        _hasRing = true;
    }

    // Needs a ring to have been added, and fills the last one, which should be the innermost.
    void FillInside() { FillBetween(_last, _last + Size() - 1); }

private:
    // Also bounds the directions array: a ring has at most 4 * 33 = 132 vertices.
    static constexpr uint32_t maxSteps = 32;

    /// By halving: a fan would be long slivers, which are slow to rasterise.
    void FillBetween(uint32_t first, uint32_t last) {
        if (last - first < 2) return;
        // From 0 to 4, the triangle 0, 2, 4 leaves the spans 0 to 2 and 2 to 4, with one triangle
        // each.
        const uint32_t middle = (first + last) / 2;
        _writer.Triangle(first, middle, last);
        FillBetween(first, middle);
        FillBetween(middle, last);
    }

    uint32_t Size() const { return 4 * (_steps + 1); }

    MeshWriter _writer;
    Area _area;
    float _radius;
    uint32_t _steps = 1;  ///< of each corner
    std::array<Vector2, 4 * (maxSteps + 1)> _directions;
    uint32_t _last = 0;
    bool _hasRing = false;
};

}  // namespace

void AddPlate(DrawList& mesh, const Plate& plate, float pixel) {
    const Area& area = plate.area;
    if (area.IsEmpty() || (plate.top.a <= 0 && plate.bottom.a <= 0)) return;
    auto colorAt = [&](float opacity) {
        return [&, opacity](const Vector2& point) {
            Color color = Lerp(plate.bottom, plate.top, (point.y - area.min.y) / area.Height());
            return color.WithAlpha(color.a * opacity).Packed();
        };
    };
    Rings rings(mesh, area, plate.radius, pixel / 4);
    // The opacity rises from 0 half a pixel outside the edge to full half a pixel inside, so it is
    // one half on the edge itself.
    rings.Add(pixel / 2, colorAt(0));
    rings.Add(-pixel / 2, colorAt(1));
    rings.FillInside();
}

void AddFrame(DrawList& mesh, const Area& area, float radius, float width, const Color& color, float pixel) {
    if (area.IsEmpty() || width <= 0 || color.a <= 0) return;
    // A thinner line is drawn one pixel wide, so that its inner fade keeps a full pixel.
    width = std::max(width, pixel);
    uint32_t full = color.Packed(), none = color.WithAlpha(0).Packed();
    Rings rings(mesh, area, radius, pixel / 4);
    rings.Add(pixel / 2, [&](const Vector2&) { return none; });
    rings.Add(-pixel / 2, [&](const Vector2&) { return full; });
    // With a pixel of 1 and a width of 3, the rings lie at 0.5, -0.5, -2.5 and -3.5, so the
    // opacity is one half at 0 and at -3. At a width of one pixel, this ring would coincide with
    // the one before.
    if (width > pixel) rings.Add(pixel / 2 - width, [&](const Vector2&) { return full; });
    rings.Add(-pixel / 2 - width, [&](const Vector2&) { return none; });
}

void AddShadow(DrawList& mesh, const Area& area, float radius, float blur, const Color& color) {
    if (area.IsEmpty()) return;
    constexpr int steps = 6;
    Rings rings(mesh, area, radius + blur / 2, blur / 12);
    for (int i = 0; i <= steps; ++i) {
        float t = float(i) / steps;
        // A smooth step: 0 at the outer end, 0.5 on the area's edge, where t is 0.5, and 1 at the
        // inner end. It is flat at both ends, so the fade has no visible start.
        float opacity = t * t * (3 - 2 * t);
        rings.Add(blur * (1 - 2 * t), [&](const Vector2&) { return color.WithAlpha(color.a * opacity).Packed(); });
    }
    rings.FillInside();
}

void AddSprite(DrawList& mesh, const Sprite& sprite, const Area& area, const Color& color) {
    if (!sprite.image || area.IsEmpty()) return;
    Vector2 size(sprite.image->width, sprite.image->height);
    Area part = sprite.part.IsEmpty() ? Area{{0, 0}, size} : sprite.part;
    // A border wider than the area is made smaller as a whole.
    Vector2 borders{sprite.border.x + sprite.border.z, sprite.border.y + sprite.border.w};
    // Borders of 20 + 20 on an area 30 wide give 0.75, so each becomes 15. The lower limit avoids
    // a division by zero where there is no border.
    Vector2 fit = glm::min(area.Size() / glm::max(borders, 1e-6f), Vector2(1));
    float xs[4] = {area.min.x, area.min.x + sprite.border.x * fit.x, area.max.x - sprite.border.z * fit.x, area.max.x};
    float ys[4] = {area.min.y, area.min.y + sprite.border.y * fit.y, area.max.y - sprite.border.w * fit.y, area.max.y};
    float us[4] = {part.min.x, part.min.x + sprite.border.x, part.max.x - sprite.border.z, part.max.x};
    // In texels, upwards from the bottom. The quads below take 1 - v, since Quad expects v to run
    // downwards.
    float vs[4] = {part.min.y, part.min.y + sprite.border.y, part.max.y - sprite.border.w, part.max.y};

    MeshWriter writer(mesh, sprite.image);
    for (int column = 0; column < 3; ++column) {
        for (int row = 0; row < 3; ++row) {
            // A side without a border leaves an empty strip.
            if (xs[column] == xs[column + 1] || ys[row] == ys[row + 1]) continue;
            writer.Quad(
                {{xs[column], ys[row]}, {xs[column + 1], ys[row + 1]}},
                {{us[column] / size.x, 1 - vs[row + 1] / size.y}, {us[column + 1] / size.x, 1 - vs[row] / size.y}},
                color.Packed());
        }
    }
}

void CutMesh(DrawList& mesh, const Vector2& point, const Vector2& normal) {
    auto height = [&](uint32_t vertex) { return glm::dot(mesh.vertices[vertex].position - point, normal); };
    auto between = [&](uint32_t inside, uint32_t outside) {
        // Copies, since push_back may move the vertices.
        DrawVertex a = mesh.vertices[inside], b = mesh.vertices[outside];
        // The inside height is at least 0 and the outside one below 0, so the divisor is positive.
        // Heights of 3 and -1 give 0.75, three quarters of the way to the outside corner.
        float share = height(inside) / (height(inside) - height(outside));
        Color color = Lerp(Color::FromPacked(a.color), Color::FromPacked(b.color), share);
        mesh.vertices.push_back({glm::mix(a.position, b.position, share), glm::mix(a.uv, b.uv, share), color.Packed()});
        return static_cast<uint32_t>(mesh.vertices.size() - 1);
    };

    // The old indices are kept apart while new ones are written, because a cut triangle can become
    // two.
    std::vector<uint32_t> all = std::move(mesh.indices);
    mesh.indices.clear();
    for (DrawCommand& command : mesh.commands) {
        auto first = static_cast<uint32_t>(mesh.indices.size());
        for (uint32_t i = command.firstIndex; i < command.firstIndex + command.indexCount; i += 3) {
            // The part of the triangle that stays has three or four corners.
            uint32_t kept[4];
            int count = 0;
            for (int corner = 0; corner < 3; ++corner) {
                uint32_t from = all[i + corner], to = all[i + (corner + 1) % 3];
                bool isInside = height(from) >= 0;
                if (isInside) kept[count++] = from;
                if (isInside != (height(to) >= 0)) kept[count++] = isInside ? between(from, to) : between(to, from);
            }
            // A fan from the first corner: 3 corners give one triangle, 4 give two, and none are
            // left of a triangle entirely outside.
            for (int corner = 2; corner < count; ++corner) {
                mesh.indices.insert(mesh.indices.end(), {kept[0], kept[corner - 1], kept[corner]});
            }
        }
        // Set only after the loop, which reads the old range. Vertices that were cut off stay in
        // the mesh, unused.
        command.firstIndex = first;
        command.indexCount = static_cast<uint32_t>(mesh.indices.size()) - first;
    }
}

}  // namespace engine
