// Puts children into cells of one size, row by row from the top left.
#pragma once

#include "engine/ui/layout/Layout.h"

namespace engine {

class GridLayout final : public LayoutGroup {
public:
    Vector2 cellSize{100};
    Vector2 spacing{0};
    Margins padding;
    int columns = 0;  ///< 0 takes as many as fit

    float Measure(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    int Columns() const;
};

}  // namespace engine
