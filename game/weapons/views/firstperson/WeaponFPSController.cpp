/*
 * Creates first-person models from weapon templates, keeps them in one list and feeds the player's
 * movement to the one shown last. A model's switch event makes it current and gives the camera its
 * animation target. Movement is passed on in each update, while the ground state is pushed when it
 * changes or another model is shown. Skins and revival go to the whole list, since hidden models
 * need them too.
 */
#include "game/weapons/views/firstperson/WeaponFPSController.h"

#include "engine/frame/Time.h"
#include "engine/scene/Template.h"
#include "engine/text/Unicode.h"
#include "game/character/OwnerController.h"
#include "game/character/camera/CameraWeaponAnimationRotation.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/views/firstperson/WeaponModelFPS.h"

using namespace engine;

static constexpr float runBlendTime = 0.15f;

void WeaponFPSController::OnCreate() {
    _ownerController->OnChangeSkin.Subscribe(*this, [this](const std::string& key) { SetPlayerSkin(key); });
}

Ref<WeaponModel> WeaponFPSController::CreateWeapon(const WeaponId& id) {
    auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(id.weaponKey);
    if (!item || !item->modelTemplates.fps) {
        Log::Error("There is no first-person model of {}", id.weaponKey);
        return nullptr;
    }
    Ref<WeaponModelFPS> model = item->modelTemplates.fps->Instantiate(_weaponContainer.Get()).Get<WeaponModelFPS>();
    model->Object().SetActive(false);  // until its weapon is shown
    model->OnSwitchActiveEvent.Subscribe(*this, [this, model](bool isShown) { OnSwitchModel(*model, isShown); });
    model->SetSkin(id);
    // SetPlayerSkin reaches only models already in the list, so a later one must fetch the current
    // skin here.
    model->SetPlayerSkin(CurrentPlayerSkinKey());
    _weapons.push_back(model);
    return model;
}

void WeaponFPSController::OnSwitchModel(WeaponModelFPS& model, bool isShown) {
    // Hiding clears the target whichever model is hidden, so when weapons change, the old model
    // must be hidden before the new one is shown.
    _cameraWeaponAnimationRotation->SetTarget(isShown ? model.cameraWeaponAnimation : nullptr);
    if (!isShown) return;
    _currentWeapon = model;
    // Ground changes went to the model that was current at the time, so this one may have missed
    // some.
    UpdateGround();
}

void WeaponFPSController::Init(Weapon&) {
    // One subscription serves all models. Later calls find it set, until Clear drops it and the
    // next Init subscribes again.
    if (!_ground)
        _ground = _ownerController->MotionIndicators().OnChangeGroundEvent.Subscribe([this] { UpdateGround(); });
}

void WeaponFPSController::UpdateGround() {
    if (_currentWeapon) _currentWeapon->SetGround(_ownerController->MotionIndicators().IsGrounded());
}

void WeaponFPSController::OnUpdate() {
    if (!_currentWeapon) return;
    const MotionIndicators& motion = _ownerController->MotionIndicators();
    _currentWeapon->SetMoveState(motion.IsGrounded() && motion.SpeedHorizontal() > 0.01f);
    _currentWeapon->SetRelativeMoveDirection(motion.RelativeMoveDirection());
    _currentWeapon->SetMoveSpeed(motion.SpeedMove() * _moveSpeedMultiplier);
    // The body's blend stays up when it stops or crouches out of a run, and the weapon would be fired lowered.
    // Reloading turns the weapon already: with the run's turn added, a long gun would hide the enemy.
    const bool takesRunningPose = motion.IsRun() && !_currentWeapon->IsReloading();
    // A full change takes 0.15 seconds: with a frame of 0.03 seconds the step is 0.2, so the blend
    // needs five frames from 0 to 1.
    _runBlend = MoveTowards(_runBlend, takesRunningPose ? motion.RunBlend() : 0, Time::Delta() / runBlendTime);
    _currentWeapon->SetRunBlend(_runBlend);
}

void WeaponFPSController::Clear() {
    _ground = {};
    // The member is emptied first, so nothing that runs during the destruction finds a
    // half-destroyed list.
    for (auto& model : std::exchange(_weapons, {})) {
        if (model) model->Destroy();
    }
    _currentWeapon = nullptr;
}

void WeaponFPSController::Die() {
    if (_currentWeapon) _currentWeapon->SetActiveDrop(true);
}

void WeaponFPSController::Revive() {
    // The model dropped at death needn't be the current one any more, so the whole list is reset.
    for (auto& model : _weapons) model->SetActiveDrop(false);
}

void WeaponFPSController::SetPlayerSkin(const std::string& skinKey) {
    _currentPlayerSkinKey = skinKey;
    for (auto& model : _weapons) model->SetPlayerSkin(skinKey);
}

const std::string& WeaponFPSController::CurrentPlayerSkinKey() const {
    const std::string& worn = DataBase::PlayerData().progress.characterSkins.selectSkinKey;
    return IsBlank(_currentPlayerSkinKey) ? worn : _currentPlayerSkinKey;
}
