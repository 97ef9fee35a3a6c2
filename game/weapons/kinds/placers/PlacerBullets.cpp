/*
 * Carries out what a placer's shot does on arrival. The jump pad shot acts within Launch, the
 * portal beam waits for its view to complete, and the gem waits for a collision. These bullets are
 * reused, so Reset drops what belonged to one shot.
 */
#include "game/weapons/kinds/placers/PlacerBullets.h"

#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/kinds/placers/JumpPadPlacer.h"
#include "game/weapons/views/projectiles/RayViews.h"
#include "game/weapons/views/projectiles/ThrownViews.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;

namespace WeaponSpace {

void BulletJumpPadPlacer::Launch(const HitToGroundData& hit) {
    if (IsReleased()) return;
    // A miss leaves the pad where it was, and the bullet is released all the same.
    if (hit.IsHited() && _jumpPad) {
        const Vector3 forward = JumpPadPlacer::GetRotateDirection(true, hit.startPoint, hit.endPoint, hit.normal);
        _jumpPad->Object().SetPose(hit.endPoint, LookRotation(forward, hit.normal));
        _jumpPad->Object().SetActive(true);
    }
    Release();
}

// BulletPortalGun

void BulletPortalGun::OnCreate() {
    _view->OnComplete.Subscribe(*this, [this] { OpenPortal(); });
}

void BulletPortalGun::Launch(const HitToGroundData& hit) {
    if (IsReleased()) return;
    // Kept because the portal opens only when the view completes, after this call's argument may
    // be gone.
    _hitData = hit;
    _view->Launch(hit);
}

void BulletPortalGun::OpenPortal() {
    OnOpenPortalEvent.Raise(_portalIndex, _hitData);
    Release();
}

void BulletPortalGun::Release() {
    // Keeps a second call from sending another message to the server.
    if (IsReleased()) return;
    SendToServer({});
    BulletToGround::Release();
}

void BulletPortalGun::Reset() {
    // The gun subscribes for each shot. A subscription left over would open a portal under an old
    // attack index.
    OnOpenPortalEvent.Clear();
    _hitData = {};
    BulletToGround::Reset();
}

// BulletPortalGem

void BulletPortalGem::OnCreate() {
    BulletProjectile::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletPortalGem::PlayFly() {
    _view->PlayFly();
    if (const auto player = PlayerShooterComponents::Instance()) {
        _respawn = player->_ownerShooterController->OnRespawnEvent.Subscribe([this] { Release(); });
    }
}

void BulletPortalGem::Reset() {
    // Ends the subscription, so that a respawn cannot release the gem during a later use.
    _respawn = {};
    BulletProjectile::Reset();
}

/// Where the feet go of whoever comes out at that point. Right below a ceiling, they need room.
static Vector3 FeetAt(const Vector3& point, const CharacterCapsule& body) {
    const float height = body.Height() + body.contactOffset;
    const auto ceiling = Physics::Raycast(point, Up, height, Expandings::GroundMask());
    if (!ceiling) return point;
    // With a height of 2 and a ceiling 1.5 above the point, 0.5 is missing. A floor 0.3 below
    // limits the drop to 0.3; with none within 0.5, the feet go down the full 0.5.
    const float missing = height - ceiling->distance;
    const auto floor = Physics::Raycast(point, -Up, missing, Expandings::GroundMask());
    return point - Up * (floor ? floor->distance : missing);
}

void BulletPortalGem::Hit(const Collision&) {
    if (_rigidbody->IsKinematic()) return;  // a corner is two contacts in one step
    const Vector3 position = Object().Position();
    SetFreez(true);
    SendToServer({position});
    StopAutoRelease();
    _view->PlayView();

    auto player = PlayerShooterComponents::Instance();
    // The hit has been sent and shown by now. Without a living player, only the teleport is left
    // out.
    if (!player || !player->_ownerController->IsAlive()) return;
    const MotionIndicators& indicators = player->_ownerController->MotionIndicators();
    const PlayerMotionData motion = indicators.PositionData();
    // Passes on the current rotation, so the player keeps looking the same way.
    player->_ownerController->ForceSetPosition(FeetAt(position, indicators.CharacterController()), motion.yRotation,
                                               motion.xRotation);
}

}  // namespace WeaponSpace
