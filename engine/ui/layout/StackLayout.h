// Puts children side by side, or one below the other.
#pragma once

#include "engine/ui/layout/Layout.h"

namespace engine {

/// How large a child becomes along an axis.
enum class Sizing {
    Keep,     ///< its current size
    Content,  ///< its preferred size
    Stretch,  ///< fills the cross axis, and shares the leftover space along the stack
};

class StackLayout final : public LayoutGroup {
public:
    bool isVertical = false;
    float spacing = 0;
    Margins padding;
    Anchor alignment = Anchor::TopLeft;
    Sizing width = Sizing::Keep;
    Sizing height = Sizing::Keep;

    float Measure(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    bool IsAlong(Axis axis) const { return isVertical == (axis == Axis::Y); }
    Sizing SizingOf(Axis axis) const { return axis == Axis::X ? width : height; }
    float SizeOf(const Rectangle& child, Axis axis) const;
};

}  // namespace engine
