// The local player's weapon models in the first-person view. Passes the player's movement to the visible one.
#pragma once

#include "game/weapons/core/models/WeaponModelController.h"

class CameraWeaponAnimationRotation;
class OwnerController;
class WeaponModelFPS;

class WeaponFPSController : public WeaponModelController {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _weaponContainer;
    engine::Ref<OwnerController> _ownerController;
    engine::Ref<CameraWeaponAnimationRotation> _cameraWeaponAnimationRotation;
    float _moveSpeedMultiplier = 0.3f;  ///< converts player speed to walk animation speed

    engine::Ref<WeaponModel> CreateWeapon(const WeaponId& id) override;
    void Init(Weapon& weapon) override;
    void Clear() override;
    void Die() override;
    void Revive() override;
    void SetPlayerSkin(const std::string& skinKey) override;
    /// The one that the profile names, until it is changed here.
    const std::string& CurrentPlayerSkinKey() const;

    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnSwitchModel(WeaponModelFPS& model, bool isShown);
    void UpdateGround();

    std::vector<engine::Ref<WeaponModelFPS>> _weapons;
    engine::Ref<WeaponModelFPS> _currentWeapon;  ///< shown last
    std::string _currentPlayerSkinKey;
    engine::Subscription _ground;
    float _runBlend = 0;
};
