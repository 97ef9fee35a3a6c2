/*
 * Ensures a rectangle to clip to, then reports the tree change.
 */
#include "engine/ui/Mask.h"

#include "engine/ui/Canvas.h"

namespace engine {

void Mask::OnParentChange(bool) {
    Rectangle::Of(Object());
    Canvas::MarkTreeChanged();
}

}  // namespace engine
