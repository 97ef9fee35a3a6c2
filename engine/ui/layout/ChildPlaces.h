// What all layout groups do with their children.
#pragma once

#include "engine/ui/layout/Layout.h"

#include <algorithm>

namespace engine {

inline float Start(const Margins& padding, Axis axis) { return axis == Axis::X ? padding.left : padding.top; }
inline float Both(const Margins& padding, Axis axis) {
    return axis == Axis::X ? padding.left + padding.right : padding.top + padding.bottom;
}

/// Calls for each child that the group has to place.
template <class Call>
void ForEachChild(const SceneObject& object, Call call) {
    for (SceneObject* child : object.Children()) {
        if (!child->IsActive() || child->IsBeingDestroyed()) continue;
        Ref<Rectangle> rectangle = child->Get<Rectangle>();
        if (!rectangle) continue;
        Ref<LayoutElement> element = child->Get<LayoutElement>();
        if (element && element->isIgnored) continue;
        call(*rectangle, element ? element->share : 1.f);
    }
}

/// `start` counts from the left or from the top.
inline void PlaceChild(Rectangle& child, Axis axis, float start, float size) {
    Placement place = child.Place();
    int i = axis == Axis::X ? 0 : 1;
    place.anchorMin[i] = place.anchorMax[i] = static_cast<float>(i);
    place.sizeDelta[i] = size;
    place.position[i] = i == 0 ? start + place.pivot.x * size : -start - (1 - place.pivot.y) * size;
    child.SetPlace(place);
}

}  // namespace engine
