/*
 * Waits for the weapon catalogue, then puts the third-person model of the chosen weapon into the
 * hand it belongs to and sets the dummy's animation to match. A weapon of None ends this at once,
 * and a missing model or hand is logged and leaves the dummy as it was.
 */
#include "game/world/training/MannequinWeapon.h"

#include "engine/Engine.h"
#include "engine/scene/Template.h"
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

using namespace engine;

static bool HasCatalogue() {
    // Must be asked before StaticData is touched; WaitUntil repeats the whole test until the
    // catalogue is loaded.
    if (!DataBase::HasStaticData()) return false;
    const auto& catalogue = DataBase::StaticData().weaponStorege;
    return catalogue && catalogue->IsLoaded();
}

Task<> MannequinWeapon::ShowStartingWeapon() {
    if (_startingWeapon == WeaponKey::None) co_return;
    co_await WaitUntil(HasCatalogue, LifetimeToken());
    // OnStart forgets the task, so errors are logged here, where the cause is known.
    try {
        Show();
    } catch (const std::exception& error) {
        Log::Error("[MannequinWeapon] ShowStartingWeapon: {}", error.what());
    }
}

void MannequinWeapon::Show() {
    const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(_startingWeapon);
    const Template* look = item ? item->modelTemplates.tps : nullptr;
    if (!look) {
        Log::Error("[MannequinWeapon] ShowStartingWeapon: No TPS model for {}.", _startingWeapon);
        return;
    }
    // The arm is read from the template, because the parent hand has to be known before the model
    // is instantiated.
    const bool isLeft = look->Inspect<WeaponModelTPS>()->arm == ArmSide::Left;
    const Ref<SceneObject>& hand = isLeft ? _modelContainerL : _modelContainerR;
    if (!hand) {
        Log::Error("[MannequinWeapon] ShowStartingWeapon: Weapon container is not assigned.");
        return;
    }
    WeaponModelTPS& model = *look->Instantiate(&*hand).Get<WeaponModelTPS>();
    model.SetSkin(WeaponIdIndex{_startingWeapon, 0});
    AnimationOutsideWeapons& animation = *Object().Get<AnimationOutsideWeapons>();
    animation.SetWeaponAnimationSet(model.animationSet);
    animation.SetUseGun(true);
}
