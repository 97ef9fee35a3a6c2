// To Bullet's types, and back.
#pragma once

#include "engine/physics/internal/Convex.h"

#include <LinearMath/btTransform.h>

namespace engine::physics {

inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline btTransform ToBullet(const Convex& convex) {
    const glm::mat3 m(convex.axes);
    // glm stores columns, while btMatrix3x3 takes its numbers row by row: the first three are the
    // x components of the three axes. Double precision ends here.
    return btTransform(btMatrix3x3(m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z),
                       ToBullet(convex.position));
}

}  // namespace engine::physics
