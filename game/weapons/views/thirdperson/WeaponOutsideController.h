// The local player's weapon models in the third-person view, and the arm movements that go with them.
#pragma once

#include "game/weapons/core/models/WeaponModelController.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

class WeaponOwner;

class WeaponWeaponOitsideControllerController : public WeaponModelController {
public:
    // Set by the scene
    engine::Ref<AnimationOutsideWeapons> _animation;
    engine::Ref<engine::SceneObject> _weaponContainerL;
    engine::Ref<engine::SceneObject> _weaponContainerR;

    engine::Ref<WeaponModel> CreateWeapon(const WeaponId& id) override;
    void Init(Weapon& weapon) override;
    void Clear() override;
    void Die() override;
    void Revive() override;

private:
    std::vector<engine::Ref<WeaponOwner>> _subscribedWeapons;
    std::vector<engine::Subscription> _subscriptions;
    std::vector<engine::Ref<WeaponModelTPS>> _weapons;
    engine::Ref<WeaponModelTPS> _currentWeapon;  ///< shown last
};
