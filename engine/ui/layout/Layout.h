// Sizes and places widgets that don't do it by their anchors alone. Only what has changed is laid out again, at the
// end of the frame or when somebody can't wait.
#pragma once

#include "engine/ui/Rectangle.h"

#include <optional>

namespace engine {

enum class Axis { X, Y };

inline float Along(const Vector2& v, Axis axis) { return axis == Axis::X ? v.x : v.y; }

/// Knows how large it would like to be.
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

/// What a child has to say to the group that it stands in.
class LayoutElement final : public Component {
public:
    bool isIgnored = false;  ///< the child keeps its place
    std::optional<float> width;
    std::optional<float> height;
    float share = 1;  ///< of the room that a stretching group divides among its children; 0 takes a fixed part
};

class Layout {
public:
    /// What the object wants, or its present size when it doesn't say.
    static float Measure(const SceneObject& object, Axis axis);

    /// The object or its children may now have to be laid out otherwise.
    static void MarkChanged(SceneObject& object);
    /// Lays out the object and everything below it at once.
    static void RebuildNow(SceneObject& object);
    static void RebuildChanged();
};

}  // namespace engine
