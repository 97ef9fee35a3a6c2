#include "game/match/objects/RoomWeaponObjectFactory.h"

#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/views/effects/Portals.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"
#include "game/weapons/views/projectiles/ProjectileSkin.h"
#include "game/weapons/views/remotebullets/FiredBulletsRemote.h"
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"
#include "game/weapons/views/remotebullets/ThrownBulletsRemote.h"
#include "game/weapons/views/remoteweapons/PlacersRemote.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;

// The server admits only creation vectors of the right count (see RoomWeaponObjectRules), so they are read unchecked.

namespace {

using State = RoomWeaponObjectState;

/// Projectiles, from their own pool.
class BulletFactory : public RoomWeaponObjectFactory {
public:
    BulletFactory(std::shared_ptr<WeaponItem> item, SceneObject& container) : RoomWeaponObjectFactory(std::move(item)) {
        const BulletRemote::Supply supply = BulletRemote::SupplyOf(*_item->weaponData);
        _pool = std::make_shared<ObjectPool>(supply.prefab, container, supply.poolCapacity);
        if (const auto* molotov = dynamic_cast<MolotovData*>(_item->weaponData.get())) {
            _flamePool =
                std::make_shared<ObjectPool>(*molotov->flameFragmentRemote, container, molotov->flameSettings.count);
        }
    }

    ~BulletFactory() override {
        _active.ReleaseAll();
        _pool->Dispose();
        if (_flamePool) _flamePool->Dispose();
    }

    void Remove(const State& state) override {
        if (const auto bullet = Find(state)) bullet->Release();
    }

    bool HasLiveObjects() const override { return !_active.IsEmpty(); }

protected:
    void Show(const State& state) override {
        if (const auto shown = Find(state)) {
            if (state.hasSnapshot && state.revision > shown->LastRoomRevision()) shown->RestoreRoomState(state);
            return;
        }
        BulletRemote& bullet = GetBullet(state, BulletRemote::StartRotation(state.creation));
        Launch(bullet, state);
        if (state.hasSnapshot) {
            bullet.RestoreRoomState(state);
        } else if (state.eventTime > 0) {
            bullet.MarkRoomEvent(state.revision, state.eventVersion);
            state.isReplay ? bullet.RestoreRoomEvent(state.event, state.eventTime)
                           : bullet.ReceiveFromServer(state.event);
        }
    }

    static Attacker KeyOf(const State& state) { return {state.owner, state.projectileIndex}; }

    static Ref<BulletRemote> Find(const State& state) {
        const BulletProjectileKeeper* keeper = BulletProjectileKeeper::Instance();
        return keeper ? keeper->TryGetRemoteBullet(KeyOf(state)) : nullptr;
    }

    BulletRemote& GetBullet(const State& state, const Quaternion& rotation) {
        BulletRemote& bullet = _active.Add(Pool<BulletRemote>(_pool).Get(state.creation[0], rotation));
        bullet.SetBulletKey(KeyOf(state));
        bullet.Configure(*_item->weaponData);
        bullet.SetSkin(*_skin);
        ApplySkin(bullet.Object());
        return bullet;
    }

private:
    void Launch(BulletRemote& bullet, const State& state) const {
        if (auto* ball = dynamic_cast<BulletPaintballRemote*>(&bullet)) ball->SetColor(state.color);
        if (auto* bottle = dynamic_cast<BulletMolotovRemote*>(&bullet)) {
            bottle->Init(dynamic_cast<MolotovData&>(*_item->weaponData).flameSettings,
                         Pool<FlameFragmentRemote>(_flamePool));
        }
        const Vector3& velocity = state.creation[1];
        auto* ballistic = dynamic_cast<BulletBallisticRemote*>(&bullet);
        ballistic ? ballistic->LaunchOverride(velocity, Length(velocity)) : bullet.Launch({&velocity, 1});
    }

    std::shared_ptr<ObjectPool> _pool;
    std::shared_ptr<ObjectPool> _flamePool;
    ActiveObjects<BulletRemote> _active;
};

/// The shots of a portal gun, and the two portals that they open.
class PortalFactory final : public BulletFactory {
public:
    PortalFactory(std::shared_ptr<WeaponItem> item, SceneObject& container)
        : BulletFactory(std::move(item), container),
          _container(container),
          _portalTemplate(_item->weaponTemplates.remote->Inspect<PortalGunRemote>()) {}

    ~PortalFactory() override {
        for (const Slot& slot : _slots) {
            if (slot.model) slot.model->Object().Destroy();
        }
    }

    void Remove(const State& state) override {
        BulletFactory::Remove(state);
        const Slot& slot = _slots.at(state.slot);
        if (state.opened && slot.model) slot.model->Object().SetActive(false);
    }

    bool HasLiveObjects() const override {
        return BulletFactory::HasLiveObjects() || std::ranges::any_of(_slots, &Slot::IsOpen);
    }

private:
    struct Slot {
        Ref<PortalModel> model;
        uint32_t openedBy = 0;  ///< the shot's projectile index
        double eventTime = 0;

        bool IsOpen() const { return model && model->Object().IsActive(); }
    };

    void Show(const State& state) override {
        if (state.opened) {
            BulletFactory::Remove(state);
            Open(state);
        } else if (!Find(state)) {
            auto& shot = dynamic_cast<BulletPortalGunRemote&>(GetBullet(state, Identity));
            shot.OnOpenPortalEvent.Subscribe(shot, [&shot](auto...) { shot.Release(); });
            shot.LaunchOverride(state.creation[0], state.creation[1], state.creation[2], state.slot);
        }
    }

    void Open(const State& state) {
        Slot& slot = _slots.at(state.slot);
        if (state.eventTime > 0 && state.eventTime < slot.eventTime) return;
        slot.eventTime = std::max(slot.eventTime, state.eventTime);
        if (std::exchange(slot.openedBy, state.projectileIndex) == state.projectileIndex && slot.IsOpen()) return;

        if (!slot.model) slot.model = _portalTemplate->MakePortal(&*_container);
        slot.model->SetNetworkIndex(int(state.creation[3].y) + state.slot);
        const Vector3& normal = state.creation[2];
        _portalTemplate->Open(*slot.model, state.creation[1] + 0.01f * normal, normal, _skin.get());
    }

    Ref<SceneObject> _container;
    Ref<PortalGunRemote> _portalTemplate;
    std::array<Slot, 2> _slots;
};

/// The one pad of a placer.
class PadFactory final : public RoomWeaponObjectFactory {
public:
    PadFactory(std::shared_ptr<WeaponItem> item, SceneObject& container)
        : RoomWeaponObjectFactory(std::move(item)),
          _jumpPad(JumpPadPlacerRemote::MakePad(dynamic_cast<JumpPadPlacerData&>(*_item->weaponData), &container)) {}

    ~PadFactory() override {
        if (_jumpPad) _jumpPad->Object().Destroy();
    }

    void Remove(const State&) override { _jumpPad->Object().SetActive(false); }
    bool HasLiveObjects() const override { return _jumpPad->Object().IsActive(); }

private:
    void Show(const State& state) override {
        _jumpPad->SetNetworkIndex(int32_t(state.creation[3].x));
        BulletJumpPadPlacerRemote::Place(*_jumpPad, state.creation);
        ApplySkin(_jumpPad->Object());
    }

    Ref<JumpPad> _jumpPad;
};

}  // namespace

std::unique_ptr<RoomWeaponObjectFactory> RoomWeaponObjectFactory::Create(const RoomWeaponProfile& profile,
                                                                         SceneObject& container) {
    const auto original = DataBase::StaticData().weaponStorege->GetWeaponItem(profile.weapon);
    if (!original) throw std::runtime_error(fmt::format("Missing room weapon template: {}.", profile.weapon));
    const std::shared_ptr<WeaponItem> item = original->CreateRuntimeCopy();
    WeaponBalanceConfig::PrepareImport({&item, 1}, profile.config)();
    switch (profile.weapon) {
        case WeaponKey::PortalGun: return std::make_unique<PortalFactory>(item, container);
        case WeaponKey::JumpPadPlacer: return std::make_unique<PadFactory>(item, container);
        default: return std::make_unique<BulletFactory>(item, container);
    }
}

RoomWeaponObjectFactory::RoomWeaponObjectFactory(std::shared_ptr<WeaponItem> item)
    : _item(std::move(item)), _lastUsedTime(Time::Real()) {}

Task<> RoomWeaponObjectFactory::LoadSkin(std::string key) {
    _skin = co_await _item->GetSkinAsync(key);
    if (!_skin) throw std::runtime_error(fmt::format("Failed to load room projectile skin: {}/{}.", _item->key, key));
}

void RoomWeaponObjectFactory::Spawn(const State& state) {
    _lastUsedTime = Time::Real();
    Show(state);
}

void RoomWeaponObjectFactory::ApplySkin(SceneObject& target) const {
    if (WeaponProjectileSkin::Supports(_item->key)) ProjectileSkinLease::Dress(target, _skin);
}
