// Weapons as they are seen from outside, in a character's hand: other players', dummies', and the local player's own in
// the third-person view.
#pragma once

#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/weapons/core/models/WeaponModel.h"

namespace engine {
class ParticleSystem;
}  // namespace engine

enum class ArmSide : int32_t { Right = 0, Left = 1 };

class WeaponModelTPS : public WeaponModel {
public:
    // Set by the scene
    ArmSide arm = ArmSide::Right;
    std::vector<AnimationOutsideWeapons::WeaponOutsideAnimation> animationSet;  ///< of the character who holds it
    std::string _audioKeyDraw;
    std::string _audioKeyAttack;
    std::string _audioKeyReload;

    /// Makes the catalogue's model of the weapon in the hand that it asks for. None when there is no such model.
    static engine::Ref<WeaponModelTPS> Create(WeaponKey key, engine::SceneObject& leftHand,
                                              engine::SceneObject& rightHand);

    void Init(Weapon& weapon) override;
    /// Its colliders are on only while it is dropped.
    void SetActiveDrop(bool enabled) override;
    /// For a holder who is revived.
    virtual void Reset() {}

    void OnCreate() override { SetActiveDrop(IsDroped()); }
};

class FistsModelOutside : public WeaponModelTPS {};

/// Gone from the hand once it is thrown, until the next one is taken.
class ThrowableModelTPS : public WeaponModelTPS {
public:
    void Init(Weapon& weapon) override;

    void OnEnable() override { _emptyUntil = 0; }
    void OnLateUpdate() override;

private:
    double _emptyUntil = 0;
};

/// Flashes with each shot.
class GumModelTPS : public WeaponModelTPS {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _shotParticle;

    void Init(Weapon& weapon) override;
};

class GunStandardModelTPS : public GumModelTPS {};

/// Its rocket is gone from the last shot until the reload has put a new one in.
class RPGModelTPS : public GumModelTPS {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _bulletModel;

    void Init(Weapon& weapon) override;
    void Reset() override;
    void OnDisable() override { _ctsReload.Cancel(); }

private:
    void SetRockets(int count);
    engine::Task<> ShowBulletAfterReload();

    int _rockets = 0;  ///< in the magazine; counted here, since other players aren't told
    engine::CancellationSource _ctsReload;
};
