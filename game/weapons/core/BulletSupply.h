// A weapon's share of the scene's bullet pools: while it exists, the pool keeps that many more idle bullets.
#pragma once

#include "engine/scene/Template.h"

class Bullet;
struct GunData;

class BulletSupply {
public:
    /// Throws without a template.
    BulletSupply(const engine::Template* bullet, int poolCapacity);
    /// Also reserves the hit marks that the gun's bullets leave.
    explicit BulletSupply(const GunData& gun);
    BulletSupply(BulletSupply&&) noexcept;
    ~BulletSupply();

    /// Active, with the pose of the point, and without a parent.
    Bullet& Get(engine::SceneObject& point) const;

private:
    struct Share;
    std::unique_ptr<Share> _share;
};
