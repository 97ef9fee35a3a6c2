// Whether the local player's body is on walkable ground, and how far it fell on landing.
#pragma once

class MotionController;

class GroundController {
public:
    explicit GroundController(MotionController& body) : _body(body) {}

    /// Once per frame on foot and on ladders, after the body has moved.
    void UpdateGround();
    /// Notifies listeners. Ground checks pause for the lock time, because a jumping body has not left the ground yet.
    void SetIsGround(bool value, float lockTime = 0);
    bool IsGrounded() const { return _isGrounded; }
    /// Sets airborne without raising events.
    void Reset() { _isGrounded = false; }

private:
    bool StandsOnGround() const;

    MotionController& _body;
    bool _isGrounded = false;
    float _lockTimer = 0;
    float _maxYOnAir = 0;  ///< since the body left the ground
};
