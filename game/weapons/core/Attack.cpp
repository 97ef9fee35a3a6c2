/*
 * Turns the attack's current numbers into one result per body: the body part picks the damage, the
 * one-time bonus is added, and the body may accept or refuse the hit. All bodies of one call share
 * the bonus, so it is cleared only after the last of them, even if none took the hit.
 */
#include "game/weapons/core/Attack.h"

#include "game/character/OwnerShooterController.h"
#include "game/weapons/kinds/hits/HitRecords.h"

using engine::Vector3;

namespace WeaponSpace {

void Attack::DealDamage(const HitBox& hitBox, const Vector3& from, bool forceCrit) {
    DealDamage(*hitBox.Owner(), from, hitBox.type, forceCrit);
}

void Attack::DealDamage(HitBoxesOwner& owner, const Vector3& from, HitType type, bool forceCrit) {
    Deal(owner, ResultOf(DamageTo(type, forceCrit), from));
    _oneTimeFixedBonusDamage = 0;
}

void Attack::DealDamage(const HitOverlap& hit, const Vector3& from, HitType type, const engine::Curve& falloff,
                        float playerDamageCoeff, bool forceCrit, bool playerCrit) {
    const Damage base = DamageTo(type, forceCrit);
    for (const auto& [owner, distance] : hit.owners) {
        // The falloff scales the base before ResultOf adds the bonus: a base of 100 at falloff 0.5
        // with a bonus of 20 deals 70.
        if (owner) Deal(*owner, ResultOf({base.value * falloff.Evaluate(distance), base.isCrit}, from));
    }
    if (playerDamageCoeff > 0 && hit.player.obj) {
        const float value = playerCrit ? dmgCritCoeff * dmg : base.value * falloff.Evaluate(hit.player.distance);
        AttackResult result = ResultOf({value * playerDamageCoeff, base.isCrit}, from);
        result.damage.isCrit |= playerCrit;
        hit.player.obj->ApplayDamageFromGame(result);
    }
    _oneTimeFixedBonusDamage = 0;
}

Damage Attack::DamageTo(HitType type, bool forceCrit) const {
    // With dmg 100 and a coefficient of 2 this gives 200, whatever forceCrit says. A resisting
    // part gives 75.
    if (type == HitType::Vulnerability) return {dmgCritCoeff * dmg, true};
    return {type == HitType::Resist ? dmgResistCoeff * dmg : dmg, forceCrit};
}

AttackResult Attack::ResultOf(Damage damage, const Vector3& from) const {
    damage.value += _oneTimeFixedBonusDamage;
    return {damage, from, weaponKey, damage.isCrit ? DamageType::Crit : DamageType::Default};
}

void Attack::Deal(HitBoxesOwner& owner, const AttackResult& result) const {
    // A refused hit raises no events.
    if (!owner.Hit(result)) return;
    OnHitEvent.Raise();
    OnHitAttackEvent.Raise(result);
}

}  // namespace WeaponSpace
