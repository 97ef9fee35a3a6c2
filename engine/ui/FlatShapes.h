// Triangles for 2D shapes: sprites, rounded plates, soft shadows. Edges fade out over one pixel.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Placement.h"

#include <span>

namespace engine {

/// Appends triangles to the last command, or to a new one when that uses another texture.
class MeshWriter {
public:
    MeshWriter(DrawList& mesh, std::shared_ptr<const Image> image = nullptr);
    ~MeshWriter();

    uint32_t Vertex(const Vector2& position, uint32_t color, const Vector2& uv = Vector2(0));
    void Triangle(uint32_t a, uint32_t b, uint32_t c);
    void Quad(const Area& area, const Area& uv, uint32_t color);

private:
    DrawList& _mesh;
};

/// A plate with rounded corners. The colour runs from the top to the bottom one.
struct Plate {
    Area area;
    float radius = 0;
    Color top;
    Color bottom;
};
void AddPlate(DrawList& mesh, const Plate& plate, float pixel);
/// A line of that width, inside the area's edge.
void AddFrame(DrawList& mesh, const Area& area, float radius, float width, const Color& color, float pixel);
/// Dark inside the area, fading out to both sides of its edge.
void AddShadow(DrawList& mesh, const Area& area, float radius, float blur, const Color& color);

/// The sprite over the whole area; its border keeps its size.
void AddSprite(DrawList& mesh, const Sprite& sprite, const Area& area, const Color& color);

/// Clips the mesh at the line through the point, keeping the side that the normal points to.
void CutMesh(DrawList& mesh, const Vector2& point, const Vector2& normal);

}  // namespace engine
