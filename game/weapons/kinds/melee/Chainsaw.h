// A melee weapon on fuel. Holding the second button runs the saw: the player is faster and cuts whatever is in front,
// until the fuel is gone. It comes back with time.
#pragma once

#include "game/weapons/kinds/melee/Melee.h"

namespace engine {
class AudioSource;
}

namespace WeaponSpace {

class Chainsaw : public MeleeStandard, public IHaveAmmo {
public:
    // Set by the scene
    engine::Ref<engine::AudioSource> _audioWarming;

    /// The fuel, in whole units.
    ::Ammo& Ammo() override { return _fuel; }

    void Show() override;
    void Hide() override;
    void Die() override;
    void Reset() override;

    engine::Event<> OnStartAttackRunEvent;
    engine::Event<> OnEndAttackRunEvent;

    void OnUpdate() override;
    void OnDestroy() override { _speedChanger.Deactivate(); }

private:
    void Init(MeleeData& data) override;
    void StartAttack() override;
    void ReadAltButton() override;

    engine::Task<> AttackRunProcess(engine::CancellationToken token);
    void OnEndAttackRun();

    void RecoverAmmo();
    void ConsumeAmmo(float elapsed);

    /// Plays one sound and then loops another, which starts `overlap` seconds early.
    engine::Task<> PlayEngine(std::string once, std::string looped, float overlap);

    ::Ammo _fuel;
    float _ammoRemainder = 0;  ///< the fraction of a unit: negative while burning, positive while recovering
    double _ammoRecoveryStartTime = 0;
    double _lastAmmoUpdateTime = 0;
    bool _isRunAttacking = false;
    PlayerSpeedChanger _speedChanger;
    engine::CancellationSource _ctsAudio;
};

}  // namespace WeaponSpace
