/*
 * Multiplies a graphic's vertex colours by a blend picked by height, and asks for a redraw only
 * when the colours change.
 */
#include "game/ui/widgets/UiVerticalGradient.h"

using namespace engine;

namespace Project::App {

void UiVerticalGradient::SetColors(const Color& top, const Color& bottom) {
    if (Same(top, _top) && Same(bottom, _bottom)) return;
    _top = top;
    _bottom = bottom;
    if (auto graphic = Object().Get<Graphic>()) graphic->Redraw();
}

void UiVerticalGradient::ChangeMesh(DrawList& mesh, const Area& area) {
    for (DrawVertex& vertex : mesh.vertices) {
        // In an area from 0 to 100, y = 25 gives 0.25, a quarter of the way from bottom to top. A
        // flat area takes the top colour instead of dividing by zero.
        const float t = area.Height() > 0 ? (vertex.position.y - area.min.y) / area.Height() : 1;
        vertex.color = (Lerp(_bottom, _top, t) * Color::FromPacked(vertex.color)).Packed();
    }
}

}  // namespace Project::App
