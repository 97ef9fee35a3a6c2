/*
 * Looks for ground once the lock has run out, keeps the highest point of the time in the air, and
 * raises the landing events with the fall height taken from it.
 */
#include "game/character/motion/GroundController.h"

#include "game/character/motion/MotionController.h"

using namespace engine;

void GroundController::UpdateGround() {
    if (_lockTimer > 0) _lockTimer -= Time::Delta();
    if (_lockTimer > 0) return;
    const bool isGround = StandsOnGround();
    // Measured before a landing is reported, so that landing at the first check gives a fall of 0.
    // A peak at 5 and a landing at 2 give 3.
    if (!_isGrounded) _maxYOnAir = std::max(_maxYOnAir, _body.Position().y);
    if (isGround != _isGrounded) SetIsGround(isGround);
}

bool GroundController::StandsOnGround() const {
    // A grounded body reports -1 here, so only an airborne one can fail this test, by rising.
    if (_body.Indicators.SpeedVertical() > 0) return false;
    auto ground = _body.SphereCastDown(0.05f);
    return ground && Angle(Up, ground->normal) <= _body.Capsule().slopeLimit;
}

void GroundController::SetIsGround(bool value, float lockTime) {
    _lockTimer = lockTime;
    if (std::exchange(_isGrounded, value) == value) return;
    _body.Indicators.OnChangeGroundEvent.Raise();
    if (!value) {
        _maxYOnAir = std::numeric_limits<float>::lowest();
        return;
    }
    _body.Indicators.OnLandingEvent.Raise();
    _body.Indicators.OnLandingWithDistanceEvent.Raise(_maxYOnAir - _body.Position().y);
}
