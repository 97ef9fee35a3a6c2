/*
 * Moves the weapon in two separate ways. WeaponSway gathers look and side-step input from events,
 * then in the late update eases the weapon's local pose towards a target built from them and the
 * vertical speed. RecoilFromShot plays a short routine on its own object for each attack, and puts
 * it back to rest at the end or when disabled.
 */
#include "game/character/view/WeaponSway.h"

#include "engine/math/Random.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/GameStateController.h"
#include "game/input/InputListeneer.h"
#include "game/profile/DataBase.h"
#include "game/profile/PlayerSettings.h"
#include "game/weapons/core/WeaponOwner.h"

using namespace engine;

void WeaponSway::OnEnable() {
    _inputMotion = InputListeneer::OnUpdateInputMotion().Subscribe([this](auto& input) { _inputMoveX = input.move.x; });
    _inputRotation = InputListeneer::OnUpdateInputRotation().Subscribe([this](auto& input) { AddLook(input.rotate); });
}

void WeaponSway::OnDisable() {
    _inputMotion.End();
    _inputRotation.End();
    _inputMoveX = 0;  // otherwise the input release would be missed
}

void WeaponSway::AddLook(const Vector2& look) {
    const auto control = GameStateController::Instance();
    // Look input counts only while the controls are free; without a state controller it counts as
    // well.
    if (control && control->State() != ControlState::Free) return;
    const float sensitivity = DataBase::PlayerData().settings.controlSettings.mouseSensitivity;
    // The negative divisor turns the weapon against the look: a look of 3 at sensitivity 2 adds
    // -2. The sum stays within _maxRotate either way.
    _inputRotate = glm::clamp(_inputRotate + look * sensitivity / -3.f, -_maxRotate, _maxRotate);
}

void WeaponSway::OnLateUpdate() {
    SceneObject& weapon = Object();
    // The part of the remaining distance covered in this frame: 15 at 0.02 seconds gives 0.3.
    const float share = _smooth * Time::Delta();
    const Quaternion roll = AngleAxis(_inputMoveX * _swingMultiplier, Forward);
    if (_isActive) {
        const auto player = PlayerComponents::Instance();
        const float rise = std::clamp(player ? player->_ownerController->MotionIndicators().SpeedVertical() : 0,
                                      _maxVerticalSpeed.x, _maxVerticalSpeed.y);
        // The x part turns about the Right axis and the y part about Up, which is why the position
        // below takes them crosswise: y moves the weapon sideways and x moves it vertically.
        const Vector2 sway = _inputRotate * _swayMultiplier, offset = _inputRotate * _offsetMultiplier;
        const Quaternion rotation = AngleAxis(sway.x, Right) * AngleAxis(sway.y, Up) * roll *
                                    AngleAxis(_verticalRotateMultiplier * rise, Right);
        // The factor 0.001 turns millimetres into metres: a multiplier of 2 at a fall of 10 metres
        // a second lifts the weapon by 0.02.
        const Vector3 position{offset.y, offset.x - 0.001f * _verticalOffsetMultiplier * rise, 0};
        weapon.SetLocalPose(Lerp(weapon.LocalPosition(), position, share),
                            Slerp(weapon.LocalRotation(), rotation, share));
    } else {
        weapon.SetLocalPose(Slerp(weapon.LocalPosition(), Zero, share), Slerp(weapon.LocalRotation(), roll, share));
    }
    // Decays after use, also while inactive, so the weapon drifts back to the centre once the look
    // input stops.
    _inputRotate = Lerp(_inputRotate, Vector2(0), _rotateRessetrate * Time::Delta());
}

void RecoilFromShot::Init(WeaponOwner& gun) {
    gun.OnAttackEvent.Subscribe(*this, [this] { PlayRecoil(); });
}

void RecoilFromShot::PlayRecoil() {
    // Ends a kick still playing, so that two routines never write the same pose.
    StopAllRoutines();
    if (IsActiveAndEnabled()) StartRoutine(Recoil());
}

Routine RecoilFromShot::Recoil() {
    for (const bool isKick : {true, false}) {
        // Each half lasts _time / 2. With 0.05 and frames of 0.01 seconds, t grows by 0.4: the
        // kick shows 0, 0.4, 0.8 and the return 1, 0.6, 0.2. The return starts at 1, so the full
        // kick is seen even when one frame outlasts a half.
        for (float t = 0; t < 1; t += Time::Delta() / (_time / 2)) {
            Show(isKick ? t : 1 - t);
            co_yield {};
        }
    }
    // The last step of the return need not be 0, so the rest pose is set outright.
    Reset();
}

void RecoilFromShot::Show(float kick) {
    Vector3 offset;
    // Drawn anew for each frame, so the position shakes while the rotation swings smoothly.
    for (int axis = 0; axis < 3; ++axis) offset[axis] = _offset[axis] * Random::Shared().Range(-1.f, 1.f);
    _recoilObj->SetLocalPose(offset * kick, Euler(_rotate * kick));
}
