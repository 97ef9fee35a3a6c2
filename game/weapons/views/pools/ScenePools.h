// The pools of a scene: one for bullets, their marks and their smoke, and one for everything else.
#pragma once

#include "game/weapons/views/pools/Pool.h"

#include <map>
#include <typeindex>

class SharedBulletSmoke;
struct GunData;
namespace engine {
class ParticleSystem;
}
namespace WeaponSpace {
class HitMarkStandard;
}

class PoolRegistry : public engine::Component {
public:
    /// One pool for each class of object: templates of one class share the pool of the first that was asked for.
    template <class T>
    Pool<T> GetPool(const engine::Template& prefab) {
        return Pool<T>(PoolOfClass(prefab));
    }
    template <class T>
    T& GetObjrct(const engine::Template& prefab) {
        return GetPool<T>(prefab).Get(nullptr);
    }

    void OnDestroy() override;

protected:
    std::shared_ptr<ObjectPool> InitPool(const engine::Template& prefab) const;

private:
    const std::shared_ptr<ObjectPool>& PoolOfClass(const engine::Template& prefab);

    std::map<std::type_index, std::shared_ptr<ObjectPool>> _pools;
};

class CommonPool : public PoolRegistry {
public:
    /// The newest one; none in a scene without.
    static engine::Ref<CommonPool> Instance();

    void OnCreate() override;
};

class BulletPool : public PoolRegistry {
public:
    using HitMarkReservation = PoolReservation;
    using Mark = WeaponSpace::HitMarkStandard;

    BulletPool();
    ~BulletPool() override;

    /// The newest one; none in a scene without.
    static engine::Ref<BulletPool> Instance();

    /// Keeps as many bullet holes as the gun can have alive at once. Empty for a bullet that leaves none.
    [[nodiscard]] HitMarkReservation ReserveHitMarks(const engine::Template* bulletPrefab, const GunData& data);
    static int CalculateHitMarkCapacity(const GunData& data, float lifeTime);

    Mark& GetHitMark(const engine::Template& prefab, const engine::Vector3& position,
                     const engine::Quaternion& rotation);
    /// Tracked marks are ticked once a frame.
    void TrackHitMark(Mark& mark);
    void UntrackHitMark(Mark& mark);

    /// All emitters of one layer are drawn together.
    void RegisterSmoke(engine::ParticleSystem& source, int layer);
    void UnregisterSmoke(engine::ParticleSystem& source, int layer);

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    const std::shared_ptr<ObjectPool>& GetHitMarkPool(const engine::Template& prefab);

    std::map<const engine::Template*, std::shared_ptr<ObjectPool>> _hitMarkPools;
    std::vector<engine::Ref<Mark>> _activeHitMarks;
    std::map<int, std::unique_ptr<SharedBulletSmoke>> _smokeBatches;
};
