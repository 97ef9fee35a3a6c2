/*
 * Hands out objects of one template and takes them back when they raise their release event. Take
 * reuses an idle object or instantiates one, Adopt ties a new object to the pool once, and Return
 * makes it idle again. Idle objects beyond the maximum are destroyed after a delay. Reservations
 * raise that maximum and lower it again when they are disposed of.
 */
#include "game/weapons/views/pools/Pool.h"

#include "engine/Engine.h"

using namespace engine;

ObjectPool::ObjectPool(const Template& prefab, SceneObject& container, int maxSize, float clearTime)
    : _prefab(prefab), _container(container), _maxSize(std::max(maxSize, 0)), _clearTime(clearTime) {}

template <class Place>
Component& ObjectPool::Take(Place place, bool activate) {
    // Idle objects can be destroyed from outside, and a dead one must not be handed out.
    std::erase_if(_set, [](const Ref<Component>& idle) { return !idle || idle->IsBeingDestroyed(); });
    Ref<Component> taken;
    if (_set.empty()) {
        taken = Adopt(_prefab.Instantiate(_container.Get(), place));
    } else {
        taken = _set.back();
        _set.pop_back();
        // A reused object is placed while still inactive, so that it is already in position when
        // it is activated.
        place(taken->Object());
    }
    taken->Object().SetActive(activate);
    return *taken;
}

Component& ObjectPool::Get(const Vector3& position, const Quaternion& rotation, bool activate) {
    return Take([&](SceneObject& object) { object.SetPose(position, rotation); }, activate);
}

Component& ObjectPool::Get(SceneObject* point, bool setParent, bool activate) {
    const auto place = [&](SceneObject& object) {
        if (!point) return;
        if (setParent) object.SetParent(point);
        object.SetPose(point->Position(), point->Rotation());
    };
    return Take(place, activate);
}

Component& ObjectPool::Adopt(SceneObject& object) {
    IPoolable& poolable = *object.Get<IPoolable>();
    // The subscription lasts as long as the object, so it holds the pool weakly and doesn't keep
    // it alive. An object released after its pool or container has gone destroys itself.
    poolable.OnReleaseEvent.SubscribeForever([weak = weak_from_this()](Component& released) {
        const auto pool = weak.lock();
        if (pool && pool->_container) {
            pool->Return(released);
        } else {
            released.Object().Destroy();
        }
    });
    return dynamic_cast<Component&>(poolable);
}

void ObjectPool::Return(Component& returned) {
    SceneObject& object = returned.Object();
    // Only an inactive object can be idle already.
    if (!object.IsActive() && std::ranges::find(_set, Ref(returned)) != _set.end()) return;
    _set.push_back(returned);
    object.SetActive(false);
    if (object.Parent() != _container.Get()) object.SetParent(_container.Get());
    object.SetLocalPosition(Zero);

    if (Count() <= _maxSize) return;
    const bool isWaiting = _clearAt.has_value();
    // Each return beyond the maximum postpones the clearing: with a clear time of 1, returns at
    // 10.0 and 10.6 seconds lead to a clear at 11.6.
    _clearAt = Time::Now() + _clearTime;
    if (!isWaiting) AutoClear(weak_from_this()).Forget();
}

Task<> ObjectPool::AutoClear(std::weak_ptr<ObjectPool> weak) {
    while (true) {
        co_await NextFrame();
        // Locked anew in each frame, so the waiting task doesn't prolong the pool's life.
        const auto pool = weak.lock();
        if (!pool || !pool->_clearAt) co_return;
        if (Time::Now() < *pool->_clearAt) continue;
        pool->_clearAt.reset();
        pool->Clear();
    }
}

void ObjectPool::ChangeMaxSize(int count) {
    SetMaxSize(_maxSize + count);
    Clear();
}

void ObjectPool::KeepOnly(int count) {
    // The most recently returned objects go first. Dead references are dropped too.
    for (; Count() > count; _set.pop_back()) {
        if (_set.back()) _set.back()->Object().Destroy();
    }
}

void ObjectPool::Dispose() {
    // Without a deadline, a waiting AutoClear ends at its next frame. Objects in use aren't
    // touched.
    _clearAt.reset();
    ClearAll();
}

PoolReservation::PoolReservation(const std::shared_ptr<ObjectPool>& pool, int capacity)
    : _pool(pool), _capacity(capacity) {
    pool->ChangeMaxSize(capacity);
}

PoolReservation& PoolReservation::operator=(PoolReservation&& other) noexcept {
    // The share held so far is returned before the new one is taken over.
    Dispose();
    _pool = std::move(other._pool);
    _capacity = other._capacity;
    return *this;
}

void PoolReservation::Dispose() {
    // The exchange empties the pointer, so a second call, or one after a move, returns nothing
    // twice.
    if (const auto pool = std::exchange(_pool, {}).lock()) pool->ChangeMaxSize(-_capacity);
}
