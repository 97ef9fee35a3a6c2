/*
 * Connects the events of guns to the animators, particles and parts of their first-person models.
 * Each Init calls its base first, so subscriptions add up along the class chain, then casts the
 * weapon to the kind it needs; if the cast fails, the model keeps what the bases have set up.
 * Events start the single actions, while OnUpdate methods copy values that change continuously,
 * such as pull or spin. Parameter names must match those in the animators.
 */
#include "game/weapons/views/firstperson/GunModelsFPS.h"

#include "engine/render/ParticleSystem.h"
#include "game/character/view/WeaponSway.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/guns/AWP.h"
#include "game/weapons/kinds/guns/DrawnGuns.h"
#include "game/weapons/kinds/guns/GunBallistic.h"
#include "game/weapons/kinds/guns/GunStandard.h"
#include "game/weapons/kinds/guns/Minigun.h"
#include "game/weapons/kinds/guns/MinigunViews.h"
#include "game/weapons/kinds/guns/Shotguns.h"
#include "game/weapons/kinds/guns/SniperRifleScope.h"
#include "game/world/effects/SceneEffects.h"

using namespace engine;
using namespace WeaponSpace;

void GumModelFPS::Init(Weapon& weapon) {
    WeaponModelFPS::Init(weapon);
    auto* gun = dynamic_cast<Gun*>(&weapon);
    if (!gun) return;
    gun->OnStartRechargeEvent.Subscribe(*this, [this, gun] {
        // An empty magazine gives 1, remaining rounds give 0. The value is written before the
        // trigger, so that the reload starts with the right state. Both checks let a model do
        // without these parameters, for instance when it has triggers of its own for the steps of
        // a reload.
        if (_animator->HasParameter("RechargeState")) _animator->SetFloat("RechargeState", gun->Ammo().Value() == 0);
        if (_animator->HasParameter("Recharge")) _animator->SetTrigger("Recharge");
    });
}

void GumModelFPS::Attack() {
    _animator->SetTrigger("Attack");
    if (shotParticle) shotParticle->Play();
}

void GunStandardModelFPS::Init(Weapon& weapon) {
    GumModelFPS::Init(weapon);
    auto* owner = dynamic_cast<WeaponOwner*>(&weapon);
    if (!owner) return;
    FollowPreparing(*owner);
    // Attack is virtual, so a derived model such as RPGModel adds its own part to the shot without
    // another subscription.
    owner->OnStartAttackEvent.Subscribe(*this, [this] { Attack(); });
}

void GrenadeLauncherModelFPS::Init(Weapon& weapon) {
    GunStandardModelFPS::Init(weapon);
    auto* launcher = dynamic_cast<GrenadeLauncher*>(&weapon);
    if (!launcher) return;
    // This reload runs in steps, each with a trigger of its own, on top of the general reload
    // handler from GumModelFPS.
    TriggerOn(launcher->OnStartRechargeTacticalEvent, "Recharge_Tactical");
    TriggerOn(launcher->OnStartRechargeFullEvent, "Recharge_Full");
    TriggerOn(launcher->OnStartRechargeOneEvent, "Recharge_One");
    TriggerOn(launcher->OnEndRechargeEvent, "Recharge_End");
}

void Remington870Model::Init(Weapon& weapon) {
    GunStandardModelFPS::Init(weapon);
    auto* shotgun = Expect<Remington870>(weapon);
    if (!shotgun) return;
    // Like the grenade launcher's steps, but with a separate trigger for the first round instead
    // of one for a full reload.
    TriggerOn(shotgun->OnStartRechargeFirstEvent, "Recharge_First");
    TriggerOn(shotgun->OnStartRechargeTacticalEvent, "Recharge_Tactical");
    TriggerOn(shotgun->OnStartRechargeOneEvent, "Recharge_One");
    TriggerOn(shotgun->OnEndRechargeEvent, "Recharge_End");
}

void SawnOffModel::Init(Weapon& weapon) {
    GunStandardModelFPS::Init(weapon);
    auto* shotgun = Expect<SawnOff>(weapon);
    if (!shotgun) return;
    // The count is taken as the reload starts, so the animator gets the rounds still in the gun,
    // not those it will have afterwards.
    shotgun->OnStartRechargeEvent.Subscribe(*this,
                                            [this, shotgun] { _animator->SetInt("Ammo", shotgun->Ammo().Value()); });
}

void SniperRifleModel::Init(Weapon& weapon) {
    GunStandardModelFPS::Init(weapon);
    // The scope is set up for an AWP only; with another weapon it stays without one.
    if (auto* rifle = Expect<AWP>(weapon)) _scope->Init(*rifle);
}

void RPGModel::Init(Weapon& weapon) {
    GunStandardModelFPS::Init(weapon);
    auto* launcher = Expect<RPG>(weapon);
    if (!launcher) return;
    launcher->OnResetEvent.Subscribe(*this, [this] { _bulletModel->SetActive(true); });
    // _skinData is looked up for each rocket as it is created, so a skin set after Init counts
    // too. Without one, the rocket keeps its own look.
    launcher->OnCreateBulletEvent.Subscribe(*this, [this](Bullet& bullet) {
        if (_skinData) bullet.SetSkin(*_skinData);
    });
}

void RPGModel::Attack() {
    GunStandardModelFPS::Attack();
    const Ammo* ammo = CurrentAmmo();
    // With 1 round left the tube is empty after this shot, though the count still says 1; with 2,
    // the next rocket shows. Missing ammo hides it.
    _bulletModel->SetActive(ammo && ammo->Value() > 1);  // the shot takes its round later
}

void RPGModel::OnSwitchActiveHandler(bool enabled) {
    GunStandardModelFPS::OnSwitchActiveHandler(enabled);
    const Ammo* ammo = CurrentAmmo();
    // No shot is pending here, so the count is taken as it stands and a single round is enough to
    // show the rocket.
    _bulletModel->SetActive(ammo && ammo->Value() > 0);
}

bool RPGModel::OnAnimationEvent(std::string_view name, const AnimationArgument& argument) {
    // The name has to match the event in the animation letter for letter, as spelt here. Other
    // events go on to the base class.
    if (name != "A_SetActimeBullet") return GunStandardModelFPS::OnAnimationEvent(name, argument);
    // std::get throws std::bad_variant_access if the animation passes anything but a bool.
    _bulletModel->SetActive(std::get<bool>(argument));
    return true;
}

void RevolverModel::Init(Weapon& weapon) {
    GumModelFPS::Init(weapon);
    auto* revolver = Expect<Revolver>(weapon);
    if (!revolver) return;
    // The base is GumModelFPS and not GunStandardModelFPS, so preparing and attacks are connected
    // here. The kick follows OnAttackEvent instead of the start of the attack.
    FollowPreparing(*revolver);
    revolver->OnAttackEvent.Subscribe(*this, [this] { Attack(); });
}

void MinigunModel::Init(Weapon& weapon) {
    GumModelFPS::Init(weapon);
    auto* minigun = dynamic_cast<Minigun*>(&weapon);
    if (!minigun) return;
    _recoilFromShot->Init(*minigun);
    _aiming->Init(*minigun);
    FollowPreparing(*minigun);
    WriteOn(minigun->OnSwitchWarmingUpEvent, "IsWarmingUp");
    minigun->OnChangeAimingProgressEvent.Subscribe(
        *this, [this](float progress) { _animator->SetFloat("AimingProgress", progress); });
    // Attack isn't called, so single shots set no "Attack" trigger. They throw out a shell and
    // flash, while the animator follows the warm-up and aiming values.
    minigun->OnAttackEvent.Subscribe(*this, [this] {
        _shellEjector->Emit();
        if (shotParticle) shotParticle->Play();
    });
}

void MinigunModel::OnUpdate() {
    GumModelFPS::OnUpdate();
    auto minigun = _weapon.As<Minigun>();
    if (!minigun) return;
    // At half warm-up and a speed of 20, the barrel turns 10 degrees in this frame about its own z
    // axis.
    const Quaternion step = Euler(0, 0, _barrelRotationSpeed * minigun->WarmingUpProgress());
    // Rounding errors add up over many small turns; normalizing keeps the quaternion at unit
    // length.
    _barrel->SetLocalRotation(glm::normalize(_barrel->LocalRotation() * step));
}

void BowModelFPS::Init(Weapon& weapon) {
    GumModelFPS::Init(weapon);
    auto* bow = dynamic_cast<Bow*>(&weapon);
    if (!bow) return;
    FollowPreparing(*bow);
    // The trigger is set directly and not through Attack, so shotParticle isn't played for a bow.
    TriggerOn(bow->OnFPSAttackEvent, "Attack");
    TriggerOn(bow->OnFPSPrapareAttackEvent, "PreparingAttack");
}

void BowModelFPS::OnUpdate() {
    GumModelFPS::OnUpdate();
    // The pull changes all the time, so it is read in each frame. The cast gives nothing without a
    // bow, and the animator keeps its last value.
    if (auto bow = _weapon.As<Bow>()) _animator->SetFloat("PullProgress", bow->PullProgress());
}

void SlingshotModelFPS::Init(Weapon& weapon) {
    GumModelFPS::Init(weapon);
    auto* slingshot = dynamic_cast<Slingshot*>(&weapon);
    if (!slingshot) return;
    FollowPreparing(*slingshot);
    AlternateAttacks(*slingshot);
}

void SlingshotModelFPS::OnUpdate() {
    GumModelFPS::OnUpdate();
    if (auto slingshot = _weapon.As<Slingshot>()) _animator->SetFloat("PullProgress", slingshot->PullProgress());
}

void PortalGunModelFPS::Init(Weapon& weapon) {
    // Built on WeaponModelFPS directly, so it has no reload handling, and it plays an effect of
    // its own with the shot.
    WeaponModelFPS::Init(weapon);
    auto* owner = dynamic_cast<WeaponOwner*>(&weapon);
    if (!owner) return;
    FollowPreparing(*owner);
    owner->OnStartAttackEvent.Subscribe(*this, [this] {
        _animator->SetTrigger("Attack");
        if (_shotVFX) _shotVFX->Play();
    });
}
