/*
 * Keeps the local player's third-person models and turns weapon events into arm animations.
 * CreateWeapon makes a hidden model and stores it, and Init subscribes the animations to the
 * weapon itself. Clear undoes both, while Die and Revive switch models between dropped and held.
 */
#include "game/weapons/views/thirdperson/WeaponOutsideController.h"

#include "game/weapons/kinds/guns/Gun.h"
#include "game/weapons/kinds/melee/Chainsaw.h"

using namespace engine;

Ref<WeaponModel> WeaponWeaponOitsideControllerController::CreateWeapon(const WeaponId& id) {
    Ref<WeaponModelTPS> model = WeaponModelTPS::Create(id.weaponKey, *_weaponContainerL, *_weaponContainerR);
    if (!model) {
        Log::Error("There is no third-person model of {}", id.weaponKey);
        return nullptr;
    }
    model->Object().SetActive(false);  // until its weapon is shown
    model->SetSkin(id);
    model->OnSwitchActiveEvent.Subscribe(*this, [this, model](bool isShown) {
        if (isShown) _currentWeapon = model;
        _animation->SetWeaponAnimationSet(model->animationSet);
        _animation->SetUseGun(true);
    });
    _weapons.push_back(model);
    return model;
}

void WeaponWeaponOitsideControllerController::Init(Weapon& weapon) {
    auto owner = Ref(weapon).As<WeaponOwner>();
    // A second subscription to the same weapon would play its attack animation twice for each
    // attack. Weapons that aren't a WeaponOwner are skipped.
    if (!owner || std::ranges::count(_subscribedWeapons, owner) > 0) return;
    _subscribedWeapons.push_back(owner);
    // The subscriptions are stored so that Clear can end them all together.
    _subscriptions.push_back(
        owner->OnMakeAttackEvent.Subscribe([this](int attackId, uint32_t, auto&) { _animation->Attack(attackId); }));
    if (auto gun = owner.As<WeaponSpace::Gun>()) {
        _subscriptions.push_back(gun->OnStartRechargeEvent.Subscribe([this] { _animation->Recharge(); }));
    }
    if (auto saw = owner.As<WeaponSpace::Chainsaw>()) {
        // A run is a hold, not a single attack: the flag stays set from the start event to the end
        // event.
        _subscriptions.push_back(saw->OnStartAttackRunEvent.Subscribe([this] { _animation->SetAttackHold(true); }));
        _subscriptions.push_back(saw->OnEndAttackRunEvent.Subscribe([this] { _animation->SetAttackHold(false); }));
    }
}

void WeaponWeaponOitsideControllerController::Clear() {
    _subscriptions.clear();
    _subscribedWeapons.clear();
    // The exchange empties _weapons before the first model is destroyed, so the list never holds
    // models that are being destroyed.
    for (auto& model : std::exchange(_weapons, {})) {
        if (model) model->Destroy();
    }
    _currentWeapon = nullptr;
    _animation->SetUseGun(false);
    // A saw that was still running can't release the hold any more, since its subscription is
    // gone.
    _animation->SetAttackHold(false);
}

void WeaponWeaponOitsideControllerController::Die() {
    // Nothing is dropped if no model has been shown since the last Clear.
    if (_currentWeapon) _currentWeapon->SetActiveDrop(true);
}

void WeaponWeaponOitsideControllerController::Revive() {
    // Applies to all the models, so it doesn't matter which one was dropped.
    for (auto& model : _weapons) model->SetActiveDrop(false);
    _animation->ChangeWeapon();  // or a reload would go on
}
