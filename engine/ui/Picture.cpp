/*
 * Builds a sprite, or a plate with its shadow below and its frame on top, and then cuts the
 * finished triangles down to the filled part. Cutting comes last so that the layers end at the
 * same edge. Straight fills need one cut, round ones two, and beyond half a turn the mesh is split
 * into two slices that are joined again.
 */
#include "engine/ui/Picture.h"

#include "engine/ui/FlatShapes.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace engine {

namespace {

Area KeepAspect(const Area& area, const Vector2& size) {
    if (size.x <= 0 || size.y <= 0) return area;
    // An area of 200 by 100 and a size of 50 by 50 give a scale of 2: 100 by 100, centred.
    float scale = std::min(area.Width() / size.x, area.Height() / size.y);
    return {area.Center() - size * scale * 0.5f, area.Center() + size * scale * 0.5f};
}

// 0 points up and 0.25 right; negative turns run counterclockwise.
Vector2 ClockDirection(float turn) {
    float angle = turn * 2 * std::numbers::pi_v<float>;
    return {std::sin(angle), std::cos(angle)};
}

void Append(DrawList& mesh, const DrawList& other) {
    auto firstVertex = static_cast<uint32_t>(mesh.vertices.size());
    auto firstIndex = static_cast<uint32_t>(mesh.indices.size());
    mesh.vertices.insert(mesh.vertices.end(), other.vertices.begin(), other.vertices.end());
    // Indices count from the start of their own mesh, so they move up by the vertices already
    // there.
    for (uint32_t index : other.indices) mesh.indices.push_back(index + firstVertex);
    for (DrawCommand command : other.commands) {
        command.firstIndex += firstIndex;
        mesh.commands.push_back(std::move(command));
    }
}

}  // namespace

void Picture::SetImage(std::shared_ptr<const Image> image) {
    auto whole = std::make_shared<Sprite>();
    whole->image = std::move(image);
    sprite = std::move(whole);
}

bool Picture::TakeChanges() {
    // Only the picture's own data are compared, not the colour, which is in the base class.
    const PictureData& now = *this;
    if (now == _drawn) return false;
    _drawn = now;
    return true;
}

void Picture::Build(DrawList& mesh, const PixelGrid& grid) {
    if (fillAmount <= 0) return;
    Area area = grid.Snap(Rect().Local());
    Color tint = Tint();
    if (sprite) {
        AddSprite(mesh, *sprite, keepsAspect ? KeepAspect(area, sprite->Size()) : area, tint);
    } else {
        if (plate.shadowBlur > 0) {
            Area shadow{area.min + plate.shadowOffset, area.max + plate.shadowOffset};
            AddShadow(mesh, shadow, plate.radius, plate.shadowBlur,
                      plate.shadowColor.WithAlpha(plate.shadowColor.a * tint.a));
        }
        // The frame covers the plate's edge, or its colour would shine through there.
        float inset = plate.frameWidth > 0 ? std::max(plate.frameWidth, grid.pixel) / 2 : 0;
        // A frame 4 wide moves the plate's edge in by 2, and the radius shrinks equally to keep
        // the corners concentric.
        AddPlate(mesh, {area.Grown(-inset), std::max(plate.radius - inset, 0.f), tint, tint * plate.bottomShade},
                 grid.pixel);
        // It keeps its own opacity, so that a clear plate is an outline.
        const float stateAlpha = color.a > 0 ? tint.a / color.a : 1;
        // Dividing out the colour's alpha leaves the state's: 0.2 over 0.5 is 0.4.
        AddFrame(mesh, area, plate.radius, plate.frameWidth,
                 plate.frameColor.WithAlpha(plate.frameColor.a * stateAlpha), grid.pixel);
    }
    if (fillAmount < 1) CutToFill(mesh, area);
}

void Picture::CutToFill(DrawList& mesh, const Area& area) const {
    Vector2 end = area.min + area.Size() * fillAmount, start = area.max - area.Size() * fillAmount;
    switch (fill) {
        // The cut keeps the side that the direction points to.
        case Fill::Rightwards: return CutMesh(mesh, end, {-1, 0});
        case Fill::Leftwards: return CutMesh(mesh, start, {1, 0});
        case Fill::Upwards: return CutMesh(mesh, end, {0, -1});
        case Fill::Downwards: return CutMesh(mesh, start, {0, 1});
        case Fill::Clockwise:
        case Fill::Counterclockwise: break;
    }
    // A slice of up to 180 degrees is cut out by two lines; a larger one is a half plus a slice.
    float side = fill == Fill::Clockwise ? 1.f : -1.f;
    auto keepSlice = [&](DrawList& part, float from, float to) {
        Vector2 first = ClockDirection(from * side), last = ClockDirection(to * side);
        CutMesh(part, area.Center(), Vector2(first.y, -first.x) * side);
        CutMesh(part, area.Center(), Vector2(-last.y, last.x) * side);
    };
    if (fillAmount <= 0.5f) return keepSlice(mesh, 0, fillAmount);
    // Copied before the first cut, which removes what the second slice needs.
    DrawList rest = mesh;
    keepSlice(mesh, 0, 0.5f);
    keepSlice(rest, 0.5f, fillAmount);
    Append(mesh, rest);
}

}  // namespace engine
