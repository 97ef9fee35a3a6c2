// The root of a tree of widgets. A canvas over the screen is laid out so that the world position of a widget is
// its place on the screen in pixels, and its scale is the canvas's scale factor.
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
    World,    ///< a thing among others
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
    /// What the camera and world modes are seen through; the main camera when none is set.
    Ref<Camera> camera;
    /// The screen that the sizes are meant for: the canvas is scaled to others. Zero takes pixels as units.
    Vector2 referenceSize{0};
    /// Whether width (0) or height (1) of the reference decides.
    float matchHeight = 1;
    bool receivesPointers = true;
    float cameraDistance = 1;  ///< of the camera mode, in metres

    /// A canvas over the screen on an object of its own.
    static Canvas& Create(std::string name, const Vector2& referenceSize, int sortingOrder = 0,
                          SceneObject* parent = nullptr);

    /// The higher lies on top. On a canvas inside another it counts within that one, whose own widgets are at 0.
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order);
    /// One in the world is, unless its order is positive: then it is drawn and tapped among the overlays.
    bool IsAmongSolids() const { return mode == CanvasMode::World && _sortingOrder <= 0; }

    Rectangle& Rect() const { return *_rectangle; }
    /// Pixels to a unit.
    float ScaleFactor() const;
    /// The outermost canvas that this one stands in, or itself.
    Canvas& Root() const;
    /// What its widgets are seen through: none over the screen.
    Ref<Camera> ViewCamera() const;
    /// Fits the canvas to the screen; done by itself when the screen changes.
    void Fit();

    /// The nearest canvas above the object or on it.
    static Ref<Canvas> Of(const SceneObject& object);
    /// Everything under the point, topmost first.
    static void RaycastAll(const Vector2& screen, std::vector<PointerHit>& hits);
    /// The pictures of all canvases in the order in which they are drawn, valid until the next call.
    static std::span<const DrawList* const> Draw();
    /// Objects or graphics came, went or changed places.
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
    /// Otherwise its widgets are drawn by the canvas that it stands in.
    bool HasOwnList() const { return IsEnabled() && (_sortingOrder != 0 || !IsNested()); }
    bool IsDrawn() const;
    void FollowCamera();

    Ref<Rectangle> _rectangle;
    std::unique_ptr<CanvasPainter> _painter;
    int _sortingOrder = 0;
};

}  // namespace engine
