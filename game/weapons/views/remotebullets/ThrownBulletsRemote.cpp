/*
 * Plays back, on this client, what becomes of projectiles thrown by other players. A live event
 * enters through ReceiveFromServer, which stops the projectile at the event's first vector and
 * starts the effect in its view. A client that catches up later goes through RestoreRoomEvent or
 * RestoreRoomState, where the effect is skipped, replayed or advanced by the time already gone.
 * The mine and the bottle also keep state between events, and their Reset must clear it before the
 * object is used again.
 */
#include "game/weapons/views/remotebullets/ThrownBulletsRemote.h"

#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/kinds/bullets/Grenades.h"

using namespace engine;

// Grenade

void BulletExplosiveGrenadeRemote::ReceiveFromServer(Vectors vectorData) {
    // Without a position there is nothing to stop at, and the index below would be out of range.
    if (vectorData.empty()) return;
    StopAt(vectorData[0]);
    _view->Explode();
}

// Flash

void BulletFlashGrenadeRemote::Configure(const WeaponData& data) {
    // The cast to a reference throws for another weapon's record. The curve is read when the
    // grenade goes off, so this has to run before that.
    _blindingIntensityCurve = dynamic_cast<const FlashGrenadeData&>(data).blindingIntensityCurve;
}

void BulletFlashGrenadeRemote::ReceiveFromServer(Vectors vectorData) {
    if (vectorData.empty()) return;
    StopAt(vectorData[0]);
    _view->Explode();
    const auto player = PlayerShooterComponents::Instance();
    // Immortality only skips the blinding; the explosion above is shown anyway.
    if (player && player->_ownerShooterController->IsImmortal()) return;
    WeaponSpace::BulletFlashGrenade::FlashbangUtility::Blind(vectorData[0], _blindingIntensityCurve);
}

void BulletFlashGrenadeRemote::RestoreRoomEvent(Vectors data, double) {
    if (data.empty()) return;
    StopAt(data[0]);
    _view->Explode();
}

void BulletFlashGrenadeRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    // With an event time above 0, last version 3 and state version 4 the explosion plays; a state
    // still at version 3 doesn't play it twice.
    const bool isEventUnseen = state.eventTime > 0 && LastRoomEventVersion() < state.eventVersion;
    RestoreWithoutEvent(state);
    // The restore may have ended with a release, and a released projectile must not start an
    // effect.
    if (isEventUnseen && !IsReleased()) _view->Explode();
}

// Smoke

void BulletSmokeGrenadeRemote::Configure(const WeaponData& data) {
    const auto& smoke = dynamic_cast<const SmokeGrenadeData&>(data);
    _view->SetValues(smoke.smokeRadius, smoke.smokeTime, smoke.smokeDensityCurve);
}

void BulletSmokeGrenadeRemote::ReceiveFromServer(Vectors vectorData) {
    if (vectorData.empty()) return;
    StopAt(vectorData[0]);
    // Keeps the automatic release from cutting the cloud short. The end of the view, registered in
    // OnCreate, releases the projectile instead.
    StopAutoRelease();
    _view->PlaySmoke();
}

void BulletSmokeGrenadeRemote::RestoreRoomEvent(Vectors data, double eventTime) {
    if (data.empty()) return;
    StopAt(data[0]);
    StopAutoRelease();
    // An event 4 seconds ago brings the cloud up as 4 seconds old.
    _view->RestoreSmoke(SecondsSince(eventTime));
}

void BulletSmokeGrenadeRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    RestoreWithoutEvent(state);
    if (!IsReleased() && state.eventTime > 0) _view->RestoreSmoke(SecondsSince(state.eventTime));
}

// Gem

void BulletPortalGemRemote::Launch(Vectors vectorData) {
    BulletProjectileRemote::Launch(vectorData);
    _view->PlayFly();
}

void BulletPortalGemRemote::ReceiveFromServer(Vectors vectorData) {
    if (vectorData.empty()) return;
    StopAt(vectorData[0]);
    StopAutoRelease();
    _view->PlayView();
}

// Mine

void BulletSubspaceTripmineRemote::ReceiveFromServer(Vectors vectorData) {
    // The second vector decides between resting and going off, so one alone is not enough. After
    // the explosion further events are ignored until Reset.
    if (_hasExploded || vectorData.size() < 2) return;
    StopAutoRelease();
    StopAt(vectorData[0]);
    if (vectorData.size() >= 3) _rigidbody->SetRotation(Euler(vectorData[2]));
    // Only exactly 1 means at rest. The first such event plays the placing; a repeated one finds
    // _isFixed already true and merely updates the pose.
    if (vectorData[1].x != 1) {
        _hasExploded = true;
        _view->Explode();
    } else if (!std::exchange(_isFixed, true)) {
        PlayPlace();
    }
}

void BulletSubspaceTripmineRemote::RestoreRoomEvent(Vectors data, double) {
    _isFixed = true;  // so that its placing isn't heard again
    ReceiveFromServer(data);
}

void BulletSubspaceTripmineRemote::Reset() {
    BulletProjectileRemote::Reset();
    // Otherwise a reused mine would ignore its events after an earlier explosion, or be placed
    // without a sound.
    _isFixed = _hasExploded = false;
}

// Molotov

void BulletMolotovRemote::Init(const FlameSettings& settings, Pool<FlameFragmentRemote> pool) {
    _flameSettings = settings;
    _flameFragmentPool = std::move(pool);
}

// Takes a flame at the bottle's current pose, so a live burst has to call StopAt first. Init must
// have supplied the pool and the settings.
FlameFragmentRemote& BulletMolotovRemote::AddFlame() {
    FlameFragmentRemote& flame = _flameFragmentPool.Get(Object().Position(), Object().Rotation());
    flame.SetBallisticSettings(_flameSettings.ballistic, _flameSettings.lifetime, _flameSettings.maxReflectCount,
                               _flameSettings.reflectAngle);
    return _roomFlames.Add(flame);
}

void BulletMolotovRemote::ReceiveFromServer(Vectors vectorData) {
    if (vectorData.empty()) return Release();
    _roomFlames.ReleaseAll();  // a bottle bursts once, however often a peer sends the event
    StopAt(vectorData[0]);
    _view->Explode();
    SetRoomLifetime(_flameSettings.burningTime);
    // Six vectors give one position and five flames.
    for (const Vector3& direction : vectorData.subspan(1)) AddFlame().Launch(direction);
}

void BulletMolotovRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    // The snapshot lists its flames in full, so those from an earlier event or snapshot would
    // otherwise burn twice.
    _roomFlames.ReleaseAll();
    RestoreWithoutEvent(state);
    if (IsReleased() || state.eventTime <= 0) return;
    _view->SetActiveModel(false);
    // The flames' values date from the snapshot, not from the burst, so they are advanced only by
    // the time since then.
    const float elapsed = SecondsSince(state.snapshotTime);
    // Four vectors describe one flame: nine make two flames, and the odd one left over is ignored.
    for (Vectors rest = state.extra; rest.size() >= 4; rest = rest.subspan(4)) {
        AddFlame().RestoreRoomState(rest[0], rest[1], rest[2], rest[3], elapsed);
    }
}

void BulletMolotovRemote::Reset() {
    _roomFlames.ReleaseAll();
    BulletProjectileRemote::Reset();
}
