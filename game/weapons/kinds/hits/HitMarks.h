// Impact decals. A mark faces into its surface, lies a little in front of it so that it doesn't flicker, and fades in
// the last fifth of its life.
#pragma once

#include "engine/draw/Gradient.h"
#include "engine/math/Curve.h"
#include "engine/render/ParticleSystem.h"
#include "game/weapons/views/pools/Pool.h"

class BulletPool;

namespace WeaponSpace {

class HitMark : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Renderer> _renderer;
    engine::Ref<engine::SceneObject> _markModel;  ///< a child
    float _liveTime = 10;

    float LifeTime() const { return _liveTime; }
    void SetSize(float scale) { _markModel->SetLocalScale(engine::Vector3(scale)); }

    virtual void Tick(float deltaTime);

    void OnCreate() override { _baseColor = _renderer->SharedMaterial()->BaseColor(); }
    void OnEnable() override;

protected:
    virtual void Expire() { Object().Destroy(); }

    engine::Color _baseColor;
    float _age = 0;
};

/// A bullet hole that glows for a moment. Pooled, and ticked by the bullet pool where there is one.
class HitMarkStandard : public HitMark, public IPoolable {
public:
    // Set by the scene
    engine::Curve _blinkCurve;  ///< maps the glow's progress to a gradient position
    engine::Gradient _gradient;
    float _blinkTime = 1;

    int activeIndex = -1;  ///< in the bullet pool's list of live marks

    void Tick(float deltaTime) override;
    void SetEmission(float progress);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Expire() override;
    engine::Routine TickAlone();

    engine::Ref<BulletPool> _owner;
    engine::RoutineId _standaloneUpdate = 0;
    bool _emissionFinished = false;
};

/// A splat, one of the four in its material's picture. Destroys itself.
class HitMarkPaintball : public HitMark {
public:
    void SetColor(const engine::Color& color);

    void OnCreate() override;
    void OnUpdate() override;
};

}  // namespace WeaponSpace
