// Pools for frequently spawned objects. The maximum size bounds only the idle ones; weapons add their share to it while
// they exist.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "engine/tasks/Task.h"

class IPoolable {
public:
    virtual ~IPoolable() = default;

    /// Raised by the object when it is done; its pool then takes it back.
    engine::Event<engine::Component&> OnReleaseEvent;
};

/// The objects of one template, whose root carries an IPoolable component. Made with std::make_shared.
class ObjectPool : public std::enable_shared_from_this<ObjectPool> {
public:
    ObjectPool(const engine::Template& prefab, engine::SceneObject& container, int maxSize = 0, float clearTime = 1);
    ObjectPool(const ObjectPool&) = delete;

    engine::Component& Get(const engine::Vector3& position, const engine::Quaternion& rotation, bool activate);
    engine::Component& Get(engine::SceneObject* point, bool setParent, bool activate);

    int Count() const { return int(_set.size()); }  ///< of the idle ones
    int MaxSize() const { return _maxSize; }
    /// Adds to the maximum, or takes from it, and clears at once.
    void ChangeMaxSize(int count);
    void SetMaxSize(int count) { _maxSize = std::max(count, 0); }

    /// Destroys the idle objects beyond the maximum.
    void Clear() { KeepOnly(_maxSize); }
    void ClearAll() { KeepOnly(0); }
    void Dispose();

private:
    template <class Place>
    engine::Component& Take(Place place, bool activate);
    engine::Component& Adopt(engine::SceneObject& object);
    void Return(engine::Component& returned);
    void KeepOnly(int count);
    static engine::Task<> AutoClear(std::weak_ptr<ObjectPool> weak);

    const engine::Template& _prefab;
    engine::Ref<engine::SceneObject> _container;
    std::vector<engine::Ref<engine::Component>> _set;
    int _maxSize;
    float _clearTime;
    std::optional<double> _clearAt;
};

/// A share of a pool's maximum size, returned on destruction.
class PoolReservation {
public:
    PoolReservation() = default;
    PoolReservation(const std::shared_ptr<ObjectPool>& pool, int capacity);
    PoolReservation(PoolReservation&& other) noexcept = default;
    PoolReservation& operator=(PoolReservation&& other) noexcept;
    ~PoolReservation() { Dispose(); }

    explicit operator bool() const { return !_pool.expired(); }
    void Dispose();

private:
    std::weak_ptr<ObjectPool> _pool;
    int _capacity = 0;
};

/// A handle on a pool whose objects are T or derive from it. Safe to keep after the pool's scene has gone.
template <class T>
class Pool {
public:
    Pool() = default;
    explicit Pool(std::shared_ptr<ObjectPool> objects) : _objects(std::move(objects)) {}

    explicit operator bool() const { return _objects != nullptr; }

    T& Get(const engine::Vector3& position, const engine::Quaternion& rotation, bool activate = true) const {
        return dynamic_cast<T&>(_objects->Get(position, rotation, activate));
    }
    /// Placed like the point; without one it stays where it is.
    T& Get(engine::SceneObject* point, bool setParent = false, bool activate = true) const {
        return dynamic_cast<T&>(_objects->Get(point, setParent, activate));
    }

    int Count() const { return _objects->Count(); }
    int MaxSize() const { return _objects->MaxSize(); }
    void ChangeMaxSize(int count) const { _objects->ChangeMaxSize(count); }
    /// A ChangeMaxSize that is undone when the result is destroyed.
    [[nodiscard]] PoolReservation Reserve(int capacity) const { return {_objects, capacity}; }

private:
    std::shared_ptr<ObjectPool> _objects;
};
