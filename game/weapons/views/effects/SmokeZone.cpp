/*
 * Drives a smoke cloud from a single age. Play sets the age, OnUpdate advances it, and Show
 * derives scale and density from it until the cloud ends with Reset and Complete. Meanwhile the
 * trigger zone adds or removes a smoke source on the player's screen, whose density OnUpdate sets
 * by the camera's distance. SetValues must come before Play, with a radius above 0, since OnUpdate
 * divides by it.
 */
#include "game/weapons/views/effects/SmokeZone.h"

#include "engine/Engine.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/PlayerComponents.h"
#include "game/world/zones/TriggerZoneShooter.h"

using namespace engine;

constexpr float growthTime = 0.5f, fadeTime = 1;

void SmokeZone::OnCreate() {
    _triggerZone->OnEnterOwnerEvent.Subscribe(*this, [this](const auto&) { EnterScreen(); });
    _triggerZone->OnExitOwnerEvent.Subscribe(*this, [this](const auto&) { LeaveScreen(); });
    _triggerZone->SetActive(true);
}

void SmokeZone::SetValues(float radius, float time, const Curve& densityCurve) {
    _radius = radius;
    _time = std::max(time, 0.f);
    _densityCurve = densityCurve;
}

void SmokeZone::Play(float elapsed) {
    _age = std::max(elapsed, 0.f);
    Object().SetRotation(Euler(0, -180, 0));
    Object().SetActive(true);
    // The last cloud left its renderers faded, and Show writes densities below 1 only, so full
    // density is restored here.
    SetSmokeDensity(1);
    Show();
}

void SmokeZone::Reset() { Object().SetActive(false); }

void SmokeZone::OnUpdate() {
    _age += Time::Delta();
    Show();
    const Ref<Camera> camera = _smokeSource ? Camera::Main() : nullptr;
    if (!camera) return;
    // With radius 4 and the camera 1 away, closeness is 0.75. The cap below lets the screen clear
    // along with the fading cloud.
    const float closeness = 1 - Distance(camera->Object().Position(), Object().Position()) / _radius;
    _smokeSource->density = std::min(_densityCurve.Evaluate(std::clamp(closeness, 0.f, 1.f)), _currentMaxDensity);
}

void SmokeZone::Show() {
    // With _time 10, age 5 gives 6.5, still fully dense; age 11 gives 0.5, and at 11.5 the cloud
    // ends. A Play that starts later than that completes at once.
    const float density = 1 - (_age - growthTime - _time) / fadeTime;
    if (density <= 0) {
        Reset();
        return Complete();
    }
    // Colliders and meshes can't have zero scale.
    const Vector3 scale(std::max(_radius * std::min(_age / growthTime, 1.f), 0.01f));
    if (scale != Object().LocalScale()) Object().SetLocalScale(scale);
    if (density < 1) SetSmokeDensity(density);
}

void SmokeZone::SetSmokeDensity(float density) {
    _currentMaxDensity = density;
    // A fading cloud can be seen through, so it must no longer hide what lies behind it.
    _core->SetEnabled(density >= 1);
    _occluder->SetEnabled(density >= 1);
    for (const Ref<Renderer>& renderer : _renderers) {
        for (size_t slot = 0; slot < renderer->sharedMaterials.size(); ++slot) {
            const MaterialRef& material = renderer->sharedMaterials[slot];
            if (!material) continue;
            // The colour is set on this renderer's slot, leaving the shared material, and whatever
            // else uses it, unchanged.
            renderer->Properties(slot).SetColor(SurfaceProperty::BaseColor, material->BaseColor().WithAlpha(density));
        }
    }
}

void SmokeZone::EnterScreen() {
    // A repeated entry would otherwise lose track of the earlier source and leave it on the
    // screen.
    LeaveScreen();
    const auto player = PlayerShooterComponents::Instance();
    if (!player || !player->_viewShooterVFXController) return;
    _smokeScreenVFX = player->_viewShooterVFXController->Smoke();
    _smokeSource = _smokeScreenVFX->GetSource();
}

void SmokeZone::LeaveScreen() {
    if (_smokeSource && _smokeScreenVFX) _smokeScreenVFX->RemoveSource(_smokeSource);
    _smokeSource.reset();
}
