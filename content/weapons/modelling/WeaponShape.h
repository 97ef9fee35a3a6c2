// A weapon's solids, the parts of it that move, and how it is held. In centimetres from the middle of its grip.
#pragma once

#include "content/weapons/modelling/Solids.h"

#include <optional>

namespace Modelling {

struct MovingPart {
    engine::Vector3 pivot{0};  ///< also where a hand takes hold of it
    Solids solids = {};
};

/// A string or band that stays stretched from a point of the frame to the slide's pivot.
struct Cord {
    Paint paint;
    engine::Vector3 from;
    float diameter;
};

/// A fist around a bar that runs along its y, with the thumb at the top.
struct Hand {
    engine::Vector3 position{0};
    engine::Quaternion rotation = engine::Euler(12, 0, 0);
};

struct WeaponShape {
    Solids frame;
    MovingPart slide = {};     ///< or bolt, pump, hammer, pin
    MovingPart magazine = {};  ///< or whatever else is loaded
    MovingPart barrel = {};    ///< what spins, turns or breaks open
    std::vector<Cord> cords = {};

    engine::Vector3 muzzle{0};
    engine::Vector3 port{0};  ///< where casings come out

    // In first person
    Hand right = {};
    std::optional<Hand> left = {};
    engine::Vector3 eye{0};             ///< behind the sights
    engine::Vector3 hip{23, -27, 38};   ///< the grip as seen from the eye, while not aiming
    engine::Vector3 hipTurn{0, -3, 0};  ///< in degrees

    /// Everything at rest.
    Solids Whole() const;
};

// What many weapons have

/// The left hand from below, around a part that runs along z.
Hand Supporting(float z, float y);
/// The left hand around the right one.
inline const Hand cupping{{-1.3f, -1.6f, 1.3f}};
/// `side` is 1 for the right hand and -1 for the left.
Solids Fist(float side);
inline constexpr engine::Vector3 rightWrist{1.6f, -1, -4.6f};

/// With trigger and guard, under a frame that begins at a height of 4.
Solids PistolGrip(Paint paint);
Solids Trigger();
/// Stands on this height, and is 1 high.
Solids Rail(float back, float front, float y);
/// A notch and a glowing post, lined up at the height `line` and standing on `base`.
Solids OpenSights(float rear, float front, float base, float line, uint32_t dot = 0x7CFF6B);
/// A ring to look through, with a dot in it.
Solids DotSight(float z, float base, float line, uint32_t dot = 0xFF3B30);
/// A barrel's end, with its hole.
Solids Muzzle(Paint paint, float y, float back, float front, float diameter);

}  // namespace Modelling
