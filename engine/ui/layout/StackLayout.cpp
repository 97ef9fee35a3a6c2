/*
 * Lines children up along one axis, and aligns or stretches them across it. Along the stack,
 * arranging walks the children twice: first to find the leftover space and the sum of shares, then
 * to hand out sizes and move the start on. Sizes that aren't stretched come from the same helper
 * that measuring uses.
 */
#include "engine/ui/layout/StackLayout.h"

#include "engine/ui/layout/ChildPlaces.h"

namespace engine {

float StackLayout::SizeOf(const Rectangle& child, Axis axis) const {
    Ref<ContentFitter> fitter = child.Object().Get<ContentFitter>();
    // A fitter resizes the child only in the child's own turn, after this group's, so its coming
    // size is asked for here.
    bool asksChild = SizingOf(axis) != Sizing::Keep || (fitter && fitter->Fits(axis));
    return asksChild ? Layout::Measure(child.Object(), axis) : Along(child.Size(), axis);
}

float StackLayout::Measure(Axis axis) const {
    float sum = 0, largest = 0;
    int count = 0;
    ForEachChild(Object(), [&](Rectangle& child, float) {
        float size = SizeOf(child, axis);
        sum += size;
        largest = std::max(largest, size);
        ++count;
    });
    float content = IsAlong(axis) ? sum + spacing * static_cast<float>(std::max(count - 1, 0)) : largest;
    return content + Both(padding, axis);
}

void StackLayout::Arrange(Axis axis) {
    float room = Along(Rect().Size(), axis) - Both(padding, axis);
    float point = Along(PointOf(alignment), axis);
    // The alignment point counts upwards, but places count from the top.
    if (axis == Axis::Y) point = 1 - point;

    if (!IsAlong(axis)) {
        ForEachChild(Object(), [&](Rectangle& child, float) {
            float size = SizingOf(axis) == Sizing::Stretch ? room : SizeOf(child, axis);
            PlaceChild(child, axis, Start(padding, axis) + (room - size) * point, size);
        });
        return;
    }

    bool stretches = SizingOf(axis) == Sizing::Stretch;
    // Starts with one gap too many, as each child takes one off: room 300, gap 10 and three
    // children leave 310 - 30 = 280. Shares of 1, 1 and 2 then get 70, 70 and 140.
    float free = room + spacing, shares = 0;
    ForEachChild(Object(), [&](Rectangle& child, float share) {
        free -= spacing;
        if (stretches) shares += share;
        if (!stretches || share == 0) free -= SizeOf(child, axis);
    });
    float start = Start(padding, axis) + (shares > 0 ? 0 : free * point);
    ForEachChild(Object(), [&](Rectangle& child, float share) {
        // Children without a share can use up more than the room, which would make this negative.
        float size = stretches && share > 0 ? std::max(free * share / shares, 0.f) : SizeOf(child, axis);
        PlaceChild(child, axis, start, size);
        start += size + spacing;
    });
}

}  // namespace engine
