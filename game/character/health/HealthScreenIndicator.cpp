/*
 * Keeps one tint, whose opacity is also its progress: a fading one loses it evenly until 0, a
 * lasting one waits to be replaced or reset.
 */
#include "game/character/health/HealthScreenIndicator.h"

#include "engine/Engine.h"

void HealthScreenIndicator::PlayOne(float power, IndicatorType type, bool newPlay) {
    if (power == 0) return;
    // Adding 0.3 to 0.5 gives 0.8, in the colour of the newer type.
    Show(newPlay ? power : _progress + power, type);
    _isFading = true;
}

void HealthScreenIndicator::Play(float power, IndicatorType type) {
    if (power == 0) return;
    Show(power, type);
    _isFading = false;
}

void HealthScreenIndicator::Reset() {
    _isFading = false;
    Show(0, _currentType);
}

void HealthScreenIndicator::OnUpdate() {
    if (!_isFading) return;
    Show(_progress - engine::Time::Delta() / _timeOut, _currentType);
    _isFading = _progress > 0;
}

void HealthScreenIndicator::Show(float power, IndicatorType type) {
    // In the order of the enum's values, which index it.
    const engine::Color colors[] = {_damageColor, _regenColor, _healColor};
    _currentType = type;
    _progress = std::clamp(power, 0.f, 1.f);
    _imageScreen->color = colors[int(type)].WithAlpha(_progress);
}
