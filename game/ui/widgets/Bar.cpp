/*
 * A new value moves the front strip at once, and a routine draws the back strip after it. On
 * enabling, both jump to the value, since an inactive bar starts no routine.
 */
#include "game/ui/widgets/Bar.h"

#include "engine/frame/Time.h"

using namespace engine;

void Bar::SetValue(float value) {
    if (value == _value) return;
    SetValueWithoutNotify(value);
    OnValueChanged.Raise();
    OnValueChangedTo.Raise(value);
}

void Bar::SetValueWithoutNotify(float value) {
    _value = std::clamp(value, _minValue, _maxValue);
    Redraw();
}

void Bar::SetBounds(float min, float max) {
    _minValue = min;
    _maxValue = max;
    SetValueWithoutNotify(_value);
}

float Bar::Percent() const { return _minValue == _maxValue ? 0 : (_value - _minValue) / (_maxValue - _minValue); }

void Bar::OnEnable() {
    _filler->fillAmount = Percent();
    if (_fillerBack) _fillerBack->fillAmount = _filler->fillAmount;
}

void Bar::Redraw() {
    _filler->fillAmount = Percent();
    if (!_fillerBack || !IsActiveAndEnabled()) return;
    // Only one routine may move the back strip; the new one starts from wherever the strip stands
    // now.
    StopRoutine(_catchUp);
    _catchUp = StartRoutine(CatchUp());
}

Routine Bar::CatchUp() {
    const float start = _fillerBack->fillAmount;
    // With 0.5 seconds to catch up, a frame of 0.1 seconds advances t by 0.2.
    for (float t = 0; t < 1; t += Time::Delta() / _moveTimeFillerBack) {
        _fillerBack->fillAmount = Lerp(start, _filler->fillAmount, t);
        co_yield {};
    }
    _fillerBack->fillAmount = _filler->fillAmount;
}
