// How fast the local player's body walks: crouched, running, in water, and slowed or sped up by whatever it carries or
// walks through.
#pragma once

#include "game/input/InputRecords.h"

#include <vector>

class MoveAction {
public:
    // Set by the scene
    float _moveSpeed = 3.3f;  ///< metres per second
    float _moveSpeedCrouchMultiplier = 0.7f;
    float _rumSpeedMultiplierPc = 1.35f;
    float _rumSpeedMultiplierMobile = 1.25f;  ///< all the time, while running is allowed

    void SetInput(const InputMotion& input);
    void SetRunEnabled(bool enabled) { _isCanRun = enabled; }

    /// All of them multiply the speed. Returns an id for removing it, which may be reused afterwards.
    int AddSpeedCorrectionParameter(float multiplier);
    void RemoveSpeedCorrectionParameter(int index);

    /// Once per frame. Returns whether the body has begun to run or stopped.
    bool Update(bool isWalking, bool isCrouch);
    float Speed(bool isCrouch) const;
    bool IsRun() const { return _isRun; }
    /// From walking (0) to running (1).
    float RunBlend() const { return _runBlend; }
    void ChangeRunBlend(float value) { _runBlend = value; }

private:
    struct SpeedCorrectionParameter {
        int index;
        float multiplier;
    };

    engine::Vector2 _direction{0};
    bool _isSprintEnabled = false;
    bool _isCanRun = true;
    bool _isRun = false;
    bool _targetRun = false;
    float _runBlend = 0;
    std::vector<SpeedCorrectionParameter> _speedCorrectionParameters;
};
