#include "game/match/players/PlayerMotionData.h"

bool PlayerMotionData::IsFinite() const {
    return std::isfinite(position.x + position.y + position.z + xRotation + yRotation);
}

bool operator==(const PlayerMotionData& a, const PlayerMotionData& b) {
    return a.isCrouch == b.isCrouch && engine::Same(a.position, b.position) && a.xRotation == b.xRotation &&
           a.yRotation == b.yRotation && a.isClimbing == b.isClimbing;
}
