// Shows a number between two bounds as a filled strip. A second strip behind it may follow slowly, so that the player
// sees what was lost.
#pragma once

#include "engine/ui/Picture.h"

class Bar : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _filler;
    engine::Ref<engine::Picture> _fillerBack;  ///< the one that follows; may be missing
    float _moveTimeFillerBack = 0.5f;          ///< seconds until it has caught up
    float _value = 0;
    float _minValue = 0;
    float _maxValue = 100;

    float Value() const { return _value; }
    /// Clamped to the bounds.
    void SetValue(float value);
    void SetValueWithoutNotify(float value);
    engine::Event<> OnValueChanged;
    /// Passes the requested value, unclamped.
    engine::Event<float> OnValueChangedTo;

    // Moving one bound past the other moves both.
    float MinValue() const { return _minValue; }
    float MaxValue() const { return _maxValue; }
    void SetMinValue(float value) { SetBounds(value, std::max(value, _maxValue)); }
    void SetMaxValue(float value) { SetBounds(std::min(value, _minValue), value); }

    /// 0 to 1; 0 if the bounds are equal.
    float Percent() const;
    bool IsFull() const { return _value == _maxValue; }
    bool IsEmpty() const { return _value == _minValue; }

    void OnEnable() override;

private:
    void SetBounds(float min, float max);
    void Redraw();
    engine::Routine CatchUp();

    engine::RoutineId _catchUp = 0;
};
