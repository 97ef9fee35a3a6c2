/*
 * Keeps a mode that flips at once and a progress between 0 and 1 that catches up with it. The
 * progress is moved either by a task that steps it once per frame or directly by the weapon. Both
 * routes report through the same two private setters, and each first cancels a task that still
 * runs, so only one source moves the progress at a time.
 */
#include "game/weapons/core/modules/AimingModule.h"

#include "engine/device/DeviceProfile.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/models/Crosshair.h"
#include "game/weapons/kinds/guns/Gun.h"

using namespace engine;

void AimingModule::SetOwner(WeaponOwner& weapon) {
    WeaponModule::SetOwner(weapon);
    if (auto* gun = dynamic_cast<WeaponSpace::Gun*>(&weapon)) {
        gun->OnStartRechargeEvent.Subscribe(weapon, [this] { SwitchAutoAiming(false); });
    }
}

void AimingModule::OnWeaponHide() {
    // SetAimingProgress clears the mode but leaves the crosshair alone, so the crosshair has to
    // come back first.
    if (_isAiming) ShowCrosshairInScope(true);
    SetAimingProgress(0);
}

void AimingModule::SwitchAutoAiming(const InputButton& button) {
    // On a touch screen it is the button itself that toggles.
    const bool toggles =
        !DeviceProfile::Current().IsPhone() && DataBase::PlayerData().settings.controlSettings.isToggleAim;
    // A toggle flips on the press: aiming with pressDown gives false, aiming without it stays
    // true.
    SwitchAutoAiming(toggles ? _isAiming != button.pressDown : button.pressed);
}

void AimingModule::SwitchAutoAiming(bool enabled) {
    // The button calls this every frame; without the early return the task would restart each
    // time.
    if (_isAiming == enabled || !Owner().IsAlive()) return;
    SwitchAiming(enabled);
    _autoAimingRoutine.Cancel();
    _autoAimingRoutine = CancellationSource::Linked({Owner().LifetimeToken()});
    MoveProgress(enabled, enabled ? _aiming.enterTime : _aiming.exitTime, _autoAimingRoutine.Token()).Forget();
    ShowCrosshairInScope(!enabled);
}

void AimingModule::SetAimingProgress(float progress) {
    progress = std::clamp(progress, 0.0f, 1.0f);
    SwitchAiming(progress != 0);
    _autoAimingRoutine.Cancel();
    SetProgress(progress);
}

void AimingModule::SwitchAiming(bool enabled) {
    if (std::exchange(_isAiming, enabled) == enabled) return;
    OnSwitchAiming.Raise(enabled);
    OnSwitchZoomScaleEvent.Raise(enabled ? _aiming.zoomScale : 1, enabled ? _aiming.enterTime : _aiming.exitTime);
}

void AimingModule::SetProgress(float progress) {
    _aimingProgress = progress;
    OnChangeProgress.Raise(progress);
    OnChange.Raise();
}

void AimingModule::ShowCrosshairInScope(bool isVisible) const {
    auto crosshairs = CrosshairSwitcher::Instance();
    if (crosshairs && _aiming.hideCrosshairOnAiming) crosshairs->SetVisibleInScope(isVisible);
}

/// The token ends it with the weapon, so it never resumes into a module that is gone.
Task<> AimingModule::MoveProgress(float target, float duration, CancellationToken token) {
    if (_aimingProgress != target) SetProgress(_aimingProgress);
    while (_aimingProgress != target) {
        co_await NextFrame(token);
        // The loop ends on exact equality, so the last step has to land on the target itself.
        SetProgress(MoveTowards(_aimingProgress, target, FrameShare(duration)));
    }
}
