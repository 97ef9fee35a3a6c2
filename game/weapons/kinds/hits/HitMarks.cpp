/*
 * Ages impact marks: ticks sink a mark towards the surface and fade it near the end, then Expire
 * removes it. HitMarkStandard adds a glow and has one driver at a time, chosen in OnEnable: the
 * bullet pool if there is one, else its own routine. OnDisable lets go of either. HitMarkPaintball
 * ticks itself in OnUpdate.
 */
#include "game/weapons/kinds/hits/HitMarks.h"

#include "engine/Engine.h"
#include "game/weapons/views/pools/ScenePools.h"

using namespace engine;

namespace WeaponSpace {

constexpr float fadeStartFraction = 0.8f;
// Older marks sink, so that a newer one lies on top.
constexpr float firstLift = 0.01f, lastLift = 0.001f;

void HitMark::OnEnable() {
    _age = 0;
    // A reused mark may still have the faded colour of its last life.
    _renderer->Properties().SetColor(SurfaceProperty::BaseColor, _baseColor);
    _markModel->SetLocalPose(-Forward * firstLift, Euler(0, 0, float(Random::Shared().Range(0, 360))));
}

void HitMark::Tick(float deltaTime) {
    _age += deltaTime;
    if (_age >= _liveTime) return Expire();

    const float life = _age / _liveTime;
    _markModel->SetLocalPosition(-Forward * Lerp(firstLift, lastLift, life));
    if (life < fadeStartFraction) return;
    // Falls from 1 to 0 over the fading part: at life 0.9 it is 0.1 / 0.2, so half the base alpha.
    const float left = (1 - life) / (1 - fadeStartFraction);
    _renderer->Properties().SetColor(SurfaceProperty::BaseColor, _baseColor.WithAlpha(_baseColor.a * left));
}

void HitMarkStandard::OnCreate() {
    HitMark::OnCreate();
    _renderer->SharedMaterial()->EnableKeyword("_EMISSION");
}

// Its particle effects clear and restart by themselves with their objects.
void HitMarkStandard::OnEnable() {
    HitMark::OnEnable();
    _emissionFinished = false;
    SetEmission(0);
    _owner = BulletPool::Instance();
    if (_owner) {
        _owner->TrackHitMark(*this);
    } else {
        _standaloneUpdate = StartRoutine(TickAlone());
    }
}

void HitMarkStandard::OnDisable() {
    if (_standaloneUpdate) StopRoutine(std::exchange(_standaloneUpdate, 0));
    if (_owner) _owner->UntrackHitMark(*this);
    _owner = nullptr;
}

void HitMarkStandard::Tick(float deltaTime) {
    HitMark::Tick(deltaTime);
    if (_emissionFinished) return;
    // The tick that reaches _blinkTime still sets the colour, at exactly 1, so the glow stops at
    // the curve's end; later ticks leave it alone.
    _emissionFinished = _age >= _blinkTime;
    SetEmission(_emissionFinished ? 1 : _age / _blinkTime);
}

void HitMarkStandard::SetEmission(float progress) {
    _renderer->Properties().SetColor(SurfaceProperty::EmissionColor,
                                     _gradient.Evaluate(_blinkCurve.Evaluate(progress)));
}

void HitMarkStandard::Expire() {
    // With a subscriber the mark is handed over instead of destroyed.
    if (!OnReleaseEvent.HasSubscribers()) return HitMark::Expire();
    OnReleaseEvent.Raise(*this);
}

Routine HitMarkStandard::TickAlone() {
    while (true) {
        co_yield {};
        Tick(Time::Delta());
    }
}

void HitMarkPaintball::OnCreate() {
    HitMark::OnCreate();
    const int splat = Random::Shared().Range(0, 4);
    // Half the picture each way, then an offset of 0 or 0.5: splat 2 gives scale 0.5, 0.5 and
    // offset 0, 0.5.
    _renderer->Properties().SetVector(SurfaceProperty::BaseMapWindow, Vector4(1, 1, splat % 2, splat / 2) * 0.5f);
}

void HitMarkPaintball::SetColor(const Color& color) {
    // Tick fades from _baseColor, so without this the fade would switch back to the material's
    // colour.
    _baseColor = color;
    _renderer->Properties().SetColor(SurfaceProperty::BaseColor, color);
}

void HitMarkPaintball::OnUpdate() { Tick(Time::Delta()); }

}  // namespace WeaponSpace
