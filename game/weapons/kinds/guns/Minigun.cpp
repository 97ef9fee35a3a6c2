/*
 * Drives a gun whose barrel has to reach full speed before it fires. Firing and aiming only set
 * the wish in _isWarmingUp; TurnBarrel moves _warmingUpProgress towards it in each update, and
 * AttackProcess holds its shots back until that value is 1. The player's speed and the barrel's
 * sounds follow from the barrel state. Input is read before the barrel turns, so a press takes
 * effect in the same frame.
 */
#include "game/weapons/kinds/guns/Minigun.h"

#include "engine/audio/AudioSource.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/core/modules/AttackRayModules.h"

using namespace engine;

namespace WeaponSpace {

void Minigun::Init(GunData& data) {
    _speedChanger.SetMultiplier(DataAs<GunMinigunData>().speedDefault);
    InitGun<AttackHitScanModule>(data);
}

void Minigun::Show() {
    Gun::Show();
    _speedChanger.Activate();
}

void Minigun::Hide() {
    // Drops only the wish to spin; the progress itself is left to TurnBarrel and OnDisable.
    SwitchWarmingUp(false);
    Gun::Hide();
    _speedChanger.Deactivate();
}

void Minigun::OnDisable() {
    // The calls below read the gun's data, so there is nothing to reset before it is there. The
    // barrel is then put to rest at once, not run down over several frames.
    if (!SharedData()) return;
    StopAiming();
    SwitchWarmingUp(false);
    SetBarrelState(AudioWarmingUpState::CooledDown);
    _warmingUpProgress = _aimingProgress = 0;
    OnChangeAimingProgressEvent.Raise(0);
}

void Minigun::OnUpdate() {
    ReadInput();
    if (_isAiming && _aimingProgress < 1) {
        _aimingProgress = MoveTowards(_aimingProgress, 1.0f, FrameShare(Setting<WSettings::Aiming>().enterTime));
        GetModule<AimingModule>()->SetAimingProgress(_aimingProgress);
        OnChangeAimingProgressEvent.Raise(_aimingProgress);
    }
    TurnBarrel();
}

void Minigun::ReadInput() {
    if (ReadReloadKey()) return;
    if (IsReady() && _input.attack.pressed) {
        if (IsEmpty()) {
            TryRecharge(false);
        } else {
            StartWeaponProcces({[this](auto token) { return AttackProcess(token); }, [this] { OnEndAttack(); }}, false);
        }
    }
    // One of the two runs in each such frame while the button stays as it is; the exchanged flags
    // limit their events to real changes.
    if (IsReady() || State() == WeaponState::Attacking) _input.altAction.pressed ? StartAiming() : StopAiming();
    ReadInspectKey();
}

bool Minigun::Recharge(bool force) {
    // StopAiming alone would leave the barrel spinning while the attack button is held.
    SwitchWarmingUp(false);
    StopAiming();
    return Gun::Recharge(force);
}

// Aiming

void Minigun::StartAiming() {
    // The module is tested first, so without one _isAiming stays false. An aim taken up again
    // continues from the module's progress, for example from 0.4, and does not jump back to 0.
    if (auto* aiming = GetModule<AimingModule>(); aiming && !std::exchange(_isAiming, true)) {
        _aimingProgress = std::min(aiming->AimingProgress(), 0.999f);  // short of 1, so that the aim is switched on
        OnSwitchAimingEvent.Raise(true);
    }
    SwitchWarmingUp(true);
}

void Minigun::StopAiming() {
    if (std::exchange(_isAiming, false)) OnSwitchAimingEvent.Raise(false);
    SwitchAiming(false);
    // The barrel has two reasons to spin, so ending one must respect the other. OnEndAttack makes
    // the same check for the aim button.
    if (!_input.attack.pressed) SwitchWarmingUp(false);
}

// The barrel

void Minigun::SwitchWarmingUp(bool enabled) {
    if (std::exchange(_isWarmingUp, enabled) == enabled) return;
    ChangeOutputInfo(0, enabled);
    Data().autoAttackProfile.ActivateProfile(enabled);
    OnSwitchWarmingUpEvent.Raise(enabled);
}

void Minigun::TurnBarrel() {
    using enum AudioWarmingUpState;
    // The share of the warm-up that this frame covers: at 2 seconds and 0.02 seconds a frame it is
    // 0.01, so about 100 frames lead to full speed.
    const float step = FrameShare(DataAs<GunMinigunData>().warmingUpTime);
    _warmingUpProgress = MoveTowards(_warmingUpProgress, _isWarmingUp ? 1.0f : 0.0f, step);
    if (_warmingUpProgress >= 1) return SetBarrelState(Overheated);
    if (_warmingUpProgress <= 0) return SetBarrelState(CooledDown);
    SetBarrelState(_isWarmingUp ? HeatingUp : CoolingDown);
}

void Minigun::SetBarrelState(AudioWarmingUpState state) {
    using enum AudioWarmingUpState;
    if (std::exchange(_audioWarmingUpState, state) == state) return;
    const auto& data = DataAs<GunMinigunData>();
    // Comes before the check for a sound source, so the slowdown works without one. It lasts until
    // the barrel stands still, running down included.
    _speedChanger.SetMultiplier(state == CooledDown ? data.speedDefault : data.speedAttaking);
    if (!_audioWarmingUp) return;

    // The barrel can reverse at any point, so these sounds start where its speed matches.
    auto playFrom = [&](std::string_view key, float share) {
        // Turns the share into a play time. If ChangeAudio returns 4 and the progress is 0.25, the
        // start sound begins at 1 and the stop sound, which opens at full speed, at 3.
        _audioWarmingUp->SetPlayTime(share * ChangeAudio(_audioWarmingUp, key, false));
    };
    switch (state) {
        case CooledDown: _audioWarmingUp->Stop(); break;
        case HeatingUp: playFrom("WarmingUpStart", _warmingUpProgress); break;
        case Overheated: ChangeAudio(_audioWarmingUp, "WarmingUpLoop", true); break;
        case CoolingDown: playFrom("WarmingUpStop", 1 - _warmingUpProgress); break;
    }
}

// Firing

Task<> Minigun::AttackProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    SwitchWarmingUp(true);
    while (_input.attack.pressed) {
        // The pause is counted frame by frame, so that releasing the button or running empty ends
        // the process at once. It also comes before the first shot.
        for (float cycle = 0; cycle < 1; cycle += FrameShare(PauseAfterAttack())) {
            co_await NextFrame(token);
            if (!_input.attack.pressed || IsEmpty()) co_return;
        }
        OutputStartAttak();
        co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
        // Too slow a barrel costs no round; the loop goes through another pause and tries again.
        if (_warmingUpProgress < 1 || IsEmpty()) continue;
        MakeAttack();
        _ammo.RemoveMain(1);
        PlaySpecialAudio("Attack");
    }
}

void Minigun::OnEndAttack() {
    RemoveRunBlocker("Attacking");
    if (!_input.altAction.pressed) SwitchWarmingUp(false);
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

}  // namespace WeaponSpace
