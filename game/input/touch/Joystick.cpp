/*
 * Turns the distance from the touch's start into a move vector, and swaps the resting indicator
 * for the dot trail while a finger is followed.
 */
#include "game/input/touch/Joystick.h"

#include "engine/draw/Screen.h"

using namespace engine;

void Joystick::ApplyLayout(float screenFraction, bool hidden) {
    _screenFraction = screenFraction;
    _isHidden = hidden;
    Show();
}

Vector2 Joystick::Measure(const Vector2&) const {
    // With a fraction of 0.1 and a screen height of 1000, a drag of 50 pixels gives 0.5. The clamp
    // works on each axis alone, so a diagonal can reach (1, 1).
    const Vector2 way = (CurrentPoint() - StartPoint()) / (_screenFraction * Screen::Height());
    return glm::clamp(way, Vector2(-1), Vector2(1));
}

void Joystick::Show() {
    _wasUsed |= IsFollowing();
    const bool isGone = _hideOnFirstUse && _wasUsed;
    _joystickIndicator->Object().SetActive(!_isHidden && !IsFollowing() && !isGone);
    if (IsFollowing() && !_isHidden) {
        _offsetIndicator->Activate(StartPoint(), CurrentPoint());
    } else {
        _offsetIndicator->Deactivate();
    }
}
