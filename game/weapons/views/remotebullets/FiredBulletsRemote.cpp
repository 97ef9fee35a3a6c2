/*
 * Turns the owner's events into view calls and changes of flight, where the number of vectors
 * tells what happened. Local contacts may show an impact early, but the release is left to an
 * event, the view's completion or the life time. Restores let the base act first and touch the
 * view only if the object is still in use.
 */
#include "game/weapons/views/remotebullets/FiredBulletsRemote.h"

#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

static void LogIncorrectData() { Log::Error("Incorrect data for bullet activation"); }

// Arrow

void BulletBowRemote::ReceiveFromServer(Vectors vectorData) { vectorData.empty() ? Release() : Stick(vectorData[0]); }

// Both a local contact and the owner's event lead here, so the owner's position corrects an arrow
// that has already stuck somewhere else.
void BulletBowRemote::Stick(const Vector3& position) {
    _view->Hit(position);
    _ballistic.Deactivate();
}

// Stone. Between the owner's reports the flight bounces it by itself.

void BulletSlingshotRemote::Configure(const WeaponData& data) {
    BulletBallisticRemote::Configure(data);
    _ballistic.SetBounciness(dynamic_cast<const GunSlingshotData&>(data).bounciness);
}

void BulletSlingshotRemote::ReceiveFromServer(Vectors vectorData) {
    // Any count but two ends the stone, so the reads below stay within the data.
    if (vectorData.size() != 2) return Release();
    Fly(vectorData[0], vectorData[1]);
    _view->Hit();
}

// Freeze bolt

void BulletFreezeRayRemote::Launch(Vectors vectorData) {
    BulletBallisticRemote::Launch(vectorData);
    _view->PlayFly();
}

void BulletFreezeRayRemote::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    _view->Hit(hit);
}

void BulletFreezeRayRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    BulletBallisticRemote::RestoreRoomState(state);
    // A bolt that has struck is recognised by its snapshot: it no longer moves, and it has a view
    // whose model is hidden.
    const bool hasStruck = !state.moving && state.hasView && !state.modelVisible;
    if (hasStruck && !IsReleased()) _view->RestoreRoomImpact(state.position);
}

// Paintball

void BulletPaintballRemote::Hit(const RaycastHit& hit) {
    _ballistic.Deactivate();
    _view->Hit(hit);
}

// Shell and rocket. The flight ends with the event, or it would carry the explosion along.

void BulletGrenadeLauncherRemote::ReceiveFromServer(Vectors vectorData) {
    _ballistic.Deactivate();
    if (!vectorData.empty()) return _view->Explode(vectorData[0]);
    LogIncorrectData();
    // Without a position the shell still explodes where it is, so the replica gets its ending.
    _view->Explode();
}

void BulletRPGRemote::Launch(Vectors vectorData) {
    BulletBallisticRemote::Launch(vectorData);
    _view->PlayFly();
}

void BulletRPGRemote::ReceiveFromServer(Vectors vectorData) {
    _ballistic.Deactivate();
    // Two vectors make a dud and one an explosion at that point. Any other count is logged, and
    // the rocket explodes where its view stands.
    if (vectorData.size() == 2) return _view->SetActiveRagdoll(true, vectorData[1]);
    vectorData.size() == 1 ? _view->Object().SetPosition(vectorData[0]) : LogIncorrectData();
    _view->Explode();
}

void BulletRPGRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    BulletBallisticRemote::RestoreRoomState(state);
    // Only exactly four extra entries are passed on as a tumbling rocket; any other number leaves
    // the view as the base restored it.
    if (!IsReleased() && state.extra.size() == 4) _view->RestoreRoomRagdoll(state.extra);
}
