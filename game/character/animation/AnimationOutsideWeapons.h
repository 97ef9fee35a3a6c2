// The animation of third-person bodies that carry weapons. Their controller has a clip for each thing that is done
// with a weapon, named "Weapon_" and the key; every weapon puts its own in their place.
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
    /// What the set lacks is as the controller has it; nothing of the last weapon stays.
    void SetWeaponAnimationSet(const std::vector<WeaponOutsideAnimation>& set);
};
