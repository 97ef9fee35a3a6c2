// Sizes and positions widgets that anchors alone can't place. Only what changed is laid out again, at the end of the
// frame or on demand.
#pragma once

#include "engine/ui/Rectangle.h"

#include <optional>

namespace engine {

enum class Axis { X, Y };

inline float Along(const Vector2& v, Axis axis) { return axis == Axis::X ? v.x : v.y; }

/// Reports a preferred size.
class LayoutSource {
public:
    virtual ~LayoutSource() = default;
    virtual float Measure(Axis axis) const = 0;
};

/// Places the children of its object. It is asked for one axis after the other, since heights follow from widths.
class LayoutGroup : public Component, public LayoutSource {
public:
    virtual void Arrange(Axis axis) = 0;

    Rectangle& Rect() const { return Rectangle::Of(Object()); }
    void OnParentChange(bool keptWorldPose) override;
    void OnEnable() override;
};

/// Gives the object the size that its text or its children need.
class ContentFitter final : public Component {
public:
    bool fitsWidth = true;
    bool fitsHeight = true;

    bool Fits(Axis axis) const { return IsEnabled() && (axis == Axis::X ? fitsWidth : fitsHeight); }
    void OnParentChange(bool keptWorldPose) override;
};

/// A child's layout settings for its parent group.
class LayoutElement final : public Component {
public:
    bool isIgnored = false;  ///< the child keeps its place
    std::optional<float> width;
    std::optional<float> height;
    float share = 1;  ///< its weight in a stretching group; 0 keeps a fixed size
};

class Layout {
public:
    /// The object's preferred size, or its current size if it has none.
    static float Measure(const SceneObject& object, Axis axis);

    /// Marks the layout of the object and its children as dirty.
    static void MarkChanged(SceneObject& object);
    /// Lays out the object and everything below it at once.
    static void RebuildNow(SceneObject& object);
    static void RebuildChanged();
};

}  // namespace engine
