/*
 * Independent components that share no state. Scaling and ColorProektorChange run on every update,
 * Blink runs a routine for the length of a flash, and the others act only when called.
 */
#include "game/world/effects/SceneEffects.h"

#include "engine/Engine.h"
#include "engine/render/ParticleSystem.h"

using namespace engine;

void Scaling::Reset() {
    // Before OnCreate there is no scale to go back to.
    if (_startScale) Object().SetLocalScale(*_startScale);
}

void Scaling::OnUpdate() {
    const Vector3 target = _goToOther ? _otherScale : *_startScale;
    Object().SetLocalScale(MoveTowards(Object().LocalScale(), target, _speed * Time::Delta()));
    // The first update already finds the object at its starting scale, and so turns it towards the
    // other one.
    if (Same(Object().LocalScale(), target)) _goToOther = !_goToOther;
}

void Blink::OnCreate() { _meshes = Object().GetAllInChildren<MeshRenderer>(); }

void Blink::StartBlink(float time) {
    // Otherwise an earlier flash would keep writing its own strength and clear the colour too
    // soon.
    StopAllRoutines();
    StartRoutine(Flash(time));
}

Routine Blink::Flash(float time) {
    // t is the share of the flash that has passed, whatever its length in seconds.
    for (float t = 0; t < 1; t += Time::Delta() / time) {
        SetEmissionColorMaterial({std::clamp(_speedT.Evaluate(t), 0.f, 1.f), 0, 0, 1});
        co_yield {};
    }
    SetEmissionColorMaterial(Color::Clear);
}

void Blink::SetEmissionColorMaterial(const Color& color) {
    for (const auto& mesh : _meshes) {
        // The meshes were gathered in OnCreate, and some may have been destroyed since.
        if (mesh) mesh->Properties().SetColor(SurfaceProperty::EmissionColor, color);
    }
}

void ShellEjector::Emit() { shellSystem->Emit(1); }

void SwitcjActiveObjects::SetActive(int index, bool enabled) {
    for (const auto& object : _sets.at(index).objects) object->SetActive(enabled);
}

void ColorProektorChange::OnStart() { _particleSystem = Object().Get<ParticleSystem>(); }

void ColorProektorChange::OnUpdate() {
    _hue += hueSpeed * Time::Delta();
    // Keeps the hue within one turn, which takes 5 seconds at the default speed.
    if (_hue > 1) _hue -= 1;
    _particleSystem->settings.startColor = Color::Hsv(_hue, 1, 1).WithAlpha(_transparencyColor);
}
