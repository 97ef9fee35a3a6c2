// The stick for walking. It stands wherever the finger begins, and tells how far away from there the finger is.
#pragma once

#include "game/input/touch/OffsetIndicator.h"
#include "game/input/touch/TouchTrack.h"

class Joystick : public TouchTrack {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> _joystickIndicator;  ///< shows where it is while no finger uses it
    engine::Ref<OffsetIndicator> _offsetIndicator;
    float _screenFraction = 0.1f;  ///< the way to full speed, as a share of the screen's height
    bool _hideOnFirstUse = false;  ///< the indicator has done its work once the player has found the stick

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
