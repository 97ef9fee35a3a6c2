// Whether the local player's body stands on ground that carries it, and how deep it fell when it landed.
#pragma once

class MotionController;

class GroundController {
public:
    explicit GroundController(MotionController& body) : _body(body) {}

    /// Once per frame on foot and on ladders, after the body has moved.
    void UpdateGround();
    /// Tells who listens. The ground is not looked at again until the lock time has passed: a body that jumps has not
    /// left it yet.
    void SetIsGround(bool value, float lockTime = 0);
    bool IsGrounded() const { return _isGrounded; }
    /// In the air, and tells nobody.
    void Reset() { _isGrounded = false; }

private:
    bool StandsOnGround() const;

    MotionController& _body;
    bool _isGrounded = false;
    float _lockTimer = 0;
    float _maxYOnAir = 0;  ///< since the body left the ground
};
