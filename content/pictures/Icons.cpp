#include "content/pictures/Icons.h"

#include "content/pictures/IconPen.h"

#include <cmath>

using namespace engine;
using namespace IconPen;

namespace {

std::vector<Line> Gear() {
    std::vector<Line> lines{Arc({50, 50}, 13, 0, 360), Arc({50, 50}, 29, 0, 360)};
    for (int tooth = 0; tooth < 8; ++tooth) {
        const float angle = glm::radians(45 * float(tooth));
        const Vector2 outwards{std::sin(angle), std::cos(angle)};
        const Vector2 foot = Vector2(50) + outwards * 33.f, tip = Vector2(50) + outwards * 41.f;
        const Vector2 aside = Vector2(outwards.y, -outwards.x) * 4.f;
        lines.push_back({foot - aside, tip - aside, tip + aside, foot + aside});
    }
    return lines;
}

std::vector<Line> LinesOf(Icon icon) {
    switch (icon) {
        case Icon::Jump: return {{{50, 24}, {50, 88}}, ArrowHead({50, 88}, {0, 1}, 27), {{22, 8}, {78, 8}}};
        case Icon::Crouch: return {{{50, 92}, {50, 26}}, ArrowHead({50, 26}, {0, -1}, 27), {{22, 8}, {78, 8}}};
        case Icon::Attack:
            return {{{50, 92}, {38, 78}, {34, 60}, {34, 22}, {66, 22}, {66, 60}, {62, 78}, {50, 92}},
                    {{34, 40}, {66, 40}},
                    {{30, 10}, {70, 10}}};
        case Icon::Aim:
            return {Arc({50, 50}, 30, 0, 360),
                    {{50, 92}, {50, 62}},
                    {{50, 8}, {50, 38}},
                    {{8, 50}, {38, 50}},
                    {{92, 50}, {62, 50}}};
        case Icon::Reload: return {Arc({50, 44}, 34, 50, 355), ArrowHead({52, 78}, {1, 0}, 16)};
        case Icon::Menu: return {{{16, 76}, {84, 76}}, {{16, 50}, {84, 50}}, {{16, 24}, {84, 24}}};
        case Icon::Close: return {{{22, 22}, {78, 78}}, {{22, 78}, {78, 22}}};
        case Icon::Plus: return {{{50, 18}, {50, 82}}, {{18, 50}, {82, 50}}};
        case Icon::Minus: return {{{18, 50}, {82, 50}}};
        case Icon::Play: return {{{30, 20}, {80, 50}, {30, 80}, {30, 20}}};
        case Icon::Settings: return Gear();
        case Icon::Check: return {{{16, 50}, {40, 26}, {86, 74}}};
        case Icon::Back: return {ArrowHead({34, 50}, {-1, 0}, 32)};
        case Icon::Next: return {ArrowHead({66, 50}, {1, 0}, 32)};
        case Icon::Lock: return {{{22, 54}, {78, 54}, {78, 10}, {22, 10}, {22, 54}}, Arc({50, 68}, 18, -130, 130)};
        case Icon::Exit:
            return {{{52, 86}, {16, 86}, {16, 14}, {52, 14}}, {{42, 50}, {88, 50}}, ArrowHead({88, 50}, {1, 0}, 18)};
    }
    return {};
}

}  // namespace

const SpriteRef& SpriteOf(Icon icon) { return IconPen::Cached(icon, LinesOf); }
