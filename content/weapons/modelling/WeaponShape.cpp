/*
 * Gives the weapon models their geometry: a shape joined into one piece, and the fists, grips,
 * rails and sights that weapons have in common. Each function returns solids in the weapon's
 * coordinates, in centimetres, and keeps no state. Sizes come in as heights and lengths along the
 * barrel, so parts fit when they are given the same numbers.
 */
#include "content/weapons/modelling/WeaponShape.h"

using namespace engine;

namespace Modelling {

// Moving parts are modelled where they rest in the weapon, not around their pivots, so they are
// joined without a shift. Cords become bars that end at the slide's resting pivot.
Solids WeaponShape::Whole() const {
    Solids whole = frame + slide.solids + magazine.solids + barrel.solids;
    constexpr float leastCord = 0.9f;  // a thinner one has gaps from further away than the own hands
    for (const Cord& cord : cords) {
        whole.push_back(Bar(cord.paint, cord.from, slide.pivot, std::max(cord.diameter, leastCord)));
    }
    return whole;
}

// The right factor applies first: 70 degrees of pitch bring the bar, the fist's y, within 20
// degrees of z, then the roll turns the fist around z.
Hand Supporting(float z, float y) { return {{0, y, z}, AngleAxis(105, Forward) * Euler(70, 0, 0)}; }

// Every offset across the fist is multiplied by `side`, so one set of numbers makes both hands.
// The fingers stand at heights -3.4, -1.35, 0.7 and 2.75; the thumb, at 3, lies where a fourth tip
// would be.
Solids Fist(float side) {
    constexpr Paint skin = Plain(0xE8AF86), glove = Plain(0x3B3E48), pad = Plain(0x5A5F6C);
    const Vector3 nextFinger{0, 2.05f, 0};
    return {
        Slab(glove, 2.8f, {{-5, -3.4f}, {2.6f, -4.5f}, {2.6f, 3.9f}, {-2, 3.9f}, {-5, 2}}).Aside(side * 2.7f),
        Slab(glove, 4.6f, {{-5.4f, -3.4f}, {-1.8f, -4.2f}, {-1.8f, 3.4f}, {-5.4f, 2}}).Aside(side * 0.7f),
        Box(glove, 2.6f, -2, 2.2f, -4, 3).Aside(side * 0.2f),
        Box(pad, 1.2f, 0.2f, 2.4f, -3.9f, 3.3f).Aside(side * 4),
        // The fingers around the bar, and the tips of the three that can be seen from the thumb's side.
        Lathe(skin, -3.4f, {{-3.2f, 0}, {-2.95f, 1.1f}, {-2.25f, 2}, {3.2f, 2.3f}, {3.9f, 1.4f}}, 8)
            .Turned({0, side * 90, 0})
            .Moved({0, 0, 3.1f})
            .Row(4, nextFinger),
        Lathe(skin, -3.4f, {{-1.1f, 0}, {-0.8f, 1.1f}, {0, 1.8f}, {3, 1.9f}}, 8).Aside(side * -2).Row(3, nextFinger),
        Slab(glove, 2.4f, {{-5, 0}, {-1.5f, 1.6f}, {-1.5f, 4.2f}, {-4.6f, 2.8f}}).Aside(side * -2),
        Lathe(skin, 3, {{-1.6f, 2.2f}, {1.5f, 2.1f}, {2.2f, 1.5f}, {2.6f, 0}}, 8).Aside(side * -2.3f),
    };
}

// Reaches a height of 4.2, so it overlaps a frame that begins at 4 and leaves no gap.
Solids PistolGrip(Paint paint) {
    return Solids{Slab(paint, 3.2f, {{-1.2f, 4.2f}, {3.2f, 4.2f}, {1.4f, -5.8f}, {-3.2f, -5.2f}})} + Trigger();
}

Solids Trigger() {
    return {Slab(black, 1, {{2.4f, 0.4f}, {8, 0.4f}, {9, 4.2f}, {8.3f, 4.2f}, {7.5f, 1}, {2.4f, 1}}),
            Slab(steel, 0.6f, {{4.4f, 4.2f}, {5.4f, 4.2f}, {5.9f, 1.8f}, {4.8f, 2.5f}})};
}

// The last tooth starts no further than `front`: a length of 11 gives int(4.58) + 1 = 5 teeth, the
// last from 9.6 to 10.9.
Solids Rail(float back, float front, float y) {
    return {Box(black, 1.6f, back, front, y, y + 0.6f),
            Box(iron, 2.1f, back, back + 1.3f, y + 0.45f, y + 1).Row(int((front - back) / 2.4f) + 1, {0, 0, 2.4f})};
}

// The glowing piece starts 0.1 nearer to the eye than the post, or the post would cover it.
Solids OpenSights(float rear, float front, float base, float line, uint32_t dot) {
    return {Box(black, 0.6f, rear, rear + 0.8f, base, line + 0.1f).Pair(0.85f),
            Box(black, 2.3f, rear, rear + 0.8f, base - 0.1f, line - 0.6f),
            Slab(black, 0.5f, {{front - 1, base}, {front + 0.6f, base}, {front, line}, {front - 1, line}}),
            Box(Glow(dot), 0.42f, front - 1.1f, front - 0.9f, line - 0.45f, line - 0.03f)};
}

Solids DotSight(float z, float base, float line, uint32_t dot) {
    return {Box(black, 2.6f, z - 2, z + 2.5f, base, line - 2.05f), Tube(black, line, z - 0.6f, z + 1, 4.8f, 0.3f),
            Ball(Glow(dot), z + 0.5f, line, 0.16f)};
}

// The hole is not cut but is a dark disc, 0.05 ahead of the end so that the two faces don't
// coincide.
Solids Muzzle(Paint paint, float y, float back, float front, float diameter) {
    return {Rod(paint, y, back, front, diameter), Rod(Glow(0x08080A), y, front, front + 0.05f, diameter * 0.6f)};
}

}  // namespace Modelling
