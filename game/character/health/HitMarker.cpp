/*
 * Animates the hit marker from a single progress value, which Play sets to 0 and the updates carry
 * to 1, where it rests hidden.
 */
#include "game/character/health/HitMarker.h"

#include "engine/Engine.h"
#include "engine/draw/Screen.h"
#include "engine/math/Random.h"

using namespace engine;

void HitMarker::Play(bool die) {
    if (!IsActiveAndEnabled()) return;
    _currentColor = die ? _markerColorDie : _markerColor;
    // Flipped at each hit, so that successive tilts go to opposite sides.
    _sign = -_sign;
    _startZAngle = Random::Shared().Range(0.f, _maxRandomRotation) * _sign;
    Show(0);
}

void HitMarker::RecalculateResolution() {
    const float scale = std::max(1920 / Screen::Width(), 1080 / Screen::Height());
    Object().SetLocalScale({scale, scale, 0});
}

void HitMarker::OnUpdate() {
    if (_progress < 1) Show(_progress + Time::Delta() / _visibilityTime);
}

void HitMarker::Show(float progress) {
    _progress = progress;
    // Zero at the end whatever the curve says, which is how OnEnable hides the marker.
    const float alpha = progress < 1 ? std::clamp(_transparencyCurve.Evaluate(progress), 0.f, 1.f) : 0;
    _markerPartsContainer->SetActive(alpha != 0);
    if (alpha == 0) return;
    const float way = std::clamp(_distanceCurve.Evaluate(progress), 0.f, 1.f);
    for (auto& part : _markerParts) {
        // Each stroke keeps its own x and moves only along y, by default from 20 to 10.
        const float aside = part->Object().LocalPosition().x;
        part->Object().SetLocalPosition({aside, Lerp(_startDistance, _endDistance, way), 0});
        part->color = _currentColor.WithAlpha(alpha);
    }
    const float turned = std::clamp(_rotationCurve.Evaluate(progress), 0.f, 1.f);
    Object().SetLocalRotation(Euler(0, 0, _startZAngle * (1 - turned)));
}
