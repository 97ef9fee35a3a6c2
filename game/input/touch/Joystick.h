// The movement stick. It appears where the touch begins and reports the finger's offset from there.
#pragma once

#include "game/input/touch/OffsetIndicator.h"
#include "game/input/touch/TouchTrack.h"

class Joystick : public TouchTrack {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> _joystickIndicator;  ///< shows where it is while no finger uses it
    engine::Ref<OffsetIndicator> _offsetIndicator;
    float _screenFraction = 0.1f;  ///< drag distance for full speed, as a fraction of screen height
    bool _hideOnFirstUse = false;  ///< hide the indicator after the stick's first use

    const engine::Ref<engine::Rectangle>& Indicator() const { return _joystickIndicator; }
    float ScreenFraction() const { return _screenFraction; }
    /// A hidden stick works, but is not seen.
    void ApplyLayout(float screenFraction, bool hidden);

protected:
    engine::Vector2 Measure(const engine::Vector2& movedInFrame) const override;
    void Show() override;

private:
    bool _isHidden = false;
    bool _wasUsed = false;
};
