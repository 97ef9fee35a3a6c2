// Flies its object by the game's own controls, for screenshots: E and Q go up and down, the wheel sets the speed, and
// Escape releases the mouse. The player's body leaves the scene.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/inhouse/MinMax.h"

class FreeCameraController : public engine::Component {
public:
    // Set by the scene
    float _maxSpeed = 8;  ///< metres per second
    float _mouseSensitivity = 1;
    float _sprintMultiplier = 2.5f;
    float _scrollSpeedStep = 1;
    float _accelerationTime = 0.15f;
    float _decelerationTime = 0.2f;
    float _rotationSmoothTime = 0.08f;
    MinMax _pitchLimits{-89, 89};

    void SpeedAdjust();

    void OnStart() override;
    void OnUpdate() override;

private:
    void Rotate();
    void Move();

    engine::Vector3 _currentVelocity{0};
    engine::Vector3 _velocityRef{0};
    float _angleX = 0, _angleY = 0;  ///< target pitch and yaw
    float _angleVelocityX = 0, _angleVelocityY = 0;
};
