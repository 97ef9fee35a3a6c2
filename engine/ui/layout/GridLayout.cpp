/*
 * Places children in equal cells by their running index; the column count follows from the current
 * width, which has to be settled before rows are counted for Y.
 */
#include "engine/ui/layout/GridLayout.h"

#include "engine/ui/layout/ChildPlaces.h"

namespace engine {

int GridLayout::Columns() const {
    if (columns > 0) return columns;
    // N cells have only N - 1 gaps, so one gap is added before dividing: width 320, cells of 100
    // and gaps of 10 give 330 / 110 = 3 columns. The 0.01 keeps rounding from losing a column that
    // just fits.
    float room = Rect().Width() - Both(padding, Axis::X) + spacing.x;
    return std::max(static_cast<int>((room + 0.01f) / (cellSize.x + spacing.x)), 1);
}

float GridLayout::Measure(Axis axis) const {
    int count = 0;
    ForEachChild(Object(), [&](Rectangle&, float) { ++count; });
    int cells = axis == Axis::X ? std::min(count, Columns()) : (count + Columns() - 1) / Columns();
    float gaps = Along(spacing, axis) * static_cast<float>(std::max(cells - 1, 0));
    return Along(cellSize, axis) * static_cast<float>(cells) + gaps + Both(padding, axis);
}

void GridLayout::Arrange(Axis axis) {
    int i = 0, width = Columns();
    float step = Along(cellSize + spacing, axis);
    ForEachChild(Object(), [&](Rectangle& child, float) {
        int cell = axis == Axis::X ? i % width : i / width;
        PlaceChild(child, axis, Start(padding, axis) + step * static_cast<float>(cell), Along(cellSize, axis));
        ++i;
    });
}

}  // namespace engine
