/*
 * Checks, prints and compares the motion data of a character.
 */
#include "game/match/players/PlayerMotionData.h"

#include <fmt/format.h>

bool PlayerMotionData::IsFinite() const {
    // One NaN or infinity spoils the whole sum; opposite infinities add up to NaN, so they are
    // caught too.
    return std::isfinite(position.x + position.y + position.z + xRotation + yRotation);
}

std::string PlayerMotionData::ToString() const {
    return fmt::format(
        "Position ({:.2f}, {:.2f}, {:.2f})\nBodyRotationY {}\nHeadRotationX {}\nIsClimbing {}\nIsCrouch {}\n",
        position.x, position.y, position.z, yRotation, xRotation, isClimbing, isCrouch);
}

// The angles are compared exactly, so a NaN angle differs even from itself.
bool operator==(const PlayerMotionData& a, const PlayerMotionData& b) {
    return a.isCrouch == b.isCrouch && engine::Same(a.position, b.position) && a.xRotation == b.xRotation &&
           a.yRotation == b.yRotation && a.isClimbing == b.isClimbing;
}
