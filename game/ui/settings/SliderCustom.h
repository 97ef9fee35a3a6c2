// A slider with its value in numbers, and a button at each end for small steps.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/Slider.h"

class SliderCustom : public engine::Component {
public:
    enum class InputFieldType {
        Int = 0,
        Float = 1,
        Percent,  ///< of 1; only exactly zero is shown as 0
    };

    // Set by the scene
    engine::Ref<engine::Slider> _slider;
    engine::Ref<engine::PushButton> _plus;
    engine::Ref<engine::PushButton> _minus;
    engine::Ref<engine::Label> _textVolume;
    InputFieldType _fieldType = InputFieldType::Int;
    float _step = 5;
    float _minValue = 0;
    float _maxValue = 100;

    void SetVolume(float value);
    void SetValueWithoutNotify(float value);
    engine::Event<float> OnUpdateValue;

    void OnCreate() override;

private:
    double ShownValue() const;

    float _value = 0;
};
