/*
 * Keeps a scene's object pools and the per-frame work of its bullet effects. General pools are
 * keyed by the class of the pooled object, while hit-mark pools are keyed by template, so marks
 * that look different never mix. Each registry writes itself into a static slot when created, and
 * the newest replaces the one before. Hit marks enter and leave one active list, which late update
 * ticks before it refreshes the smoke batches, one per layer. Teardown empties the batches and the
 * active list before it disposes of the pools.
 */
#include "game/weapons/views/pools/ScenePools.h"

#include "engine/Engine.h"
#include "engine/math/Rounding.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/hits/HitMarks.h"
#include "game/weapons/views/pools/SharedBulletSmoke.h"
#include "game/weapons/views/projectiles/TraceViews.h"

using namespace engine;

namespace {

template <class Registry>
void TakeOver(Registry& newer) {
    // The earlier registry's object is destroyed before the slot takes the new one, so the slot
    // ends up on the newest.
    if (InstanceSlot<Registry>()) InstanceSlot<Registry>()->Object().Destroy();
    InstanceSlot<Registry>() = newer;
}

}  // namespace

std::shared_ptr<ObjectPool> PoolRegistry::InitPool(const Template& prefab) const {
    return std::make_shared<ObjectPool>(prefab, Object());
}

const std::shared_ptr<ObjectPool>& PoolRegistry::PoolOfClass(const Template& prefab) {
    // The template must carry an IPoolable, as the result is dereferenced unchecked. typeid of the
    // reference gives the concrete class, so two templates with the same class meet in one pool,
    // built from whichever came first.
    const IPoolable& specimen = *prefab.Inspect<IPoolable>();
    auto& pool = _pools[typeid(specimen)];
    if (!pool) pool = InitPool(prefab);
    return pool;
}

void PoolRegistry::OnDestroy() {
    for (auto& [type, pool] : _pools) pool->Dispose();
    _pools.clear();
}

Ref<CommonPool> CommonPool::Instance() { return InstanceSlot<CommonPool>(); }

void CommonPool::OnCreate() { TakeOver(*this); }

// Defined here, where SharedBulletSmoke is complete; the header only declares it, and the
// unique_ptr in the smoke map needs the full type to delete it.
BulletPool::BulletPool() = default;
BulletPool::~BulletPool() = default;

Ref<BulletPool> BulletPool::Instance() { return InstanceSlot<BulletPool>(); }

void BulletPool::OnCreate() { TakeOver(*this); }

void BulletPool::OnLateUpdate() {
    // Backwards: a mark that expires is replaced by the last one, which has had its tick.
    for (size_t i = _activeHitMarks.size(); i-- > 0;) _activeHitMarks[i]->Tick(Time::Delta());
    for (auto& [layer, batch] : _smokeBatches) batch->Update();
}

void BulletPool::OnDestroy() {
    for (auto& [layer, batch] : _smokeBatches) batch->Dispose();
    _smokeBatches.clear();
    // Clearing the indices lets a late UntrackHitMark return early instead of indexing the emptied
    // list.
    for (const Ref<Mark>& mark : _activeHitMarks) mark->activeIndex = -1;
    _activeHitMarks.clear();
    for (auto& [prefab, pool] : _hitMarkPools) pool->Dispose();
    _hitMarkPools.clear();
    PoolRegistry::OnDestroy();
}

// Walks from bullet template to its view, to the view's mark template, to the mark itself. A null
// at any step gives an empty reservation, so callers need no check of their own.
BulletPool::HitMarkReservation BulletPool::ReserveHitMarks(const Template* bulletPrefab, const GunData& data) {
    const auto view = bulletPrefab ? bulletPrefab->Inspect<HitScanStandardBulletView>() : nullptr;
    const Template* markPrefab = view ? view->HitMarkPrefab() : nullptr;
    const auto mark = markPrefab ? markPrefab->Inspect<Mark>() : nullptr;
    if (!mark) return {};
    return {GetHitMarkPool(*markPrefab), CalculateHitMarkCapacity(data, mark->LifeTime())};
}

int BulletPool::CalculateHitMarkCapacity(const GunData& data, float lifeTime) {
    const auto* pattern = data.settings.GetSetting<WSettings::PatternAttackCircle>();
    const int marksPerShot = pattern ? std::max(pattern->attackCount, 1) : 1;
    float interval = data.settings.timeBetweenAttack;
    if (auto* revolver = dynamic_cast<const GunRevolverData*>(&data)) {
        // A revolver has a second firing delay; the shorter of the two gives the most marks alive
        // together.
        interval = std::min(interval, revolver->heavyFireShotDelay);
    }
    // Shots fired within one mark's lifetime, rounded up, plus one for the shot at the start. With
    // a lifetime of 2, an interval of 0.5 and 8 marks a shot this is 4 + 1 = 5 shots, so 40 marks.
    // The 0.01 floor prevents division by zero, and a negative lifetime counts as zero, leaving
    // one shot.
    const float shotsAlive = std::ceil(std::max(lifeTime, 0.f) / std::max(interval, 0.01f)) + 1;
    return ToWhole<int>(marksPerShot * shotsAlive);
}

const std::shared_ptr<ObjectPool>& BulletPool::GetHitMarkPool(const Template& prefab) {
    auto& pool = _hitMarkPools[&prefab];
    if (!pool) pool = InitPool(prefab);
    return pool;
}

BulletPool::Mark& BulletPool::GetHitMark(const Template& prefab, const Vector3& position, const Quaternion& rotation) {
    return Pool<Mark>(GetHitMarkPool(prefab)).Get(position, rotation);
}

void BulletPool::TrackHitMark(Mark& mark) {
    // An index of -1 means untracked, so tracking a mark twice does not list it twice.
    if (mark.activeIndex >= 0) return;
    mark.activeIndex = int(_activeHitMarks.size());
    _activeHitMarks.push_back(mark);
}

void BulletPool::UntrackHitMark(Mark& mark) {
    if (mark.activeIndex < 0) return;
    // Constant-time removal: the last mark fills the gap and learns its new index. When the mark
    // is itself the last, the swap changes nothing, which is why its own index is set to -1 only
    // at the end.
    _activeHitMarks[mark.activeIndex] = _activeHitMarks.back();
    _activeHitMarks.back()->activeIndex = mark.activeIndex;
    _activeHitMarks.pop_back();
    mark.activeIndex = -1;
}

void BulletPool::RegisterSmoke(ParticleSystem& source, int layer) {
    auto& batch = _smokeBatches[layer];
    // The first emitter of a layer is the model for that layer's display; later ones are drawn
    // with its settings and materials.
    if (!batch) batch = std::make_unique<SharedBulletSmoke>(source, Object());
    batch->Add(source);
}

void BulletPool::UnregisterSmoke(ParticleSystem& source, int layer) {
    // Uses find because operator[] would insert a null batch for an unknown layer, and
    // OnLateUpdate would then dereference it. A batch that loses its last emitter stays for reuse.
    if (const auto batch = _smokeBatches.find(layer); batch != _smokeBatches.end()) batch->second->Remove(source);
}
