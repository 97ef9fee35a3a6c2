/*
 * Turns an Icon into a sprite by way of pen strokes. LinesOf describes the picture as lists of
 * points, partly made by the pen's Arc and ArrowHead, in coordinates centred on (50, 50) with y
 * pointing up. Gear works out the one shape that is computed in a loop. SpriteOf passes LinesOf as
 * a function to IconPen::Cached, and returns the reference that this gives back.
 */
#include "content/pictures/Icons.h"

#include "content/pictures/IconPen.h"

#include <cmath>

using namespace engine;
using namespace IconPen;

namespace {

std::vector<Line> Gear() {
    std::vector<Line> lines{Arc({50, 50}, 13, 0, 360), Arc({50, 50}, 29, 0, 360)};
    for (int tooth = 0; tooth < 8; ++tooth) {
        // Tooth 0 points straight up, and since the sine gives x, the next ones follow clockwise:
        // tooth 2, at 90 degrees, points to the right.
        const float angle = glm::radians(45 * float(tooth));
        const Vector2 outwards{std::sin(angle), std::cos(angle)};
        // The foot starts 4 units outside the ring of radius 29, and the tip ends at 41, which
        // leaves 9 units to the edge at 100.
        const Vector2 foot = Vector2(50) + outwards * 33.f, tip = Vector2(50) + outwards * 41.f;
        // Outwards turned by a quarter, times half the width. For tooth 0 it is (4, 0), so the
        // corners are (46, 83), (46, 91), (54, 91) and (54, 83).
        const Vector2 aside = Vector2(outwards.y, -outwards.x) * 4.f;
        // The line ends at the second foot without going back to the first, so the tooth stays
        // open towards the ring.
        lines.push_back({foot - aside, tip - aside, tip + aside, foot + aside});
    }
    return lines;
}

std::vector<Line> LinesOf(Icon icon) {
    switch (icon) {
        case Icon::Move:
            return {Arc({50, 50}, 12), ArrowHead({50, 92}, {0, 1}, 12), ArrowHead({50, 8}, {0, -1}, 12),
                    ArrowHead({92, 50}, {1, 0}, 12), ArrowHead({8, 50}, {-1, 0}, 12)};
        case Icon::Jump:
            return {Arc({50, 90}, 4),
                    {{26, 88}, {46, 70}, {46, 52}, {24, 46}, {20, 28}},
                    {{74, 88}, {54, 70}, {54, 52}, {70, 42}, {84, 30}},
                    ArrowHead({50, 21}, {0, 1}, 16)};
        case Icon::Crouch:
            return {Arc({56, 83}, 4),
                    {{82, 54}, {64, 49}, {51, 64}, {41, 40}, {67, 41}, {63, 12}, {78, 12}},
                    {{44, 64}, {34, 38}, {42, 12}, {14, 12}}};
        case Icon::Attack:
            // A closed outline has to repeat its first point at the end, here (50, 92). Play, Lock
            // and the body of the grenade do the same.
            return {{{50, 92}, {38, 78}, {34, 60}, {34, 22}, {66, 22}, {66, 60}, {62, 78}, {50, 92}},
                    {{34, 40}, {66, 40}},
                    {{30, 10}, {70, 10}}};
        case Icon::Aim:
            return {Arc({50, 50}, 30, 0, 360),
                    {{50, 92}, {50, 62}},
                    {{50, 8}, {50, 38}},
                    {{8, 50}, {38, 50}},
                    {{92, 50}, {62, 50}}};
        case Icon::Reload:
            return {Arc({50, 44}, 37, 52, 345),
                    ArrowHead({54, 81}, {1, 0}, 12),
                    {{50, 54}, {50, 40}, {43, 37}, {57, 37}, {57, 50}, {50, 62}, {43, 50}, {43, 37}},
                    {{41, 24}, {59, 24}}};
        case Icon::Knife:
            return {{{45, 57}, {77, 89}, {94, 94}, {89, 77}, {57, 45}},
                    {{33, 67}, {67, 33}},
                    {{42, 46}, {14, 18}, {18, 14}, {46, 42}}};
        case Icon::Grenade:
            return {{{34, 66}, {20, 54}, {18, 34}, {28, 14}, {44, 8}, {60, 14}, {70, 34}, {68, 54}, {54, 66}, {34, 66}},
                    {{19, 36}, {69, 36}},
                    {{44, 66}, {44, 8}},
                    {{36, 68}, {36, 84}, {74, 84}, {88, 56}},
                    {{52, 68}, {52, 82}},
                    Arc({17, 84}, 8)};
        case Icon::Hand:
            return {{{28, 70}, {28, 24}, {40, 12}, {56, 12}, {67, 24}, {67, 80}},
                    {{41, 84}, {41, 14}},
                    {{54, 88}, {54, 14}},
                    {{67, 22}, {86, 50}},
                    {{28, 36}, {67, 36}},
                    {{28, 27}, {67, 27}},
                    {{34, 19}, {61, 19}}};
        case Icon::Menu: return {{{16, 76}, {84, 76}}, {{16, 50}, {84, 50}}, {{16, 24}, {84, 24}}};
        case Icon::Close: return {{{22, 22}, {78, 78}}, {{22, 78}, {78, 22}}};
        case Icon::Plus: return {{{50, 18}, {50, 82}}, {{18, 50}, {82, 50}}};
        case Icon::Minus: return {{{18, 50}, {82, 50}}};
        case Icon::Play: return {{{30, 20}, {80, 50}, {30, 80}, {30, 20}}};
        case Icon::Settings: return Gear();
        case Icon::Check: return {{{16, 50}, {40, 26}, {86, 74}}};
        case Icon::Back: return {ArrowHead({34, 50}, {-1, 0}, 32)};
        case Icon::Next: return {ArrowHead({66, 50}, {1, 0}, 32)};
        // From -130 to 130 degrees, the arc covers 260 degrees and leaves a gap of 100.
        case Icon::Lock: return {{{22, 54}, {78, 54}, {78, 10}, {22, 10}, {22, 54}}, Arc({50, 68}, 18, -130, 130)};
        case Icon::Exit:
            return {{{52, 86}, {16, 86}, {16, 14}, {52, 14}}, {{42, 50}, {88, 50}}, ArrowHead({88, 50}, {1, 0}, 18)};
    }
    // Reached only by a value outside the enum, as each icon has its case above. A new icon needs
    // one too, or it has no lines.
    return {};
}

}  // namespace

const SpriteRef& SpriteOf(Icon icon) { return IconPen::Cached(icon, LinesOf); }
