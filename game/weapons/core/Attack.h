// One attack of the local player: what it does to those it hits, and what came of it.
#pragma once

#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/WeaponKey.h"

struct AttackResult {
    Damage damage;
    engine::Vector3 position{0};  ///< that the attack came from
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;
};

namespace WeaponSpace {

struct Attack {
    int32_t dmg = 0;
    float dmgCritCoeff = 1;
    WeaponKey weaponKey = WeaponKey::None;
    engine::Vector3 startAttackPoint{0};

    /// For each body that took the hit.
    engine::Event<const AttackResult&> OnHitAttackEvent;
};

}  // namespace WeaponSpace
