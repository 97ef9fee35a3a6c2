/*
 * Shows the local player's death and undoes it at the respawn. The model classes start and stop
 * the ragdoll, in first person after swapping the arms for a whole body. The camera handler puts
 * the death camera over the body and, if the killer is another living player, that player's view
 * above it; when the killer dies, the death camera shows again. Holding the view needs a killer,
 * and stopping ends all three views.
 */
#include "game/character/death/PlayerDeath.h"

#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/OwnerController.h"
#include "game/character/camera/CameraOutsideController.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/replicas/RemoteShooterController.h"

using namespace engine;

void PlayerModelDeathControll::PlayDeath(const Vector3& dieDirection) {
    _ragdollSwitcher->SetDiscarding(dieDirection);
    _ragdollSwitcher->SwitchActice(true);
}

void PlayerModelDeathControll::StopDeath() { _ragdollSwitcher->SwitchActice(false); }

void PlayerModelDeathControllFPS::PlayDeath(const Vector3& dieDirection) {
    _modelBase->SetActive(false);
    _modelDie->SetActive(true);
    // Comes after the body is shown, as the ragdoll's delay of a frame lets that model take its
    // pose.
    PlayerModelDeathControll::PlayDeath(dieDirection);
}

void PlayerModelDeathControllFPS::StopDeath() {
    PlayerModelDeathControll::StopDeath();
    _modelBase->SetActive(true);
    _modelDie->SetActive(false);
}

void DieCamera::SetActive(bool enabled) {
    if (enabled) {
        Reset();
        TurnBoom();
        _boom->ComeIn();  // its own updates may begin only after the first picture
    }
    Object().SetActive(enabled);
}

/// To the side with the most room, counting also the next one, to which the circle leads.
void DieCamera::TurnBoom() {
    constexpr float side = 45;
    float most = 0;
    // With reaches of 4, 1, 3 and 3 at 0, 45, 90 and 135 degrees and none elsewhere, 90 wins with
    // 6 over 0 with 5. If there is no room anywhere, the boom keeps its rotation.
    for (float yaw = 0; yaw < 360; yaw += side) {
        const Quaternion rotation = Euler(_pitch, yaw, 0);
        const float room = _boom->ReachAt(rotation) + _boom->ReachAt(Euler(_pitch, yaw + side, 0));
        if (room <= most) continue;
        most = room;
        _boom->Object().SetLocalRotation(rotation);
    }
}

void DieCamera::Circle(const Vector3& feet) { Object().SetPosition(feet + Up * _height); }

static Ref<RemoteShooterController> ReplicaOf(uint64_t client) {
    // Null for the player's own id too, so a death by one's own hand gets the death camera.
    if (!MultiplayerManager::Instance() || client == MultiplayerManager::GetMyNetworkID()) return nullptr;
    const auto shooter = MultiplayerManager::TryGetPlayerShooter(client);
    return shooter ? shooter->RemoteShooterController() : nullptr;
}

void OwnerDieCameraHandler::OnUpdate() {
    const auto body = Object().Get<OwnerController>();
    // Not updated in a fall or after death, so it keeps the last place before the fall.
    if (body->IsAlive() && body->MotionIndicators().IsGrounded()) _lastFooting = Object().Position();
}

void OwnerDieCameraHandler::StartDie(uint64_t killerId) {
    // Must come before a new killer is stored, or the view of the previous one would stay on.
    LeaveKiller();
    // Whoever fell off the map would see its underside.
    constexpr float deepest = 30;
    const Vector3 feet = Object().Position();
    const bool isOverGround =
        Physics::Raycast(feet + Up, -Up, deepest, ~MotionController::IgnoreMask(), TriggerQuery::Ignore).has_value();
    // Has to precede the activation, which looks for room around this place.
    _dieCamera->Circle(isOverGround ? feet : _lastFooting.value_or(feet));
    // Below the killer's view in priority: it is what remains when the killer dies or leaves the match.
    _dieCamera->SetActive(true);
    const auto killer = ReplicaOf(killerId);
    if (!killer || !killer->IsAlive()) return;
    _killer = killer;
    _killer->SwitchCameraView(true);
    _killerDied = _killer->OnDieEvent.Subscribe([this] {
        LeaveKiller();
        // Brings the boom back to the side chosen at the start, the one with the most room.
        _dieCamera->Reset();
    });
}

void OwnerDieCameraHandler::HoldView() {
    if (!_killer) return;
    const SceneObject& eye = Camera::Main()->Object();
    // The killer stays stored, so that StopDie can still switch that view off.
    _stillCamera->SetPose(eye.Position(), eye.Rotation());
    _stillCamera->SetActive(true);
}

void OwnerDieCameraHandler::StopDie() {
    _dieCamera->SetActive(false);
    _stillCamera->SetActive(false);
    LeaveKiller();
}

void OwnerDieCameraHandler::LeaveKiller() {
    _killerDied.End();
    // Cleared before the call, so a repeated call finds no killer and switches nothing.
    if (const auto killer = std::exchange(_killer, nullptr)) killer->SwitchCameraView(false);
}

void MoveToTarget::OnEnable() {
    // OnDisable has cancelled the old source, so each activation needs a new one.
    _following = {};
    Follow(_following.Token()).Forget();
}

Task<> MoveToTarget::Follow(CancellationToken token) {
    while (true) {
        // Set before the first wait, so the object doesn't spend a frame at its old place.
        SetPosition();
        if (_moveType == MoveType::EndOfFrame) {
            co_await EndOfFrame(token);
        } else {
            co_await NextFrame(token);
        }
    }
}
