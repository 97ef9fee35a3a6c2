// A widget's visible part and hit area. A graphic is plain data: its canvas rebuilds its triangles whenever the data
// differ from what was last drawn.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/DrawList.h"
#include "engine/render/Material.h"
#include "engine/ui/Rectangle.h"

#include <memory>

namespace engine {

class Canvas;

/// The screen's pixels as seen from a graphic's own space.
struct PixelGrid {
    float pixel = 1;       ///< the length of a pixel
    float unitPixels = 1;  ///< pixels per canvas unit, ignoring the widget's own scale
    Vector2 origin{0};     ///< a corner of any pixel
    bool isAligned = true;

    Vector2 Snap(const Vector2& point) const {
        return isAligned ? glm::round((point - origin) / pixel) * pixel + origin : point;
    }
    Area Snap(const Area& area) const { return {Snap(area.min), Snap(area.max)}; }
};

class Graphic : public Component {
public:
    /// A material with this property at 0 draws the graphic in greyscale.
    static constexpr const char* Saturation = "_Saturation";

    Color color;
    /// Applies even while it is transparent.
    bool catchesPointers = true;
    /// Shrinks the hit area; negative margins enlarge it.
    Margins pointerMargins;
    /// Its main texture replaces the graphic's own. Null means the default material.
    MaterialRef material;

    Rectangle& Rect() const;
    /// The alpha inherited from canvas groups, excluding its own colour's.
    float InheritedAlpha() const;
    /// Multiplied with the colour by controls, to show their state.
    void SetStateTint(const Color& tint) { _stateTint = tint; }
    /// For a MeshEffect whose own data have changed.
    void Redraw() { ++_revision; }

    Graphic();
    ~Graphic() override;
    void OnParentChange(bool keptWorldPose) override;

protected:
    /// Writes triangles in the units of the rectangle. Commands need no clip, and those without a texture no uv.
    virtual void Build(DrawList& mesh, const PixelGrid& grid) = 0;
    /// Whether the data differ from those at the last call.
    virtual bool TakeChanges() = 0;

    /// The colour with which to build.
    Color Tint() const { return color * _stateTint; }

private:
    friend class CanvasPainter;
    struct Drawn;

    /// Updates the triangles; returns whether they changed.
    bool Refresh(const Camera* camera, float unitPixels, float inheritedAlpha);
    const DrawList& OnScreen() const;

    uint32_t _revision = 0;
    Color _stateTint;
    std::unique_ptr<Drawn> _drawn;
    mutable Ref<Rectangle> _rectangle;
};

/// Changes the triangles of the graphic on the same object whenever they are made.
class MeshEffect {
public:
    virtual ~MeshEffect() = default;
    virtual void ChangeMesh(DrawList& mesh, const Area& area) = 0;
};

}  // namespace engine
