// How fast the local player's body rises or falls, in metres per second.
#pragma once

#include "engine/frame/Time.h"
#include "engine/physics/Physics.h"

class GravityAction {
public:
    /// Keeps a body that stands on the ground pressed to it.
    static constexpr float Resting = -1;

    /// Once per frame in which it acts. Returns the mean over the frame, so that a jump is equally high at any frame
    /// rate.
    float Update(bool isHeld) {
        if (isHeld) return _velocity = Resting;
        const float before = std::exchange(_velocity, _velocity + engine::Physics::Gravity().y * engine::Time::Delta());
        return (before + _velocity) / 2;
    }
    /// An upward push on a resting body starts from 0.
    void AddVelocity(float y) { _velocity = y + (y > 0 && _velocity == Resting ? 0 : _velocity); }
    void SetVelocity(float y) { _velocity = y; }
    void Reset() { _velocity = Resting; }
    float Velocity() const { return _velocity; }

    /// The launch speed needed to reach that height.
    static float TakeOffSpeed(float height) { return std::sqrt(-2 * engine::Physics::Gravity().y * height); }

private:
    float _velocity = 0;
};
