// The root of a widget tree. On an overlay canvas, a widget's world position is its screen position in pixels, and its
// scale is the canvas's scale factor.
#pragma once

#include "engine/draw/DrawList.h"
#include "engine/ui/Rectangle.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

class Canvas;

enum class CanvasMode {
    Overlay,  ///< flat on the screen, over everything
    Camera,   ///< in front of the camera, and moving with it
    World,    ///< an object in the 3D scene
};

class CanvasPainter;

/// A widget under a pointer.
struct PointerHit {
    Ref<SceneObject> object;
    Ref<Canvas> canvas;
};

class Canvas final : public Component {
public:
    // Set by the scene
    CanvasMode mode = CanvasMode::Overlay;
    /// The camera for the camera and world modes; the main camera when none is set.
    Ref<Camera> camera;
    /// The reference resolution, from which the canvas scales to other screens. Zero makes a unit one pixel.
    Vector2 referenceSize{0};
    /// Whether scaling matches the reference's width (0) or height (1).
    float matchHeight = 1;
    bool receivesPointers = true;
    float cameraDistance = 1;     ///< of the camera mode, in metres
    bool isBeforeSolids = false;  ///< a world canvas that no wall cuts off

    /// Creates an overlay canvas on a new object.
    static Canvas& Create(std::string name, const Vector2& referenceSize, int sortingOrder = 0,
                          SceneObject* parent = nullptr);

    /// Higher values draw on top. A nested canvas sorts within its parent canvas, whose own widgets are at 0.
    void SetSortingOrder(int order);
    /// True for a world canvas, unless its order is positive: then it is drawn and hit-tested with the overlays.
    bool IsAmongSolids() const { return mode == CanvasMode::World && _sortingOrder <= 0; }

    Rectangle& Rect() const { return *_rectangle; }
    /// Pixels per unit.
    float ScaleFactor() const;
    /// The outermost canvas containing this one, or itself.
    Canvas& Root() const;
    /// The camera that shows its widgets; null for an overlay.
    Ref<Camera> ViewCamera() const;
    /// Fits the canvas to the screen; called automatically when the screen changes.
    void Fit();

    /// The nearest canvas above the object or on it.
    static Ref<Canvas> Of(const SceneObject& object);
    /// Everything under the point, topmost first.
    static void RaycastAll(const Vector2& screen, std::vector<PointerHit>& hits);
    /// The draw lists of all canvases in draw order, valid until the next call.
    static std::span<const DrawList* const> Draw();
    /// Objects or graphics were added, removed or reordered.
    static void MarkTreeChanged();

    Canvas();
    ~Canvas() override;
    void OnParentChange(bool keptWorldPose) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class CanvasPainter;

    static uint64_t TreeVersion();
    static void SortByDepth();
    bool IsNested() const;
    /// Otherwise its parent canvas draws its widgets.
    bool HasOwnList() const { return IsEnabled() && (_sortingOrder != 0 || !IsNested()); }
    bool IsDrawn() const;
    float DistanceToCamera() const;
    void FollowCamera();

    Ref<Rectangle> _rectangle;
    std::unique_ptr<CanvasPainter> _painter;
    int _sortingOrder = 0;
};

}  // namespace engine
