/*
 * Creates third-person weapon models and ties their sounds, muzzle flashes, rockets and throwables
 * to the weapon's events. Create only instantiates the template; Init connects the model to its
 * weapon. Each override of Init calls its base first and then adds its own handlers, so one attack
 * can run several of them. The helpers below let one handler serve both a local weapon and a
 * replica.
 */
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/kinds/guns/Gun.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"
#include "game/weapons/views/remoteweapons/ProjectileWeaponsRemote.h"

using namespace engine;

namespace {

/// The local weapon and the replica each have their own events for the same things.
template <class Handler>
void OnAttack(const WeaponModel& model, Weapon& weapon, Handler handler) {
    // Callers pass a plain Weapon and needn't know its kind. The cast that doesn't match gives
    // null and subscribes nothing.
    if (auto* owner = dynamic_cast<WeaponOwner*>(&weapon)) owner->OnAttackEvent.Subscribe(model, handler);
    if (auto* remote = dynamic_cast<WeaponRemote*>(&weapon)) remote->OnAttackEvent.Subscribe(model, handler);
}

template <class Handler>
void OnReload(const WeaponModel& model, Weapon& weapon, Handler handler) {
    // A local weapon that isn't a Gun gets no reload handler, while a replica of any kind does.
    if (auto* gun = dynamic_cast<WeaponSpace::Gun*>(&weapon)) gun->OnStartRechargeEvent.Subscribe(model, handler);
    if (auto* remote = dynamic_cast<WeaponRemote*>(&weapon)) remote->OnReloadEvent.Subscribe(model, handler);
}

}  // namespace

Ref<WeaponModelTPS> WeaponModelTPS::Create(WeaponKey key, SceneObject& leftHand, SceneObject& rightHand) {
    auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(key);
    const Template* source = item ? item->modelTemplates.tps : nullptr;
    // The template is inspected before anything is created, because its arm decides the parent. A
    // missing item, template or component returns null with nothing instantiated.
    Ref<WeaponModelTPS> specimen = source ? source->Inspect<WeaponModelTPS>() : nullptr;
    if (!specimen) return nullptr;
    return source->Instantiate(specimen->arm == ArmSide::Left ? &leftHand : &rightHand).Get<WeaponModelTPS>();
}

void WeaponModelTPS::Init(Weapon& weapon) {
    WeaponModel::Init(weapon);
    OnInvokeSpecialSoundEvent.Subscribe(weapon, [&weapon](const std::string& key) { weapon.PlaySpecialAudio(key); });
    // The local weapon too: its sounds otherwise come from the first-person animations, which this view does not have.
    const auto owner = _weapon.As<WeaponOwner>();
    const auto playAttack = [this] { PlayAudio(_audioKeyAttack); };
    if (owner && weapon.Key() == WeaponKey::Chainsaw) {
        // Its run reports an attack at each end too, but has only the engine's sounds.
        owner->OnStartAttackEvent.Subscribe(*this, playAttack);
    } else if (!owner || weapon.Key() != WeaponKey::Minigun) {  // which plays its own shots
        // Reached by every replica, the minigun's included, and by local weapons other than the
        // chainsaw and the minigun.
        OnAttack(*this, weapon, playAttack);
    }
    OnReload(*this, weapon, [this] { PlayAudio(_audioKeyReload); });
    if (auto remote = _weapon.As<WeaponRemote>()) {
        remote->OnDrawEvent.Subscribe(*this, [this] { PlayAudio(_audioKeyDraw); });
    } else {
        // For a local weapon, becoming visible stands for the draw. Hiding raises the same event
        // with false and stays silent.
        OnSwitchActiveEvent.Subscribe(*this, [this](bool isShown) {
            if (isShown) PlayAudio(_audioKeyDraw);
        });
    }
}

void WeaponModelTPS::SetActiveDrop(bool enabled) {
    SwitchColliders(enabled);
    WeaponModel::SetActiveDrop(enabled);
}

void ThrowableModelTPS::Init(Weapon& weapon) {
    WeaponModelTPS::Init(weapon);
    OnAttack(*this, weapon, [this] {
        constexpr float untilSwitch = 0.1f;  // after the last one, the next weapon comes a moment later
        // Each throw restarts the wait: with 0.8 s between attacks, the hand stays empty for 0.9 s
        // after the latest one.
        _emptyUntil = Time::Now() + _weapon->Data().settings.timeBetweenAttack + untilSwitch;
    });
}

void ThrowableModelTPS::OnLateUpdate() {
    // Checked every frame, so the item comes back by itself when the time is up. A dropped model
    // is left as it is.
    if (!IsDroped()) _rigidbody->Object().SetActive(Time::Now() >= _emptyUntil);
}

void GumModelTPS::Init(Weapon& weapon) {
    WeaponModelTPS::Init(weapon);
    OnAttack(*this, weapon, [this] {
        if (_shotParticle) _shotParticle->Play();
    });
}

void RPGModelTPS::Init(Weapon& weapon) {
    GumModelTPS::Init(weapon);
    // The count must start full before the first shot is subtracted from it.
    Reset();
    // With a capacity of 3 the rocket stays visible through two shots and disappears with the
    // third; with 1 it goes at once.
    OnAttack(*this, weapon, [this] { SetRockets(_rockets - 1); });
    OnReload(*this, weapon, [this] { ShowBulletAfterReload().Forget(); });
    if (auto owner = _weapon.As<WeaponOwner>()) owner->OnResetEvent.Subscribe(*this, [this] { Reset(); });
    if (auto launcher = _weapon.As<RPGRemote>()) {
        launcher->OnCreateBulletEvent.Subscribe(*this, [this](BulletRemote& rocket) {
            // The flying rocket takes this model's skin. Without skin data it is left unchanged.
            if (_skinData) rocket.SetSkin(*_skinData);
        });
    }
}

void RPGModelTPS::Reset() { SetRockets(_weapon->Setting<WSettings::Ammo>().capacity); }

void RPGModelTPS::SetRockets(int count) {
    _rockets = count;
    _bulletModel->SetActive(count > 0);
}

Task<> RPGModelTPS::ShowBulletAfterReload() {
    // A new reload cancels the wait of the one before, so an old timer can't show the rocket too
    // early. The new source is also linked to the model's lifetime, and OnDisable cancels it.
    _ctsReload.Cancel();
    _ctsReload = CancellationSource::Linked({LifetimeToken()});
    co_await Delay(_weapon->Setting<WSettings::Recharge>().times.at(0).preReload, _ctsReload.Token());
    // Fills the magazine to capacity, however many rockets were left.
    Reset();
}
