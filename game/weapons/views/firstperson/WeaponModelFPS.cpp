/*
 * Translates weapon events and player movement into parameters of the animator. Init binds the
 * events, the setters store targets, and OnUpdate eases most of these and writes them in each
 * frame. Moving and ground are also remembered as fields, because an inactive animator isn't
 * written to and a rebound one has to be told again. The protected helpers let derived models bind
 * further events to triggers and flags.
 */
#include "game/weapons/views/firstperson/WeaponModelFPS.h"

#include "engine/frame/Time.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/modules/AimingModule.h"

using namespace engine;

namespace {

constexpr float smoothingRate = 10;  ///< units a second
constexpr float speedInAir = 0.3f;

}  // namespace

void WeaponModelFPS::Init(Weapon& weapon) {
    WeaponModel::Init(weapon);
    // Aiming, inspecting and resetting need a WeaponOwner, while ammunition is bound for any
    // weapon that implements IHaveAmmo.
    if (auto owner = _weapon.As<WeaponOwner>()) {
        if (auto* aiming = owner->GetModule<AimingModule>()) {
            aiming->OnSwitchAiming.Subscribe(*this, [this](bool isAiming) { ChangeAim(isAiming); });
        }
        TriggerOn(owner->OnInspectEvent, "Inspect");
        owner->OnResetEvent.Subscribe(*this, [this] { Restart(); });
    }
    if (auto* loaded = dynamic_cast<IHaveAmmo*>(&weapon)) {
        loaded->Ammo().OnUpdate.Subscribe(*this, [this](const Ammo& ammo) { ChangeAmmo(ammo); });
    }
    // The weapon is the subscriber here, not the model, because the callback holds a reference to
    // it.
    OnInvokeSpecialSoundEvent.Subscribe(weapon, [&weapon](const std::string& key) { weapon.PlaySpecialAudio(key); });
    SetActiveDrop(false);
}

void WeaponModelFPS::OnEnable() {
    // Brings the animator up to date with what changed while the model was inactive. Without
    // ammunition, CurrentAmmo gives null and the parts stay as they are.
    if (const Ammo* ammo = CurrentAmmo()) ChangeAmmo(*ammo);
    _animator->SetBool("IsMove", _isMove);
}

// A reset cancels what the weapon was doing without an event, and the hands would stay in the middle of it.
void WeaponModelFPS::Restart() {
    // An inactive model can be skipped, as OnEnable runs when it is next shown.
    if (!IsAnimated()) return;
    _animator->Rebind();
    OnEnable();
    SetGround(_isGround);
}

void WeaponModelFPS::SetActiveDrop(bool enabled) {
    SwitchColliders(enabled);
    WeaponModel::SetActiveDrop(enabled);
    if (_rigidbody) {
        _rigidbody->Object().SetLayer(Layers::Named(enabled ? "Ignore Player" : "Player Screen Overlay"), true);
    }
}

void WeaponModelFPS::SetPlayerSkin(const std::string& skinKey) { _skinSetter->SetSkin(skinKey); }

// Movement

void WeaponModelFPS::SetMoveState(bool isMove) {
    // The flag is stored even while the model is inactive, and OnEnable writes it later. The
    // animator is touched only on a change.
    if (std::exchange(_isMove, isMove) != isMove && IsAnimated()) _animator->SetBool("IsMove", isMove);
}

void WeaponModelFPS::SetRelativeMoveDirection(Vector2 direction) {
    // A diagonal of (0.71, 0.71) becomes (1, 1), and a slight drift of 0.3 becomes 0.
    _relativeMoveDirectionTarget = {std::nearbyint(direction.x), std::nearbyint(direction.y)};
}

void WeaponModelFPS::SetGround(bool enabled) {
    if (!IsAnimated()) return;
    // The parameter runs opposite to the argument: 0 on the ground, 1 in the air.
    _animator->SetFloat("GroundState", enabled ? 0 : 1);
    _isGround = enabled;
}

void WeaponModelFPS::OnUpdate() {
    // At 0.02 seconds a frame the step is 0.2, so a weight goes from 0 to 1 in five frames.
    const float step = smoothingRate * Time::Delta();
    _relativeMoveDirection = MoveTowards(_relativeMoveDirection, _relativeMoveDirectionTarget, step);
    _moveSpeed = MoveTowards(_moveSpeed, _targetMoveSpeed, step);
    _moveState = MoveTowards(_moveState, _isMove ? 1 : 0, step);

    Animator& animator = *_animator;
    animator.SetFloat("MoveVectorX", _relativeMoveDirection.x);
    animator.SetFloat("MoveVectorY", _relativeMoveDirection.y);
    // Written without easing, since the controller has already eased it.
    animator.SetFloat("RunBlend", _runBlend);
    animator.SetFloat("MoveSpeed", _moveSpeed);
    animator.SetFloat("MoveState", _moveState);
    // Being in the air wins over moving. With a move speed of 1.5 the rate is 1.5 when walking, 1
    // when standing and 0.3 in the air.
    animator.SetFloat("AnimationMoveSpeed", !_isGround ? speedInAir : _isMove ? _moveSpeed : 1);
    animator.SetFloat("AnimationIdleSpeed", _isGround ? 1 : speedInAir);
}

// The weapon

void WeaponModelFPS::ChangeAim(bool isAiming) {
    if (_animator->HasParameter("IsAim")) _animator->SetBool("IsAim", isAiming);
    // The start trigger and the sound belong to raising the sight. Lowering it only clears the
    // flag.
    if (!isAiming) return;
    if (_animator->HasParameter("Aim_Start")) _animator->SetTrigger("Aim_Start");
    PlayAudio("Scope");
}

void WeaponModelFPS::ChangeAmmo(const Ammo& ammo) {
    if (_animator->HasParameter("Ammo")) _animator->SetInt("Ammo", ammo.Value());
    // A part with a minimum of 3 is visible at 3 rounds and hidden at 2. The reserve parts compare
    // with the reserve in the same way.
    for (const AmmoData& part : _ammo._main) part.obj->SetActive(ammo.Value() >= part.minAmount);
    for (const AmmoData& part : _ammo._reserve) part.obj->SetActive(ammo.Reserve() >= part.minAmount);
}

bool WeaponModelFPS::IsReloading() const {
    const auto owner = _weapon.As<WeaponOwner>();
    return owner && owner->State() == WeaponState::Recharge;
}

const Ammo* WeaponModelFPS::CurrentAmmo() const {
    // The cast gives null both for a missing weapon and for one that doesn't implement IHaveAmmo.
    auto* loaded = dynamic_cast<IHaveAmmo*>(_weapon.Get());
    return loaded ? &loaded->Ammo() : nullptr;
}

void WeaponModelFPS::TriggerOn(Event<>& event, const char* trigger) {
    // Only the pointer is captured, so the name must live as long as the subscription, as a string
    // literal does. The same holds for WriteOn.
    event.Subscribe(*this, [this, trigger] { _animator->SetTrigger(trigger); });
}

void WeaponModelFPS::WriteOn(Event<bool>& event, const char* flag) {
    event.Subscribe(*this, [this, flag](bool value) { _animator->SetBool(flag, value); });
}

void WeaponModelFPS::FollowPreparing(WeaponOwner& weapon) {
    WriteOn(weapon.OnChangePreparingAttackEvent, "IsPreparingAttack");
}

void WeaponModelFPS::AlternateAttacks(WeaponOwner& weapon) {
    weapon.OnStartAttackEvent.Subscribe(*this, [this] {
        // The side is kept in the animator itself and flipped before the trigger, so that the
        // attack already starts with the new side.
        _animator->SetBool("IsInvertAttack", !_animator->GetBool("IsInvertAttack"));
        _animator->SetTrigger("Attack");
    });
}
