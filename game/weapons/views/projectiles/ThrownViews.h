// Views of what is thrown.
#pragma once

#include "game/weapons/views/projectiles/FiredViews.h"

class SmokeZone;

/// Ends in a burst, and completes with it.
class BurstingBulletView : public BulletView {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _explosionVfx;
    Sound _clipExplosion;

    virtual void Explode();
};

/// The fire itself is made of flame fragments.
class BulletMolotovView : public BurstingBulletView {};

class BouncingGrenadeView : public BurstingBulletView {
public:
    // Set by the scene
    Sound _clipHit;

    void PlayHit() { PlaySound(_clipHit); }
};

class BulletFlashGrenadeView : public BouncingGrenadeView {};

class BulletExplosiveGrenadeView : public BouncingGrenadeView {
public:
    // Set by the scene: the burning fuse
    engine::Ref<engine::SceneObject> _lightVfx;
    engine::Ref<engine::SceneObject> _localSmokeVfx;

    void Explode() override;

    void OnEnable() override;

private:
    void ShowFuse(bool shown);
};

class BulletSubspaceTripmineView : public BurstingBulletView {
public:
    // Set by the scene
    Sound _clipFixed;

    void PlayFixed() { PlaySound(_clipFixed); }
    /// Completes when the last particle has gone.
    void Explode() override;

private:
    engine::Task<> CompleteWhenDark();
};

class BulletPortalGemView : public HummingBulletView {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _explosionVfx;
    Sound _clipExplosion;

    /// The gem breaks.
    void PlayView();
    void Reset() override;
};

/// Completes when its cloud has faded.
class BulletSmokeGrenadeView : public BulletView {
public:
    // Set by the scene
    engine::Ref<SmokeZone> _smokeZone;
    Sound _clipExplosion;

    void SetValues(float radius, float time, const engine::Curve& densityCurve);
    void PlaySmoke();
    /// For late joiners: silent, and starts `elapsed` seconds in.
    void RestoreSmoke(float elapsed);
    void Reset() override;

    void OnCreate() override;
};
