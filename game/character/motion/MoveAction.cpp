/*
 * Works out the walking speed from input, crouching, surface, device and the multipliers added by
 * others. SetInput() records what the player wants, Update() turns that into the run state and
 * moves the blend, and Speed() reads the result, so it should be asked after Update().
 */
#include "game/character/motion/MoveAction.h"

#include "engine/Engine.h"
#include "engine/device/DeviceProfile.h"
#include "game/profile/DataBase.h"
#include "game/world/zones/SurfaceManager.h"

using namespace engine;

static constexpr float runBlendTime = 0.2f;  ///< seconds from walking to running

void MoveAction::SetInput(const InputMotion& input) {
    _direction = input.move;
    if (DataBase::PlayerData().settings.controlSettings.isToggleRun) {
        _isSprintEnabled ^= input.sprint.pressDown;
    } else {
        _isSprintEnabled = input.sprint.pressed;
    }
}

int MoveAction::AddSpeedCorrectionParameter(float multiplier) {
    int index = 0;
    // One above the highest id in use: with 0 and 2 present the next is 3, so it can't clash with
    // one still held.
    for (auto& parameter : _speedCorrectionParameters) index = std::max(index, parameter.index + 1);
    _speedCorrectionParameters.push_back({index, multiplier});
    return index;
}

void MoveAction::RemoveSpeedCorrectionParameter(int index) {
    std::erase_if(_speedCorrectionParameters, [&](auto& parameter) { return parameter.index == index; });
}

bool MoveAction::Update(bool isWalking, bool isCrouch) {
    const bool isMoving = isWalking && !Same(_direction, Vector2(0));
    // Standing still ends a toggled sprint, which then takes another press.
    if (isWalking && !isMoving) _isSprintEnabled = false;
    const bool mayRun = isMoving && !isCrouch;
    if (mayRun) {
        _targetRun = !DeviceProfile::Current().IsPhone() && SurfaceManager::Current() == SurfaceType::Normal &&
                     _isCanRun && _isSprintEnabled && _direction.y > 0;
    }
    // A full change takes 0.2 seconds, so a frame of 0.02 seconds moves the blend by 0.1.
    _runBlend = MoveTowards(_runBlend, _targetRun ? 1 : 0, Time::Delta() / runBlendTime);
    // The target keeps its last value while the body may not run, so it doesn't prove a run by
    // itself.
    const bool isRun = mayRun && _targetRun;
    return std::exchange(_isRun, isRun) != isRun;
}

float MoveAction::Speed(bool isCrouch) const {
    float speed = _moveSpeed;
    for (auto& parameter : _speedCorrectionParameters) speed *= parameter.multiplier;
    if (isCrouch) return speed * _moveSpeedCrouchMultiplier;
    if (SurfaceManager::Current() != SurfaceType::Normal) return speed;
    if (DeviceProfile::Current().IsPhone()) return _isCanRun ? speed * _rumSpeedMultiplierMobile : speed;
    // At half blend a multiplier of 1.35 counts as 1.175, which turns 3.3 m/s into about 3.88.
    return speed * Lerp(1, _rumSpeedMultiplierPc, _runBlend);
}
