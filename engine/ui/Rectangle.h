// The area of a widget. It follows every change of its placement or of the parent's area immediately, and stays in sync
// with the object's position: moving either moves the other.
#pragma once

#include "engine/math/Area.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Placement.h"

#include <array>
#include <optional>

namespace engine {

class Camera;

class Rectangle final : public Component {
public:
    /// A new object with a rectangle, which is what every widget starts from.
    static Rectangle& Create(std::string name, SceneObject* parent, const Placement& place = Placement::Fill());
    /// The rectangle of an object, added when it has none.
    static Rectangle& Of(SceneObject& object) { return object.GetOrAdd<Rectangle>(); }

    Placement Place() const;
    void SetPlace(const Placement& place);

    const Vector2& AnchorMin() const { return _anchorMin; }
    const Vector2& AnchorMax() const { return _anchorMax; }
    void SetAnchors(const Vector2& min, const Vector2& max);
    void SetPivot(const Vector2& pivot);

    /// The pivot's position relative to its point between the anchors.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(const Vector2& position);

    const Vector2& SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(const Vector2& delta);
    Vector2 Size() const { return _area.Size(); }
    float Width() const { return _area.Width(); }
    float Height() const { return _area.Height(); }
    /// Sets the actual size, regardless of the anchors.
    void SetSize(const Vector2& size) { SetSizeDelta(_sizeDelta + size - Size()); }
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    /// The rectangle in its own space, whose origin is the pivot.
    const Area& Local() const { return _area; }
    /// Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> WorldCorners() const;
    Vector3 WorldCenter() const;

    // Converts between screen and local space; pass no camera for an overlay canvas.
    std::optional<Vector2> ScreenToLocal(const Vector2& screen, const Camera* camera = nullptr) const;
    std::optional<Vector3> ScreenToWorld(const Vector2& screen, const Camera* camera = nullptr) const;
    static Vector2 WorldToScreen(const Vector3& world, const Camera* camera = nullptr);
    bool Contains(const Vector2& screen, const Camera* camera = nullptr) const;

    /// Whether something on the object lays it or its children out.
    bool HasLayout() const { return _hasLayout; }
    void SetHasLayout() { _hasLayout = true; }

    void OnParentChange(bool keptWorldPose) override;
    void OnChildrenChange() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Update();
    const Area* Outer() const;

    Vector2 _anchorMin{0.5f};
    Vector2 _anchorMax{0.5f};
    Vector2 _pivot{0.5f};
    Vector2 _sizeDelta{100};
    Area _area{{-50, -50}, {50, 50}};
    Vector2 _reference{0};  ///< the point that the anchored position counts from, in the parent's space
    bool _hasLayout = false;
};

}  // namespace engine
