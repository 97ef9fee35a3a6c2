// Fires only once its barrel has spun up, which attacking and aiming both do. A spinning barrel slows the player.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"
#include "game/world/zones/PlayerSpeedChanger.h"

namespace engine {
class AudioSource;
}

namespace WeaponSpace {

class Minigun : public Gun {
public:
    // Set by the scene
    engine::Ref<engine::AudioSource> _audioWarmingUp;

    // Both from 0 to 1.
    float AimingProgress() const { return _aimingProgress; }
    float WarmingUpProgress() const { return _warmingUpProgress; }

    void Show() override;
    void Hide() override;

    engine::Event<bool> OnSwitchAimingEvent;
    engine::Event<float> OnChangeAimingProgressEvent;
    engine::Event<bool> OnSwitchWarmingUpEvent;  ///< spins up or runs down

    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override { _speedChanger.Deactivate(); }

private:
    enum class AudioWarmingUpState { CooledDown = 0, HeatingUp = 1, Overheated = 2, CoolingDown = 3 };

    void Init(GunData& data) override;
    void ReadInput();
    bool Recharge(bool force) override;
    /// It reloads only when the player asks for it.
    void OnEndAfterAttack() override {}

    void StartAiming();
    void StopAiming();
    void SwitchWarmingUp(bool enabled);
    void TurnBarrel();
    void SetBarrelState(AudioWarmingUpState state);

    engine::Task<> AttackProcess(engine::CancellationToken token);
    void OnEndAttack();

    PlayerSpeedChanger _speedChanger;
    bool _isAiming = false;
    float _aimingProgress = 0;
    bool _isWarmingUp = false;
    float _warmingUpProgress = 0;
    AudioWarmingUpState _audioWarmingUpState = AudioWarmingUpState::CooledDown;
};

}  // namespace WeaponSpace
