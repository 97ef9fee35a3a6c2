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
    OnUpdateValue.Raise(_value);
}

void SliderCustom::SetValueWithoutNotify(float value) {
    _value = std::clamp(value, _minValue, _maxValue);
    const double shown = _fieldType == InputFieldType::Int ? std::trunc(_value) : engine::RoundToEven(_value, 2);
    _textVolume->SetText(fmt::format("{}", shown));
    _slider->SetValueWithoutNotify(_value);
}
