// One attack of the local player: its damage and its results.
#pragma once

#include "engine/core/Event.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/WeaponKey.h"

class HitBox;
class HitBoxesOwner;

/// One hit on one body.
struct AttackResult {
    Damage damage;
    engine::Vector3 position{0};  ///< the attack's origin
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;

    float DamageValue() const { return damage.value; }
};

namespace WeaponSpace {

struct HitOverlap;

/// The kind of body part that a hit box stands for.
enum class HitType { Normal = 0, Vulnerability = 1, Resist = 2 };

/// Belongs to one shot, blow or blast, so a bullet may change its damage on the way.
class Attack {
public:
    static constexpr float dmgResistCoeff = 0.75f;  ///< where a body resists

    Attack() = default;
    Attack(int32_t dmg, float dmgCritCoeff, WeaponKey weaponKey, const engine::Vector3& startAttackPoint)
        : dmg(dmg), dmgCritCoeff(dmgCritCoeff), weaponKey(weaponKey), startAttackPoint(startAttackPoint) {}
    Attack(const Attack&) = delete;

    int32_t dmg = 0;
    float dmgCritCoeff = 1;
    WeaponKey weaponKey = WeaponKey::None;
    engine::Vector3 startAttackPoint{0};

    void SetDmg(int32_t value) { dmg = value; }
    /// Added unscaled by the next DealDamage alone. Replaces an earlier bonus.
    void AddOneTimeFixedBonusDamage(int32_t bonus) { _oneTimeFixedBonusDamage = std::max(bonus, 0); }

    /// The attack's current values, for callers that apply it to a body themselves.
    AttackResult Result(bool isCrit, DamageType type) const {
        return {{isCrit ? dmgCritCoeff * dmg : dmg, isCrit}, startAttackPoint, weaponKey, type};
    }

    /// forceCrit marks the hit as critical without multiplying it.
    void DealDamage(const HitBox& hitBox, const engine::Vector3& from, bool forceCrit = false);
    void DealDamage(HitBoxesOwner& owner, const engine::Vector3& from, HitType type, bool forceCrit = false);
    /// A blast. The local player takes playerDamageCoeff of it; with playerCrit, of its critical damage at any
    /// distance.
    void DealDamage(const HitOverlap& hit, const engine::Vector3& from, HitType type, const engine::Curve& falloff,
                    float playerDamageCoeff, bool forceCrit = false, bool playerCrit = false);

    // For each body that took the hit, in this order.
    engine::Event<> OnHitEvent;
    engine::Event<const AttackResult&> OnHitAttackEvent;

private:
    Damage DamageTo(HitType type, bool forceCrit) const;
    AttackResult ResultOf(Damage damage, const engine::Vector3& from) const;
    void Deal(HitBoxesOwner& owner, const AttackResult& result) const;

    int32_t _oneTimeFixedBonusDamage = 0;
};

using AttackPtr = std::shared_ptr<Attack>;

}  // namespace WeaponSpace
