// Drives a remote body's animation and sounds from its observed motion: steps, falls and jumps are not replicated.
#pragma once

#include "engine/tasks/Task.h"
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/world/audio/RemoteSoundsController.h"

class AnimationControllerRemote : public engine::Component {
public:
    // Set by the scene. An AnimationOutsideWeapons is on the same object.
    engine::Ref<engine::SceneObject> _rotateBody;  ///< whose forward and right the steps follow
    engine::Ref<RemoteSoundsController> _soundsController;

    void ChangeCrouch(bool enabled);
    void ChangeClimbing(bool enabled);

    void SetUseGun(bool enabled) { _animation->SetUseGun(enabled); }
    void Recharge() { _animation->Recharge(); }
    void ChangeWeapon() { _animation->ChangeWeapon(); }
    void Attack(int attackId) { _animation->Attack(attackId); }
    void SetAttackHold(bool isHold) { _animation->SetAttackHold(isHold); }
    void SetWeaponAnimationSet(const std::vector<AnimationOutsideWeapons::WeaponOutsideAnimation>& set) {
        _animation->SetWeaponAnimationSet(set);
    }

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnPhysicsStep() override;

private:
    void SetGround(bool isGround);
    engine::Task<> JumpIfRising();

    engine::Ref<AnimationOutsideWeapons> _animation;
    engine::Vector3 _lastPosition = engine::Zero;
    bool _isGround = false;
    bool _isClimbing = false;
    bool _isFalling = false;
    float _maxYOnAir = 0;  ///< since the body left the ground
};
