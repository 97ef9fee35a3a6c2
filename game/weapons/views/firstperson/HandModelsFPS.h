// The first-person models of what is swung, thrown or placed by hand.
#pragma once

#include "game/weapons/views/firstperson/WeaponModelFPS.h"

class MeleeModelFPS : public WeaponModelFPS {};

class MeleeStandardModelFPS : public MeleeModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class MeleeStandardAbilityModelFPS : public MeleeStandardModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class ChainsawModelFPS : public MeleeModelFPS {
public:
    void Init(Weapon& weapon) override;
};

class UtillityModelFPS : public WeaponModelFPS {};

class PlaceModelFPS : public UtillityModelFPS {
public:
    void Init(Weapon& weapon) override;
};

/// What was thrown is back in the hand with the animation event "A_TakeNext", if there is another.
class ThrowableModelFPS : public UtillityModelFPS {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _heldModel;

    void Init(Weapon& weapon) override;
    void OnEnable() override;
    bool OnAnimationEvent(std::string_view name, const engine::AnimationArgument& argument) override;

private:
    void TakeNext();
};

/// Leaves the hand as the throw begins.
class ThrowableGrenadeModelFPS : public ThrowableModelFPS {
public:
    void Init(Weapon& weapon) override;
};

/// Leaves the hand when the projectile is made.
class ThrowableProjectileModelFPS : public ThrowableModelFPS {
public:
    void Init(Weapon& weapon) override;
};
