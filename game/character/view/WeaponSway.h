// What makes the first-person weapon feel heavy: it lags behind the look, rolls with side steps, tilts in a fall, and
// kicks with each shot.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

class WeaponOwner;

/// Between the camera and the weapon models.
class WeaponSway : public engine::Component {
public:
    // Set by the scene
    float _smooth = 15;           ///< how fast it follows, as a fraction per second
    float _swayMultiplier = 5;    ///< degrees per unit of look
    float _offsetMultiplier = 5;  ///< metres per unit of look
    float _swingMultiplier = 5;   ///< degrees of roll at a full side step
    engine::Vector2 _maxVerticalSpeed{-10, 10};
    float _verticalRotateMultiplier = 3;  ///< degrees per metre a second
    float _verticalOffsetMultiplier = 0;  ///< millimetres per metre a second
    float _maxRotate = 5;                 ///< cap on accumulated look input
    float _rotateRessetrate = 0.5f;       ///< its decay rate, as a fraction per second

    /// When off, only the roll remains.
    void SetActive(bool isActive) { _isActive = isActive; }

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    void AddLook(const engine::Vector2& look);

    engine::Subscription _inputMotion;
    engine::Subscription _inputRotation;
    engine::Vector2 _inputRotate{0};
    float _inputMoveX = 0;
    bool _isActive = true;
};

class RecoilFromShot : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _recoilObj;
    float _time = 0.05f;                ///< of the kick and the return together
    engine::Vector3 _offset{0};         ///< the largest random displacement on each axis
    engine::Vector3 _rotate{-5, 0, 0};  ///< degrees

    /// Kicks with every attack of this gun.
    void Init(WeaponOwner& gun);
    /// Starts from rest, even if already playing.
    void PlayRecoil();
    void Reset() { _recoilObj->SetLocalPose(engine::Zero, engine::Identity); }

    void OnDisable() override { Reset(); }

private:
    engine::Routine Recoil();
    void Show(float kick);
};
