/*
 * Turns a raycast hit into what a trace shows; the hit must have a collider, whose layer decides
 * isUnit.
 */
#include "game/weapons/kinds/hits/HitRecords.h"

#include "game/weapons/kinds/hits/Expandings.h"

namespace WeaponSpace {

HitScanVisualInfo HitScanVisualInfo::From(const engine::Vector3& start, const engine::RaycastHit& hit) {
    return {start, hit.point, hit.normal, !Expandings::IsIn(*hit.collider, Expandings::EnvironmentMask())};
}

}  // namespace WeaponSpace
