/*
 * Repeats a wave from the moment the ring is enabled: in each period it grows to its largest scale
 * while fading out.
 */
#include "game/tutorial/level/TutorialMap.h"

#include "engine/render/Renderer.h"

using namespace engine;

void TutorialRing::OnUpdate() {
    if (!_wave) return;
    // With the default values, 0.75 seconds give a phase of 0.5, a scale of 1.6 and an alpha of
    // 0.45.
    const float phase = float(std::fmod(Time::Now() - _startTime, _wavePeriod)) / _wavePeriod;
    _wave->Object().SetLocalScale(Vector3(Lerp(1, _waveMaxScale, phase)));
    _wave->Properties().SetColor(SurfaceProperty::BaseColor, _waveColor.WithAlpha(_waveColor.a * (1 - phase)));
}
