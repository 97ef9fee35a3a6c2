// A character's position and pose, as replicated by its owner.
#pragma once

#include "engine/net/NetworkSerializer.h"

#include <string>

struct PlayerMotionData {
    bool isCrouch = false;
    engine::Vector3 position = engine::Zero;
    float xRotation = 0;  ///< head pitch
    float yRotation = 0;  ///< of the body, around
    bool isClimbing = false;

    bool IsFinite() const;
    /// Itself, or the default when it isn't finite.
    PlayerMotionData OrDefault() const { return IsFinite() ? *this : PlayerMotionData{}; }
    std::string ToString() const;

    friend bool operator==(const PlayerMotionData& a, const PlayerMotionData& b);
    void NetworkSerialize(engine::NetworkSerializer& wire) {
        wire.Fields(isCrouch, position, xRotation, yRotation, isClimbing);
    }
};
