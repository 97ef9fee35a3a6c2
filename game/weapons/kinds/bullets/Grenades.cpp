/*
 * Each of the three grenades goes off in its own way: one when a fuse set through ActivateTimer
 * runs out, one a fixed time after its first contact, one at the contact itself. At that moment it
 * stops its body, sends its position to the server and starts its view effect. OnCreate ties the
 * release to the end of that effect, so the bullet outlives its own explosion. Reset stops the
 * fuses between uses.
 */
#include "game/weapons/kinds/bullets/Grenades.h"

#include "engine/render/cameras/Camera.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/weapons/views/projectiles/ThrownViews.h"

using namespace engine;

namespace WeaponSpace {

void BulletGrenade::OnCreate() {
    BulletProjectile::OnCreate();
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { Activate(); });
}

// A call that comes after the release is ignored, so a grenade that is already gone cannot be lit
// again.
void BulletGrenade::ActivateTimer(float seconds) {
    if (IsReleased()) return;
    _timer.SetDuration(seconds);
    _timer.ReStart();
}

void BulletGrenade::Reset() {
    BulletProjectile::Reset();
    _timer.Stop();
}

void BulletGrenade::OnDestroy() {
    BulletProjectile::OnDestroy();
    _timer.Dispose();
}

void BulletExplosiveGrenade::OnCreate() {
    BulletGrenade::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletExplosiveGrenade::Hit(const Collision&) { _view->PlayHit(); }

// The position is read once, after the stop, so that the server, the search for bodies and the
// damage falloff all work from the same point.
void BulletExplosiveGrenade::Activate() {
    SetFreez(true);
    _view->Explode();
    const Vector3 position = Object().Position();
    SendToServer({position});
    DealBlast(attack, Reach(position), position, _damageFalloffCurve);
}

float BulletFlashGrenade::FlashbangUtility::CalculateBlindnessIntensity(const Vector3& explosionPosition,
                                                                        const Curve& curve) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return 0;
    const Vector3 seen = camera->WorldToViewport(explosionPosition);
    // Viewport x and y run from 0 to 1 across the screen, and z is the depth in front of the
    // camera. A flash at (0.5, 1.2, 8) lies above the picture and gives 0, as does one behind the
    // camera with a negative z.
    if (seen.z <= 0 || seen.x < 0 || seen.x > 1 || seen.y < 0 || seen.y > 1) return 0;

    const Vector3 eye = camera->Object().Position();
    const float distance = Distance(eye, explosionPosition);
    if (distance <= 0.01f) return 0;
    if (Physics::Raycast(eye, explosionPosition - eye, distance + 0.05f, Expandings::EnvironmentMask())) return 0;
    return curve.Evaluate(distance);
}

void BulletFlashGrenade::FlashbangUtility::Blind(const Vector3& explosionPosition, const Curve& curve) {
    const auto player = PlayerShooterComponents::Instance();
    if (!player || !player->_viewShooterVFXController) return;
    // An intensity of 0 is still handed to Play; nothing is filtered here.
    const float intensity = CalculateBlindnessIntensity(explosionPosition, curve);
    player->_viewShooterVFXController->Flash().Play(explosionPosition, intensity);
}

void BulletFlashGrenade::OnCreate() {
    BulletProjectile::OnCreate();
    ReleaseWhenComplete(*_view);
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { Explode(); });
}

// Must come before the first contact, because Hit starts the timer with the time set here.
void BulletFlashGrenade::InitFlash(float explodeTime, const Curve& blindingIntensityCurve) {
    _timer.SetTime(explodeTime);
    _blindingIntensityCurve = blindingIntensityCurve;
}

void BulletFlashGrenade::Hit(const Collision&) {
    // Later bounces find the timer running and leave it alone. With a fuse of 1.5 seconds and
    // contacts at 0 and 0.4, it explodes at 1.5, not at 1.9.
    if (!_timer.IsActive()) _timer.Start();
    _view->PlayHit();
}

void BulletFlashGrenade::Explode() {
    const Vector3 position = Object().Position();
    SendToServer({position});
    SetFreez(true);
    _view->Explode();
    FlashbangUtility::Blind(position, _blindingIntensityCurve);
}

void BulletFlashGrenade::Reset() {
    BulletProjectile::Reset();
    _timer.Stop();
}

void BulletFlashGrenade::OnDestroy() {
    BulletProjectile::OnDestroy();
    _timer.Dispose();
}

void BulletSmokeGrenade::OnCreate() {
    BulletProjectile::OnCreate();
    ReleaseWhenComplete(*_view);
}

void BulletSmokeGrenade::SetValues(float radius, float time, const Curve& densityCurve) {
    _view->SetValues(radius, time, densityCurve);
}

void BulletSmokeGrenade::Hit(const Collision&) {
    SetFreez(true);
    SendToServer({Object().Position()});
    _view->PlaySmoke();
    // The smoke may outlast the normal life time, so from here on only the end of the view effect
    // is left to release the bullet.
    StopAutoRelease();
}

}  // namespace WeaponSpace
