// The first-person models of what shoots: which events of each kind of gun set which animation parameters.
#pragma once

#include "game/weapons/views/firstperson/WeaponModelFPS.h"

namespace engine {
class ParticleSystem;
}
class MinigunAiming;
class RecoilFromShot;
class ShellEjector;
class SniperRifleScope;

/// Reloads.
class GumModelFPS : public WeaponModelFPS {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> shotParticle;

    void Init(Weapon& weapon) override;

protected:
    /// The kick and the flash.
    virtual void Attack();
};

class GunStandardModelFPS : public GumModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class RifleModel : public GunStandardModelFPS {};
class EnergyRifleModelFPS : public GunStandardModelFPS {};

class GrenadeLauncherModelFPS : public GunStandardModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class Remington870Model : public GunStandardModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class SawnOffModel : public GunStandardModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class SniperRifleModel : public GunStandardModelFPS {
public:
    // Set by the scene
    engine::Ref<SniperRifleScope> _scope;

    void Init(Weapon& weapon) override;
};

class RPGModel : public GunStandardModelFPS {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _bulletModel;  ///< the rocket in the tube

    void Init(Weapon& weapon) override;
    void OnSwitchActiveHandler(bool enabled) override;
    bool OnAnimationEvent(std::string_view name, const engine::AnimationArgument& argument) override;

private:
    void Attack() override;
};

class RevolverModel : public GumModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class MinigunModel : public GumModelFPS {
public:
    // Set by the scene
    engine::Ref<RecoilFromShot> _recoilFromShot;
    engine::Ref<MinigunAiming> _aiming;
    engine::Ref<ShellEjector> _shellEjector;
    engine::Ref<engine::SceneObject> _barrel;
    float _barrelRotationSpeed = 20;  ///< degrees in each frame, at full spin

    void Init(Weapon& weapon) override;
    void OnUpdate() override;
};

class BowModelFPS : public GumModelFPS {
public:
    void Init(Weapon& weapon) override;
    void OnUpdate() override;
};

class SlingshotModelFPS : public GumModelFPS {
public:
    void Init(Weapon& weapon) override;
    void OnUpdate() override;
};

class PortalGunModelFPS : public WeaponModelFPS {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _shotVFX;

    void Init(Weapon& weapon) override;
};
