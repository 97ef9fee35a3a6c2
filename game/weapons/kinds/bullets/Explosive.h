// What all exploding bullets share.
#pragma once

#include "game/weapons/kinds/hits/Expandings.h"

namespace WeaponSpace {

class Explosive {
public:
    void SetExplodeRadius(float radius) { _explosionRadius = radius; }
    /// The fraction of the blast's damage that the local player takes.
    void SetOwnerDamageMultiplier(float multiplier) { _ownerDamageMultiplier = std::max(multiplier, 0.f); }

protected:
    /// A blast on a surface is centred this far off it: a sight ray that starts inside a wall would see through it.
    static constexpr float surfaceGap = 0.001f;

    /// Walls shield from it; what bullets pass through does not.
    HitOverlap Reach(const engine::Vector3& centre) const {
        return Expandings::OverlapHit(centre, _explosionRadius, true, true);
    }
    /// Shares ownership of the attack, since a death can destroy the bullet that caused it.
    void DealBlast(AttackPtr blast, const HitOverlap& reached, const engine::Vector3& from,
                   const engine::Curve& falloff) const {
        if (blast) blast->DealDamage(reached, from, HitType::Normal, falloff, _ownerDamageMultiplier);
    }

    float _explosionRadius = 0;
    float _ownerDamageMultiplier = 1;
};

}  // namespace WeaponSpace
