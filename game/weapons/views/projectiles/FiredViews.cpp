/*
 * Reactions of fired projectiles' views to flight, impact and reset. An impact typically moves or
 * hides what is visible, plays a sound and, where the view completes, starts an effect whose
 * particle lifetime sets the delay. Because views are reused, whatever an impact switches off or
 * moves is put back by a reset, by enabling or by the next flight.
 */
#include "game/weapons/views/projectiles/FiredViews.h"

#include "engine/Engine.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/kinds/hits/HitMarks.h"

using namespace engine;
using namespace WeaponSpace;

void BowBulletView::Hit(const Vector3& position) {
    Object().SetPosition(position);
    PlaySound(_soundSetting);
}

void GrenadeLauncherBulletView::Explode(const Vector3& position) {
    Object().SetPosition(position);
    Explode();
}

void GrenadeLauncherBulletView::Explode() {
    PlayToEnd(*_explosionVfx);
    PlaySound(_soundExplosionSetting);
}

void HummingBulletView::OnCreate() {
    _switchingAudioFlyVolume.OnChangeValueEvent.Subscribe(*this,
                                                          [this](float volume) { _audioFly->SetVolume(volume); });
}

void HummingBulletView::PlayFly() {
    // Forcing the switch off first makes the fade start from silence on every flight, even if the
    // last one left it on.
    _switchingAudioFlyVolume.OffForce();
    _switchingAudioFlyVolume.On();
    _audioFly->Play();
}

void BulletFreezeRayView::Hit(const RaycastHit& hit) {
    // Shares the silent part with late joiners, then adds what only a live hit has: completion and
    // the impact sound.
    RestoreRoomImpact(hit.point);
    PlayToEnd(*_hitVFX);
    PlaySound(_soundHit);
}

void BulletFreezeRayView::RestoreRoomImpact(const Vector3& position) {
    SetActiveModel(false);
    _audioFly->Stop();
    _hitVFX->Object().SetPosition(position);
    Play(*_hitVFX);
}

void PaintballBulletView::SetColor(const Color& color) {
    // The colour is also kept, because the mark left by Hit is created later and needs it.
    _color = _line->startColor = _line->endColor = color;
    for (const auto& effect : _particles) effect->settings.startColor = color;
}

void PaintballBulletView::Hit(const RaycastHit& hit) {
    SetActiveModel(false);
    const Quaternion rotation = LookRotation(-hit.normal);
    // Marks are left only on a known collider outside the player and hit layers; the splash and
    // sound below play regardless.
    if (hit.collider && !Expandings::IsIn(*hit.collider, Expandings::PlayerMask() | Expandings::HitMask())) {
        auto& mark = *_hitMarkPrefab->Instantiate(hit.point, rotation).Get<HitMarkPaintball>();
        mark.SetSize(_bulletMarkSize.Random());
        mark.SetColor(_color);
    }
    _paintSplashVFX->Object().SetPose(hit.point, rotation);
    PlayToEnd(*_paintSplashVFX);
    PlaySound(_soundSetting);
}

void PaintballBulletView::Reset() {
    BulletView::Reset();
    _paintSplashVFX->Object().SetPose(Zero, Identity);
}

void RPGBulletModelView::OnEnable() {
    BulletView::OnEnable();
    // Explode turns the smoke off, and BulletView::Reset does not turn it on again.
    _smokeGo->SetActive(true);
}

void RPGBulletModelView::SetSkin(const WeaponSkinData& skin) { _skinSetter->SetSkin(skin); }

void RPGBulletModelView::Explode() {
    SetActiveModel(false);
    _smokeGo->SetActive(false);
    PlayToEnd(*_explosionVfx);
    _audioFly->Stop();
    PlaySound(_soundExplosionSetting);
}

void RPGBulletModelView::SetActiveRagdoll(bool enabled, const Vector3& impulse) {
    // When a ragdoll starts, the body must leave kinematic mode before it is given a velocity to
    // move with.
    _rigidbody->SetKinematic(!enabled);
    _rigidbody->SetVelocity(impulse);
    _rigidbody->SetInterpolated(enabled);
    _flyFier->SetActive(!enabled);
    if (enabled) {
        _audioFly->Stop();
    } else {
        // As a ragdoll the body moves away from its parent, so going back to flight returns it to
        // the local origin.
        _rigidbody->Object().SetLocalPose(Zero, Identity);
    }
}

std::vector<Vector3> RPGBulletModelView::CaptureRoomRagdoll() const {
    const Rigidbody& body = *_rigidbody;
    if (body.IsKinematic()) return {};
    // RestoreRoomRagdoll reads these four by index, so both must keep the same order.
    return {body.Position(), EulerAngles(body.Rotation()), body.Velocity(), body.AngularVelocity()};
}

void RPGBulletModelView::RestoreRoomRagdoll(std::span<const Vector3> data) {
    // Also covers the empty result that CaptureRoomRagdoll gives for a kinematic body.
    if (data.size() < 4) return;
    // Comes first because it sets the velocity to zero and would overwrite the restored one.
    SetActiveRagdoll(true, Zero);
    _rigidbody->SetPose(data[0], Euler(data[1]));
    _rigidbody->SetVelocity(data[2]);
    _rigidbody->SetAngularVelocity(data[3]);
}

void RPGBulletModelView::Reset() {
    BulletView::Reset();
    SetActiveRagdoll(false, Zero);
}
