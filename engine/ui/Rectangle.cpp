/*
 * Derives a widget's area from its parent's area, its anchors, pivot and size delta. The object's
 * local position is the only store of the position; the anchored one is its distance from a
 * reference point between the anchors. A change recomputes both area and reference, moves the
 * object along with the reference, and passes on to child rectangles when the area changed. Screen
 * points reach local space through a ray that meets the rectangle's plane.
 */
#include "engine/ui/Rectangle.h"

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"

#include <cmath>

namespace engine {

Rectangle& Rectangle::Create(std::string name, SceneObject* parent, const Placement& place) {
    Rectangle& rectangle = SceneObject::Create(std::move(name), parent).Add<Rectangle>();
    rectangle.SetPlace(place);
    return rectangle;
}

Placement Rectangle::Place() const { return {_anchorMin, _anchorMax, _pivot, AnchoredPosition(), _sizeDelta}; }

void Rectangle::SetPlace(const Placement& place) {
    _anchorMin = place.anchorMin;
    _anchorMax = place.anchorMax;
    _pivot = place.pivot;
    _sizeDelta = place.sizeDelta;
    // Sets the new reference first, as the position counts from it.
    Update();
    SetAnchoredPosition(place.position);
}

void Rectangle::SetAnchors(const Vector2& min, const Vector2& max) {
    _anchorMin = min;
    _anchorMax = max;
    Update();
}

void Rectangle::SetPivot(const Vector2& pivot) {
    _pivot = pivot;
    Update();
}

void Rectangle::SetSizeDelta(const Vector2& delta) {
    _sizeDelta = delta;
    Update();
}

Vector2 Rectangle::AnchoredPosition() const { return Vector2(Object().LocalPosition()) - _reference; }

void Rectangle::SetAnchoredPosition(const Vector2& position) {
    Vector2 local = _reference + position;
    if (Vector2(Object().LocalPosition()) == local) return;
    Object().SetLocalPosition({local, Object().LocalPosition().z});
}

const Area* Rectangle::Outer() const {
    const SceneObject* parent = Object().Parent();
    if (!parent) return nullptr;
    Ref<Rectangle> outer = parent->Get<Rectangle>();
    return outer ? &outer->_area : nullptr;
}

// Sizes propagate down the tree immediately, so reads are never stale.
void Rectangle::Update() {
    Area outer = Outer() ? *Outer() : Area{};
    // In a parent from (-200, -100) to (200, 100), anchors and pivot at (1, 1) put the reference
    // at (200, 100).
    Vector2 reference = outer.min + outer.Size() * glm::mix(_anchorMin, _anchorMax, _pivot);
    if (reference != _reference) {
        // Read before the reference changes: when that goes from 100 to 150, an object at 110
        // keeps its offset of 10 and moves to 160.
        Vector2 position = AnchoredPosition();
        _reference = reference;
        SetAnchoredPosition(position);
    }
    Vector2 size = outer.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    Area area = Area::FromSize(-_pivot * size, size);
    // Child rectangles depend on this area alone, so an unchanged one ends the walk here.
    if (area == _area) return;
    // Must be stored before the children update, since they read it.
    _area = area;
    for (SceneObject* child : Object().Children()) {
        if (Ref<Rectangle> rectangle = child->Get<Rectangle>()) rectangle->Update();
    }
    Layout::MarkChanged(Object());
}

void Rectangle::OnParentChange(bool keptWorldPose) {
    if (keptWorldPose) {
        // Updating moves the object to keep its anchored position; putting the old local position
        // back keeps its place in the world, and the anchored position changes instead.
        Vector2 local = Object().LocalPosition();
        Update();
        Object().SetLocalPosition({local, Object().LocalPosition().z});
    } else {
        Update();
    }
    Canvas::MarkTreeChanged();
    // Needed even when the update ended early and marked nothing.
    Layout::MarkChanged(Object());
}

void Rectangle::OnChildrenChange() {
    Canvas::MarkTreeChanged();
    Layout::MarkChanged(Object());
}

void Rectangle::OnEnable() { Canvas::MarkTreeChanged(); }
void Rectangle::OnDisable() { Canvas::MarkTreeChanged(); }

std::array<Vector3, 4> Rectangle::WorldCorners() const {
    const SceneObject& object = Object();
    return {object.PointToWorld({_area.min, 0}), object.PointToWorld({_area.min.x, _area.max.y, 0}),
            object.PointToWorld({_area.max, 0}), object.PointToWorld({_area.max.x, _area.min.y, 0})};
}

Vector3 Rectangle::WorldCenter() const { return Object().PointToWorld({_area.Center(), 0}); }

Vector2 Rectangle::WorldToScreen(const Vector3& world, const Camera* camera) {
    return camera ? Vector2(camera->WorldToScreen(world)) : Vector2(world);
}

std::optional<Vector3> Rectangle::ScreenToWorld(const Vector2& screen, const Camera* camera) const {
    Vector3 from = camera ? camera->ScreenToWorld({screen, 1}) : Vector3(screen, 0);
    // The step from depth 1 to depth 2, so a distance of 4 means depth 5.
    Vector3 direction = camera ? camera->ScreenToWorld({screen, 2}) - from : Forward;
    Vector3 normal = Object().Forward();
    float slope = glm::dot(direction, normal);
    // The ray runs along the plane and has no single meeting point.
    if (std::abs(slope) < 1e-6f) return std::nullopt;
    float distance = glm::dot(Object().Position() - from, normal) / slope;
    // The ray starts 1 in front of the camera, so distances below -1 are behind it.
    if (camera && distance < -1) return std::nullopt;
    return from + direction * distance;
}

std::optional<Vector2> Rectangle::ScreenToLocal(const Vector2& screen, const Camera* camera) const {
    std::optional<Vector3> world = ScreenToWorld(screen, camera);
    if (!world) return std::nullopt;
    return Vector2(Object().PointToLocal(*world));
}

bool Rectangle::Contains(const Vector2& screen, const Camera* camera) const {
    std::optional<Vector2> point = ScreenToLocal(screen, camera);
    return point && _area.Contains(*point);
}

}  // namespace engine
