// A purely visual projectile: flies straight on, with an effect where it starts and one where it hits.
#pragma once

#include "engine/physics/Collision.h"
#include "engine/scene/Template.h"

class ProjectileMove : public engine::Component, public engine::CollisionListener {
public:
    // Set by the scene. Either effect may be missing.
    float speed = 0;  ///< metres a second
    const engine::Template* muzzlePrefab = nullptr;
    const engine::Template* hitPrefab = nullptr;

    void OnStart() override;
    void OnUpdate() override;
    void OnCollisionStart(const engine::Collision& collision) override;
};
