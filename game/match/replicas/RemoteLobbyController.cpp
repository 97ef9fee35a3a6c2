/*
 * Glides a lobby character towards the latest replicated position and turn. SI_ChangePlayerData
 * only moves the targets; OnUpdate closes in on them each frame, and ForceSetPosition skips the
 * glide. OnLateUpdate hides the body when it crowds the camera.
 */
#include "game/match/replicas/RemoteLobbyController.h"

#include "engine/render/HollowBody.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/PlayerComponents.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/skins/CharacterSkinsStorage.h"

using namespace engine;

/// To the line from a player's feet to the head, which doesn't breathe.
static float DistanceToPlayer(const Vector3& point, const SceneObject& feet) {
    constexpr float height = 1.8f;
    Vector3 offset = point - feet.Position();
    // Takes off the part of the height that lies between feet and head: a point 1.6 above the feet
    // keeps only its horizontal distance, while one at 2.0 keeps 0.2 of height.
    offset.y -= std::clamp(offset.y, 0.f, height);
    return Length(offset);
}

// Without this the character would glide to the origin until its first sample.
void RemoteLobbyController::OnCreate() {
    _positionTarget = Object().Position();
    _rotationYTarget = _bodyRotate->LocalEulerAngles().y;
}

void RemoteLobbyController::SI_InitPlayerInfo(GameModePlayer& player) {
    if (_playerInfo) _playerInfo->Init(player);
}

void RemoteLobbyController::SI_SetActivePlayerInfo(bool active) {
    if (_playerInfo) _playerInfo->SetActive(active);
}

void RemoteLobbyController::SI_ChangePlayerData(const PlayerMotionData& previous, const PlayerMotionData& now) {
    // A NaN target would get into the position, and interpolating from there could never leave it.
    if (!now.IsFinite()) return;
    _positionTarget = now.position;
    _rotationYTarget = now.yRotation;
    if (now.isCrouch != previous.isCrouch) ChangeCrouch(now.isCrouch);
    if (now.isClimbing != previous.isClimbing) ChangeClimbing(now.isClimbing);
}

void RemoteLobbyController::SI_SetSkin(int32_t skinIndex) {
    if (_skinSetter) _skinSetter->SetSkin(DataBase::StaticData().characterSkinsStorage->GetKeyOfIndex(skinIndex));
}

void RemoteLobbyController::SI_SetSurface(SurfaceType surface) {
    _animation->_soundsController->_characterMotionSoundPlayer->SetSurface(surface);
}

void RemoteLobbyController::ForceSetPosition(const Vector3& position, float bodyRotate) {
    // The targets move as well, or OnUpdate would drag the body back to the old ones.
    _positionTarget = position;
    Object().SetPosition(position);
    _rotationYTarget = bodyRotate;
    _bodyRotate->SetLocalRotation(Euler(0, bodyRotate, 0));
}

void RemoteLobbyController::OnUpdate() {
    const float horizontal = _lerpValueHorizontald * Time::Delta();
    const Vector3 position = Object().Position();
    Vector3 next = Lerp(position, _positionTarget, horizontal);
    // Height has a rate of its own: at 0.01 seconds a frame and the default rates, it closes a
    // fifth of the gap and the rest a tenth.
    next.y = Lerp(position.y, _positionTarget.y, _lerpVertical * Time::Delta());
    Object().SetPosition(next);
    _bodyRotate->SetRotation(Slerp(_bodyRotate->Rotation(), AngleAxis(_rotationYTarget, Up), horizontal));
}

/// Whoever stands right before the camera would fill the picture.
void RemoteLobbyController::OnLateUpdate() {
    constexpr float reach = 1.4f;
    const Ref<Camera> camera = Camera::Main();
    const Ref<PlayerComponents> me = PlayerComponents::Instance();
    if (!camera || !me) return;
    const Vector3& eye = camera->Object().Position();
    // Hides only a body that is also nearer to the camera than the local player's own. With the
    // camera on the local player's body that distance is 0, and nobody is hidden.
    _hollowBody->isHidden = DistanceToPlayer(eye, Object()) < std::min(reach, DistanceToPlayer(eye, me->Object()));
}
