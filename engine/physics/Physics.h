// Physics queries: ray casts, sphere casts and overlaps. They use the current transforms, and never report a collider
// that the ray or sphere starts in.
#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"

#include <limits>
#include <optional>
#include <vector>

namespace engine {

struct RaycastHit {
    Vector3 point{0};
    Vector3 normal{0};   ///< out of the collider
    float distance = 0;  ///< travelled by the ray or the sphere's centre
    Ref<Collider> collider;
};

enum class TriggerQuery { Standard, Ignore, Include };

class Physics {
public:
    static constexpr float Endless = std::numeric_limits<float>::max();

    // Casts, along a direction of any length
    static std::optional<RaycastHit> Raycast(const Vector3& origin, const Vector3& direction, float distance = Endless,
                                             LayerMask mask = Layers::Standard,
                                             TriggerQuery triggers = TriggerQuery::Standard);
    /// All hits, in no particular order.
    static std::vector<RaycastHit> RaycastAll(const Vector3& origin, const Vector3& direction, float distance = Endless,
                                              LayerMask mask = Layers::Standard,
                                              TriggerQuery triggers = TriggerQuery::Standard);
    static std::optional<RaycastHit> Linecast(const Vector3& from, const Vector3& to, LayerMask mask = Layers::Standard,
                                              TriggerQuery triggers = TriggerQuery::Standard);
    static std::optional<RaycastHit> SphereCast(const Vector3& origin, float radius, const Vector3& direction,
                                                float distance = Endless, LayerMask mask = Layers::Standard,
                                                TriggerQuery triggers = TriggerQuery::Standard);

    // Overlaps, in the order in which the colliders were enabled
    static std::vector<Ref<Collider>> OverlapSphere(const Vector3& center, float radius, LayerMask mask = Layers::All,
                                                    TriggerQuery triggers = TriggerQuery::Standard);
    static std::vector<Ref<Collider>> OverlapBox(const Vector3& center, const Vector3& extents,
                                                 const Quaternion& rotation = Identity, LayerMask mask = Layers::All,
                                                 TriggerQuery triggers = TriggerQuery::Standard);
    static bool CheckSphere(const Vector3& center, float radius, LayerMask mask = Layers::All,
                            TriggerQuery triggers = TriggerQuery::Standard);

    struct Separation {
        Vector3 direction;
        float distance;
    };
    /// The minimum translation that separates the first collider from the second, at the given poses. None when they
    /// don't overlap. Works for disabled colliders too.
    static std::optional<Separation> Penetration(const Collider& a, const Vector3& positionA,
                                                 const Quaternion& rotationA, const Collider& b,
                                                 const Vector3& positionB, const Quaternion& rotationB);

    static const Vector3& Gravity();
    static void SetGravity(const Vector3& gravity);
    /// What TriggerQuery::Standard means. On by default.
    static void SetQueriesHitTriggers(bool hit);
};

}  // namespace engine
