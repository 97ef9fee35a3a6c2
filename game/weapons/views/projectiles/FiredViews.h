// Views of what guns fire on a ballistic flight.
#pragma once

#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/FlatRenderers.h"
#include "game/audio/AudioSourceProxy.h"
#include "game/base/inhouse/MinMax.h"
#include "game/base/inhouse/Switching.h"
#include "game/weapons/views/projectiles/BulletView.h"

class WeaponSkinSetter;
struct WeaponSkinData;

/// Never completes: the arrow stays where it struck.
class BowBulletView : public BulletView {
public:
    // Set by the scene
    Sound _soundSetting;

    void Hit(const engine::Vector3& position);
};

/// Never completes.
class SlingshotBulletView : public BulletView {
public:
    // Set by the scene
    Sound _soundSetting;

    void Hit() { PlaySound(_soundSetting); }
};

class GrenadeLauncherBulletView : public BulletView {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _explosionVfx;
    Sound _soundExplosionSetting;

    void Explode(const engine::Vector3& position);
    void Explode();
};

/// Hums in flight, with a fade-in.
class HummingBulletView : public BulletView {
public:
    // Set by the scene
    engine::Ref<AudioSourceProxy> _audioFly;
    Switching _switchingAudioFlyVolume;

    void PlayFly();

    void OnCreate() override;
    void OnDestroy() override { _switchingAudioFlyVolume.Dispose(); }
};

class BulletFreezeRayView : public HummingBulletView {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _hitVFX;
    Sound _soundHit;

    void Hit(const engine::RaycastHit& hit);
    /// For late joiners: silent, and never completes.
    void RestoreRoomImpact(const engine::Vector3& position);
};

class PaintballBulletView : public BulletView {
public:
    // Set by the scene
    engine::Ref<engine::TrailRenderer> _line;
    const engine::Template* _hitMarkPrefab = nullptr;
    MinMax _bulletMarkSize{1, 1};
    engine::Ref<engine::ParticleSystem> _paintSplashVFX;
    std::vector<engine::Ref<engine::ParticleSystem>> _particles;  ///< that take the colour
    Sound _soundSetting;

    void SetColor(const engine::Color& color);
    void Hit(const engine::RaycastHit& hit);
    void Reset() override;

private:
    engine::Color _color = engine::Color::White;
};

class RPGBulletModelView : public BulletView {
public:
    // Set by the scene
    engine::Ref<WeaponSkinSetter> _skinSetter;
    engine::Ref<engine::ParticleSystem> _explosionVfx;
    engine::Ref<engine::SceneObject> _smokeGo;
    engine::Ref<engine::SceneObject> _flyFier;
    engine::Ref<engine::Rigidbody> _rigidbody;  ///< of the model; kinematic in flight
    engine::Ref<engine::AudioSource> _audioFly;
    Sound _soundExplosionSetting;

    void SetSkin(const WeaponSkinData& skin);
    void PlayFly() { _audioFly->Play(); }
    void Explode();

    /// A dud tumbles away with this velocity.
    void SetActiveRagdoll(bool enabled, const engine::Vector3& impulse);
    /// Position, Euler angles, velocity and angular velocity of a dud; empty for a live rocket.
    std::vector<engine::Vector3> CaptureRoomRagdoll() const;
    void RestoreRoomRagdoll(std::span<const engine::Vector3> data);

    void Reset() override;

    void OnEnable() override;
};
