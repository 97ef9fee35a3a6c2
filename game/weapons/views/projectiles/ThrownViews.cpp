/*
 * Plays the end of thrown objects: the model is hidden, and an effect and a sound take its place.
 * Completion follows the effect, through PlayToEnd, a wait on the particles or the smoke zone's
 * own event. What an ending changed is put back by OnEnable or Reset before the view flies again.
 */
#include "game/weapons/views/projectiles/ThrownViews.h"

#include "engine/Engine.h"
#include "game/weapons/views/effects/SmokeZone.h"

using namespace engine;

void BurstingBulletView::Explode() {
    SetActiveModel(false);
    PlayToEnd(*_explosionVfx);
    PlaySound(_clipExplosion);
}

void BulletExplosiveGrenadeView::OnEnable() {
    BulletView::OnEnable();
    // Explode puts the fuse out, so a view that is used again has to light it here.
    ShowFuse(true);
}

void BulletExplosiveGrenadeView::Explode() {
    ShowFuse(false);
    BurstingBulletView::Explode();
}

void BulletExplosiveGrenadeView::ShowFuse(bool shown) {
    _lightVfx->SetActive(shown);
    _localSmokeVfx->SetActive(shown);
}

void BulletSubspaceTripmineView::Explode() {
    SetActiveModel(false);
    Play(*_explosionVfx);
    CompleteWhenDark().Forget();
    PlaySound(_clipExplosion);
}

Task<> BulletSubspaceTripmineView::CompleteWhenDark() {
    co_await WaitUntil([effect = _explosionVfx] { return !effect->IsAlive(true); }, DisabledToken());
    Complete();
}

void BulletPortalGemView::PlayView() {
    SetActiveModel(false);
    _audioFly->Stop();
    PlayToEnd(*_explosionVfx);
    PlaySound(_clipExplosion);
}

void BulletPortalGemView::Reset() {
    BulletView::Reset();
    _audioFly->Stop();
}

void BulletSmokeGrenadeView::OnCreate() {
    // The zone alone decides when the grenade is done, for a fresh cloud and a restored one alike.
    _smokeZone->OnComplete.Subscribe(*this, [this] { Complete(); });
}

void BulletSmokeGrenadeView::SetValues(float radius, float time, const Curve& densityCurve) {
    _smokeZone->SetValues(radius, time, densityCurve);
}

void BulletSmokeGrenadeView::PlaySmoke() {
    // A fresh cloud is a restored one with zero seconds elapsed; only the sound is added.
    RestoreSmoke(0);
    PlaySound(_clipExplosion);
}

void BulletSmokeGrenadeView::RestoreSmoke(float elapsed) {
    SetActiveModel(false);
    _smokeZone->Play(elapsed);
}

void BulletSmokeGrenadeView::Reset() {
    BulletView::Reset();
    _smokeZone->Reset();
}
