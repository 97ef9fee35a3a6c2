/*
 * Runs the local player's body frame by frame and tells others what happens to it through events.
 * Init wires up run changes and death, then puts on the saved skin. OnUpdate moves the body first,
 * lets the camera catch up with the new position, and then holds a dead body still and advances
 * the health. Damage, death and skin changes reach the owned parts before the matching event is
 * raised.
 */
#include "game/character/OwnerController.h"

#include "engine/render/cameras/VirtualCamera.h"
#include "game/character/OwnerSoundsController.h"
#include "game/character/camera/CameraOutsideController.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinSetter.h"

using namespace engine;

void OwnerController::Init() {
    _motionController.Init(*Object().Get<CharacterCapsule>());
    _surfaceManager.Init(*this);
    _soundsController->Init(*this);
    MotionIndicators().OnChangeRunEvent.Subscribe(*this, [this](bool isRun) { ShowRun(isRun); });
    _playerHealth.OnDie.Subscribe(*this, [this] { Die(); });
    // Raises OnChangeSkin, so whoever needs the first skin has to subscribe before calling Init.
    SetSkin(DataBase::PlayerData().progress.characterSkins.selectSkinKey);
}

void OwnerController::OnUpdate() {
    _motionController.Update();
    LeadCamera();
    // A ladder grabs any body in front of it, even a dead one.
    if (!IsAlive()) _motionController.SetStatic(true);
    _playerHealth.Update();
    // Tries again each frame until the wait is over. ShowRun clears the flag itself, also when the
    // run ends first.
    if (_isWideningLater) ShowRun(true);
}

/// The weapons shoot in this frame's updates, and where its picture will look.
void OwnerController::LeadCamera() {
    const auto camera = VirtualCamera::Live();
    const auto boom = camera ? camera->Object().GetInParents<CameraOutsideController>() : nullptr;
    if (boom) boom->ComeIn();  // a turn may have swung it into a wall
    VirtualCamera::LeadMainCamera();
}

void OwnerController::OnDestroy() {
    OnDestroyEvent.Raise();
    _surfaceManager.Dispose();
    Object().Destroy();
}

void OwnerController::SetRunPermission(bool isAllowed) {
    _motionController.Move.SetRunEnabled(isAllowed);
    // Noted both when the permission is taken and when it is given back, so the wait in ShowRun
    // counts from the later of the two.
    _weaponUseTime = Time::Now();
}

/// Running widens the field of view, but not between two shots: each of them would zoom in and out again.
void OwnerController::ShowRun(bool isRun) {
    // With the weapon time at 10.0, a run that starts at 10.4 is put off, and the retry from
    // OnUpdate widens the view at 11.0. The end of a run is never put off.
    _isWideningLater = isRun && Time::Now() < _weaponUseTime + 1;
    auto camera = PlayerCamera::Instance();
    if (!camera || _isWideningLater) return;
    isRun ? camera->ViewController().SetChangeFOV(10, 0.5f) : camera->ViewController().SetChangeFOV(0, 0.2f);
}

void OwnerController::Die() {
    _motionController.SetStatic(true);
    OnDieEvent.Raise();
}

void OwnerController::ApplyAutoRotation(const Vector2& delta) {
    const MotionState state = MotionIndicators().State();
    // In a state other than these three the turn is dropped, not kept for later.
    const bool isFree = state == MotionState::Walking || state == MotionState::Climbing || state == MotionState::Dash;
    if (IsActiveAndEnabled() && IsAlive() && isFree) _motionController.ApplyAutoRotation(delta);
}

void OwnerController::KnockBack(const Vector3& velocity, bool isOverrideForce) {
    isOverrideForce ? _motionController.KnockBackOverride(velocity) : _motionController.KnockBack(velocity);
}

void OwnerController::Respawn(const Vector3& position, float bodyYaw, float headPitch) {
    ForceSetPosition(position, bodyYaw, headPitch);
    Reset();
}

void OwnerController::Reset() {
    _playerHealth.Reset();
    _motionController.Reset();
    if (auto camera = PlayerCamera::Instance()) camera->Reset();
}

void OwnerController::ApplayDamage(const Damage& damage) {
    _playerHealth.TakeDamage(damage);
    OnApplayDamageEvent.Raise(damage);
}

// The health has been given the damage before either event is raised, and OnApplayDamageEvent
// comes first.
void OwnerController::TakeDamage(const Damage& damage, const Vector3& dealerPosition) {
    ApplayDamage(damage);
    OnTakeDamageEvent.Raise(damage, dealerPosition);
}

void OwnerController::SetSkin(const std::string& key) {
    for (auto& setter : _skinSetters) setter->SetSkin(key);
    OnChangeSkin.Raise(key);
}
