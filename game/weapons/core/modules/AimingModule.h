// Aiming down the sights: a mode that switches at once, and a progress that follows it.
#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "game/input/InputRecords.h"
#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/core/modules/WeaponModule.h"

class AimingModule : public WeaponModule {
public:
    explicit AimingModule(const WSettings::Aiming& aiming) : _aiming(aiming) {}

    bool IsAiming() const { return _isAiming; }
    /// From the hip (0) to fully aimed (1).
    float AimingProgress() const { return _aimingProgress; }

    /// Once per frame. The button is held or toggles, as the player's settings say.
    void SwitchAutoAiming(const InputButton& button);
    /// The progress follows over the setting's time, from its current value.
    void SwitchAutoAiming(bool enabled);
    /// For weapons that move the progress themselves. Anything above 0 is aiming.
    void SetAimingProgress(float progress);

    void SetOwner(WeaponOwner& weapon) override;
    void OnWeaponHide() override;

    engine::Event<> OnChange;  ///< after OnChangeProgress
    engine::Event<bool> OnSwitchAiming;
    engine::Event<float> OnChangeProgress;
    engine::Event<float, float> OnSwitchZoomScaleEvent;  ///< the zoom to reach, and in what time

private:
    void SwitchAiming(bool enabled);
    void SetProgress(float progress);
    void ShowCrosshairInScope(bool isVisible) const;
    engine::Task<> MoveProgress(float target, float duration, engine::CancellationToken token);

    WSettings::Aiming _aiming;
    bool _isAiming = false;
    float _aimingProgress = 0;
    engine::CancellationSource _autoAimingRoutine;
};
