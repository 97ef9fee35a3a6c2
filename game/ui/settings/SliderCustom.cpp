/*
 * The slider and both buttons go through SetVolume, which clamps, redraws and then notifies. Code
 * that only shows a stored value uses SetValueWithoutNotify.
 */
#include "game/ui/settings/SliderCustom.h"

#include "engine/math/Rounding.h"

void SliderCustom::OnCreate() {
    _slider->SetBounds(_minValue, _maxValue);
    _slider->changed.Subscribe(*this, [this](float value) { SetVolume(value); });
    _plus->clicked.Subscribe(*this, [this] { SetVolume(_value + _step); });
    _minus->clicked.Subscribe(*this, [this] { SetVolume(_value - _step); });
}

void SliderCustom::SetVolume(float value) {
    SetValueWithoutNotify(value);
    // Passes the clamped value: 98 plus a step of 5 arrives as 100 if that is the maximum.
    OnUpdateValue.Raise(_value);
}

void SliderCustom::SetValueWithoutNotify(float value) {
    _value = std::clamp(value, _minValue, _maxValue);
    _textVolume->SetText(fmt::format("{}", ShownValue()));
    _slider->SetValueWithoutNotify(_value);
}

double SliderCustom::ShownValue() const {
    switch (_fieldType) {
        case InputFieldType::Int: return std::trunc(_value);
        case InputFieldType::Float: return engine::RoundToEven(_value, 2);
        // 30.1 is shown as 31, but 30.000002 is rounded to 30 first, which ceil alone would turn
        // into 31.
        case InputFieldType::Percent: return std::ceil(engine::RoundToEven(_value * 100, 3));  // steps add up inexactly
    }
    return _value;
}
