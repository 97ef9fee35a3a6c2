// The surface that everything is drawn on, in pixels with the origin at the bottom left. Without a window it has
// a size all the same.
#pragma once

#include "engine/core/Event.h"
#include "engine/math/Area.h"

namespace engine {

class Screen {
public:
    static Vector2 Size();
    static float Width() { return Size().x; }
    static float Height() { return Size().y; }
    /// The area not hidden by a notch or rounded corner.
    static Area SafeArea();
    /// 0 when unknown.
    static float Dpi();

    /// Called by the window's owner; the whole surface is safe when no area is given.
    static void Set(Vector2 size, Area safeArea = {}, float dpi = 0);
    static Event<>& Changed();
};

}  // namespace engine
