// A weapon in the hands that the local player sees. It decides nothing: it turns the weapon's events and the player's
// movement into animation parameters.
#pragma once

#include "engine/animation/Animator.h"
#include "game/weapons/core/models/WeaponModel.h"

class Ammo;
class CharacterSkinSetterFPS;
class WeaponOwner;

class WeaponModelFPS : public WeaponModel {
public:
    /// A part, such as a visible cartridge, that is shown while at least this much ammunition is left.
    struct AmmoData {
        engine::Ref<engine::SceneObject> obj;
        int minAmount = 0;
    };
    struct AmmoDetails {
        std::vector<AmmoData> _main;
        std::vector<AmmoData> _reserve;
    };

    // Set by the scene
    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::SceneObject> cameraWeaponAnimation;  ///< the view turns as the animations turn this
    engine::Ref<CharacterSkinSetterFPS> _skinSetter;
    AmmoDetails _ammo;

    void Init(Weapon& weapon) override;
    void SetActiveDrop(bool enabled) override;
    void SetPlayerSkin(const std::string& skinKey);
    bool IsReloading() const;

    // How the player moves
    void SetMoveState(bool isMove);
    /// Each component is rounded, halves to the even neighbour.
    void SetRelativeMoveDirection(engine::Vector2 direction);
    void SetMoveSpeed(float speed) { _targetMoveSpeed = speed; }
    void SetRunBlend(float blend) { _runBlend = blend; }
    /// Ignored while the model is inactive.
    void SetGround(bool enabled);

    void OnEnable() override;
    void OnUpdate() override;

protected:
    virtual void ChangeAmmo(const Ammo& ammo);
    /// Casts the weapon to the model's expected kind. Logs and returns null on a mismatch.
    template <class Kind>
    Kind* Expect(Weapon& weapon) const {
        auto* expected = dynamic_cast<Kind*>(&weapon);
        if (!expected) engine::Log::Info("No implementation has been created for this type");
        return expected;
    }
    /// Null for a weapon without ammunition.
    const Ammo* CurrentAmmo() const;

    // Weapon event bindings, which end with the model
    void TriggerOn(engine::Event<>& event, const char* trigger);
    void WriteOn(engine::Event<bool>& event, const char* flag);
    void FollowPreparing(WeaponOwner& weapon);
    /// Attacks come from the left and from the right in turn.
    void AlternateAttacks(WeaponOwner& weapon);

private:
    void ChangeAim(bool isAiming);
    void Restart();
    bool IsAnimated() const { return _animator->Object().IsActiveInHierarchy(); }

    engine::Vector2 _relativeMoveDirectionTarget{0};
    engine::Vector2 _relativeMoveDirection{0};
    float _targetMoveSpeed = 0;
    float _moveSpeed = 0;
    float _moveState = 0;  ///< the weight of walking
    float _runBlend = 0;
    bool _isGround = false;
    bool _isMove = false;
};
