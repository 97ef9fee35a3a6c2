// Animates third-person bodies that carry weapons. The controller has one clip per weapon action, named "Weapon_" plus
// the key; each weapon overrides these with its own.
#pragma once

#include "engine/text/EnumNames.h"
#include "game/character/animation/AnimationOutside.h"

#include <vector>

class AnimationOutsideWeapons : public AnimationOutside {
public:
    enum class AnimationKey { Attack1 = 0, Draw = 1, Idle = 2, Reload = 3, Attack2 = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationKey, Attack1, Draw, Idle, Reload, Attack2)

    struct WeaponOutsideAnimation {
        AnimationKey key;
        engine::AnimationClipPtr clip;
    };

    void Attack(int attackId);
    void SetAttackHold(bool isHold);
    void Recharge();
    void SetUseGun(bool enabled);
    void ChangeWeapon();
    /// Clips missing from the set revert to the controller's defaults, not the previous weapon's.
    void SetWeaponAnimationSet(const std::vector<WeaponOutsideAnimation>& set);
};
