/*
 * Hands each shot to a view that does the visible travelling, while the replica handles the
 * release. Traces and beams are released when their view completes. The portal shot instead
 * announces its arrival and stays until an empty event or the life time ends it, and the jump pad
 * is placed without any travel.
 */
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"

#include "game/weapons/core/data/GunData.h"
#include "game/weapons/views/projectiles/RayViews.h"
#include "game/weapons/views/projectiles/TraceViews.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;

void BulletHitScanRemote::OnCreate() { ReleaseWhenComplete(*_view); }

void BulletHitScanRemote::Launch(Vectors vectorData) {
    BulletRemote::Launch(vectorData);
    // The view multiplies this direction by its step, so a vector of length 2 would move the trace
    // two steps a frame.
    _view->Launch(Normalized(vectorData[0]));
}

void BulletHitScanRemote::LaunchAt(const RaycastHit& target) {
    // The base launch ignores its vectors, so an empty list will do.
    BulletRemote::Launch({});
    _view->Launch(WeaponSpace::HitScanVisualInfo::From(Object().Position(), target));
}

void BulletExogunRemote::Configure(const WeaponData& data) {
    // The effect is made for a radius of 1, so a radius of 5 makes it five times as large.
    _view.As<ExogunBulletView>()->SetRadius(dynamic_cast<const ExogunData&>(data).explodeRadius);
}

void BulletLaserRayRemote::OnCreate() { ReleaseWhenComplete(*_view); }

// The base launch is not called, so no life time runs and the beam lasts until its view completes.
void BulletLaserRayRemote::Launch(Vectors vectorData) { _view->Launch({vectorData.begin(), vectorData.end()}); }

// Portal shot

void BulletPortalGunRemote::OnCreate() {
    _view->OnComplete.Subscribe(*this, [this] { OnOpenPortalEvent.Raise(_portalIndex, _hitData); });
}

void BulletPortalGunRemote::Launch(Vectors) { Log::Error("DONT USE!"); }

void BulletPortalGunRemote::LaunchOverride(const Vector3& startP, const Vector3& endP, const Vector3& normal,
                                           int portalIndex) {
    BulletRemote::Launch({});
    _portalIndex = portalIndex;
    _hitData = {startP, endP, normal};
    _view->Launch(_hitData);
}

void BulletPortalGunRemote::ReceiveFromServer(Vectors vectorData) {
    if (vectorData.empty()) return Release();
    Log::Error("[BulletPortalGunRemote] ReceiveFromServer: Incorrect data for bullet activation");
}

void BulletPortalGunRemote::Reset() {
    // Without this, the next shot from the pool would also call the handlers of the previous one.
    OnOpenPortalEvent.Clear();
    _hitData = {};
    _portalIndex = 0;
    BulletRemote::Reset();
}

// Jump pad

void BulletJumpPadPlacerRemote::Place(JumpPad& pad, Vectors vectors) {
    // Reads three vectors, so the caller must supply them all.
    pad.Object().SetPose(vectors[1], LookRotation(vectors[0], vectors[2]));
    pad.Object().SetActive(true);
}

void BulletJumpPadPlacerRemote::SetJumpPad(JumpPad& pad) { _jumpPad = pad; }

void BulletJumpPadPlacerRemote::Launch(Vectors vectorData) {
    // SetJumpPad must have been called before the launch, as the pad is used here without a check.
    Place(*_jumpPad, vectorData);
    Release();
}
