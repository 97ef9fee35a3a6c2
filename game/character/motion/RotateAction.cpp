/*
 * Adds look input to a target whose pitch is limited. The view takes the target over at once, or
 * on phones glides towards it.
 */
#include "game/character/motion/RotateAction.h"

#include "engine/Engine.h"
#include "engine/device/DeviceProfile.h"
#include "game/profile/DataBase.h"

using namespace engine;

float RotateAction::ClampPitch(float pitch) const { return std::clamp(pitch, _rotateClampHead.x, _rotateClampHead.y); }

void RotateAction::Update() {
    const bool isPhone = DeviceProfile::Current().IsPhone();
    if (!Same(_input.rotate, Vector2(0))) {
        const float sensitivity = DataBase::PlayerData().settings.controlSettings.mouseSensitivity;
        _targetRotation += _input.rotate * ((isPhone ? 2 : 1) * sensitivity * _rotationSensitivityMultiplier);
        // Limiting the target itself keeps excess input from piling up, so turning back works
        // immediately.
        _targetRotation.x = ClampPitch(_targetRotation.x);
    }
    _rotation = isPhone ? Lerp(_rotation, _targetRotation, _rotationLerpMobile * Time::Delta()) : _targetRotation;
}

void RotateAction::ApplyAutoRotation(const Vector2& delta) {
    const Vector2 rotation{ClampPitch(_rotation.x + delta.x), _rotation.y + delta.y};
    // Adds only what the limit let through, so view and target shift alike: at pitch 84 with a
    // limit of 85, a delta of 3 adds 1.
    _targetRotation += rotation - _rotation;
    _targetRotation.x = ClampPitch(_targetRotation.x);
    _rotation = rotation;
}
