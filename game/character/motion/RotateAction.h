// The local player's look angles: pitch (x) and yaw (y), in degrees.
#pragma once

#include "game/input/InputRecords.h"

class RotateAction {
public:
    // Set by the scene
    engine::Vector2 _rotateClampHead{-85, 85};  ///< head pitch limits
    float _rotationLerpMobile = 20;             ///< how fast the view follows the finger, as a fraction per second

    void SetInput(const InputRotation& input) { _input = input; }
    /// For zoomed views, which turn slower.
    void SetSensitivityMultiplier(float multiplier) { _rotationSensitivityMultiplier = multiplier; }

    /// Once per frame.
    void Update();
    /// Aim assist; adds to what the player does.
    void ApplyAutoRotation(const engine::Vector2& delta);
    void SetRotation(const engine::Vector2& rotation) { _rotation = _targetRotation = rotation; }
    const engine::Vector2& Rotation() const { return _rotation; }

private:
    float ClampPitch(float pitch) const;

    engine::Vector2 _rotation{0};
    engine::Vector2 _targetRotation{0};  ///< what the player asks for
    InputRotation _input;
    float _rotationSensitivityMultiplier = 1;
};
