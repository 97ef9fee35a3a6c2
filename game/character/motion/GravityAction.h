// How fast the local player's body rises or falls, in metres per second.
#pragma once

#include "engine/frame/Time.h"
#include "engine/physics/Physics.h"

class GravityAction {
public:
    /// Keeps a body that stands on the ground pressed to it.
    static constexpr float Resting = -1;

    /// Once per frame in which it acts.
    void Update(bool isHeld) {
        _velocity = isHeld ? Resting : _velocity + engine::Physics::Gravity().y * engine::Time::Delta();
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
