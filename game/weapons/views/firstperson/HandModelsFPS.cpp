/*
 * Connects melee weapons, placed items and throwables to their first-person animations. As with
 * the guns, each Init extends its base and adds handlers only if the weapon has the expected type.
 * Throwables also keep _heldModel in step with the hand: a throw hides it in the derived models,
 * and TakeNext shows it again if anything is left.
 */
#include "game/weapons/views/firstperson/HandModelsFPS.h"

#include "game/weapons/kinds/melee/Chainsaw.h"
#include "game/weapons/kinds/throwables/Throwables.h"

using namespace engine;
using namespace WeaponSpace;

void MeleeStandardModelFPS::Init(Weapon& weapon) {
    MeleeModelFPS::Init(weapon);
    if (auto* owner = dynamic_cast<WeaponOwner*>(&weapon)) AlternateAttacks(*owner);
}

void MeleeStandardAbilityModelFPS::Init(Weapon& weapon) {
    MeleeStandardModelFPS::Init(weapon);
    auto* able = dynamic_cast<IHaveAbility*>(&weapon);
    if (!able) return;
    able->Ability().OnActivateEvent.Subscribe(*this, [this] {
        _animator->ResetTrigger("Attack");  // a stab has just reported itself as an attack too
        _animator->SetTrigger("Ability");
    });
}

void ChainsawModelFPS::Init(Weapon& weapon) {
    MeleeModelFPS::Init(weapon);
    auto* chainsaw = dynamic_cast<Chainsaw*>(&weapon);
    if (!chainsaw) return;
    // MeleeModelFPS is the direct base, so the alternating attacks have to be connected here,
    // beside the triggers for the attack run.
    AlternateAttacks(*chainsaw);
    TriggerOn(chainsaw->OnStartAttackRunEvent, "StartAttackRun");
    TriggerOn(chainsaw->OnEndAttackRunEvent, "EndAttackRun");
}

void PlaceModelFPS::Init(Weapon& weapon) {
    UtillityModelFPS::Init(weapon);
    auto* owner = dynamic_cast<WeaponOwner*>(&weapon);
    if (!owner) return;
    FollowPreparing(*owner);
    TriggerOn(owner->OnStartAttackEvent, "Attack");
}

void ThrowableModelFPS::Init(Weapon& weapon) {
    UtillityModelFPS::Init(weapon);
    auto* throwable = dynamic_cast<Utility*>(&weapon);
    if (!throwable) return;
    FollowPreparing(*throwable);
    TriggerOn(throwable->OnStartAttackEvent, "Attack");
    TriggerOn(throwable->OnPrepareAttackEvent, "PreparingAttack");
    TriggerOn(throwable->OnCancelPrepareEvent, "CancelPreparing");
    WriteOn(throwable->OnChangeAltAttackEvent, "IsAltAttack");
    // Inspecting cuts the throw off, maybe before its "A_TakeNext".
    throwable->OnInspectEvent.Subscribe(*this, [this] { TakeNext(); });
}

void ThrowableModelFPS::OnEnable() {
    UtillityModelFPS::OnEnable();
    // A model switched off in the middle of a throw may have missed its "A_TakeNext", so the hand
    // is brought up to date on return.
    TakeNext();
}

bool ThrowableModelFPS::OnAnimationEvent(std::string_view name, const AnimationArgument& argument) {
    if (name != "A_TakeNext") return UtillityModelFPS::OnAnimationEvent(name, argument);
    TakeNext();
    return true;
}

void ThrowableModelFPS::TakeNext() {
    const Ammo* ammo = CurrentAmmo();
    // A weapon without ammo counts as held. Otherwise 1 round shows the model and 0 hides it, so
    // the hand stays empty after the last throw.
    _heldModel->SetActive(!ammo || ammo->Value() > 0);
}

void ThrowableGrenadeModelFPS::Init(Weapon& weapon) {
    ThrowableModelFPS::Init(weapon);
    if (auto* owner = dynamic_cast<WeaponOwner*>(&weapon)) {
        // The grenade leaves the hand as the attack starts, and stays hidden until one of the
        // calls to TakeNext.
        owner->OnStartAttackEvent.Subscribe(*this, [this] { _heldModel->SetActive(false); });
    }
}

void ThrowableProjectileModelFPS::Init(Weapon& weapon) {
    ThrowableModelFPS::Init(weapon);
    if (auto* owner = dynamic_cast<WeaponOwner*>(&weapon)) {
        // Hidden at the attack itself, not at its start, so the projectile stays in the hand
        // through the first part of the throw.
        owner->OnAttackEvent.Subscribe(*this, [this] { _heldModel->SetActive(false); });
    }
}
