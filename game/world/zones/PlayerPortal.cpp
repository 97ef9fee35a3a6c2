/*
 * Moves the local player from an entry portal to its partner. The trigger reports the player, the
 * entry checks that both ends are active and its own cooldown is over, and the partner then
 * places, turns and pushes the body. Link also switches the trigger's object, so an unlinked
 * portal gets no entries.
 */
#include "game/world/zones/PlayerPortal.h"

#include "engine/Engine.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"

using namespace engine;

void PlayerPortal::OnCreate() {
    _triggerZone->OnEnterEvent.Subscribe(*this, [this] { OnPlayerEnter(); });
}

void PlayerPortal::OnEnable() {
    _coolDownEnd = 0;
    Link(_linkedPortal);
}

void PlayerPortal::Link(Ref<PlayerPortal> portal) {
    _linkedPortal = portal;
    _triggerZone->Object().SetActive(bool(portal));
}

void PlayerPortal::StartCoolDown() { _coolDownEnd = Time::Now() + _coolDownTime; }

void PlayerPortal::OnPlayerEnter() {
    if (!_isActive || Time::Now() < _coolDownEnd || !_linkedPortal || !_linkedPortal->_isActive) return;
    StartCoolDown();
    _linkedPortal->ReleasePlayer(*this);
    OnPlayerEnterEvent.Raise();
}

void PlayerPortal::ReleasePlayer(const PlayerPortal& entry) {
    // The exit cools down as well, or the player arriving in its trigger would be sent straight
    // back.
    StartCoolDown();
    OwnerController& body = *PlayerComponents::Instance()->_ownerController;
    const CharacterCapsule& capsule = body.MotionIndicators().CharacterController();
    const SceneObject& exit = Object();
    // Into the entry's local space, half a turn about up, then out by the exit: someone looking
    // into the entry looks out of the exit.
    const Quaternion through = exit.Rotation() * AngleAxis(180, Up) * glm::inverse(entry.Object().Rotation());
    const float yaw = EulerAngles(LookRotation(through * body.MotionIndicators().LookDirection(), exit.Up())).y;
    body.ForceSetPosition(GetSpawnPosition(exit.Position(), exit.Forward(), capsule.Height(), capsule.Radius(), 0.02f),
                          yaw, 0);
    body._motionController.KnockBackOverride(_exitPoint->Forward() * _playerReleaseForce);
    OnPlayerReleaseEvent.Raise();
}

Vector3 PlayerPortal::GetSpawnPosition(const Vector3& portalCenter, const Vector3& portalForward, float height,
                                       float radius, float extraOffset) {
    // With height 2, radius 0.5 and offset 0.02 the feet are 0.52 from a wall portal, 0.02 above
    // one in the floor and 2.02 below one in the ceiling.
    const Vector3 normal = Normalized(portalForward);
    return portalCenter + normal * (radius - std::min((height - radius) * normal.y, radius * normal.y) + extraOffset);
}

void PortalLink::OnStart() {
    _potralA->Link(_potralB);
    _potralB->Link(_potralA);
    _potralA->SetActive(true);
    _potralB->SetActive(true);
}
