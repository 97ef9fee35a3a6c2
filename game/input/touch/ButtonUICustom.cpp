/*
 * Turns pointer events into a key-like record whose press and release flags last until the late
 * update. Touches, Reset and disabling all go through ChangePressed, which changes the look, fills
 * the record and raises the events. OnLateUpdate then clears the flags, or carries out a release
 * that was put off.
 */
#include "game/input/touch/ButtonUICustom.h"

void ButtonUICustom::OnCreate() {
    if (!_imageView) _imageView = Object().Get<engine::Picture>();
    if (!_imageView) return;
    _defaultColor = _imageView->color;
    _defaultSprite = _imageView->sprite;
}

void ButtonUICustom::SetToggleMode(bool toggle) {
    if (toggle == _toggleHoldMode) return;
    // Released under the old mode, because ChangePressed uses the mode to decide on a click: a
    // toggled button that is switched off here raises none.
    Reset();
    _toggleHoldMode = toggle;
}

// In hold mode the first operand is true, so a touch presses; in toggle mode the state flips.
void ButtonUICustom::OnPointerDown(engine::PointerEvent&) { ChangePressed(!_toggleHoldMode || !_isPressed); }

void ButtonUICustom::OnPointerUp(engine::PointerEvent&) {
    if (_toggleHoldMode) return;
    // The game reads the button once in a frame, and must see a tap that is shorter.
    if (_inputButton.pressDown) {
        _owesRelease = true;
    } else {
        Reset();
    }
}

void ButtonUICustom::OnDisable() { Reset(); }

void ButtonUICustom::ChangePressed(bool pressed) {
    _owesRelease = false;
    // A call that changes nothing ends here, so Reset on a released button raises no events.
    if (std::exchange(_isPressed, pressed) == pressed) return;
    ShowState();
    _inputButton = {.pressUp = !pressed, .pressDown = pressed, .pressed = pressed};
    (pressed ? OnPressEvent : OnReleaseEvent).Raise();
    if (pressed == _toggleHoldMode) OnClickEvent.Raise();
    OnChabgeEvent.Raise(_inputButton);
}

void ButtonUICustom::OnUpdate() {
    if (_isPressed) OnHoldEvent.Raise();
}

void ButtonUICustom::OnLateUpdate() {
    if (!_inputButton.pressUp && !_inputButton.pressDown) return;
    // The release sets pressUp, which lasts until the next late update. A tap within one frame
    // thus reads as a press in that frame and a release in the next.
    if (_owesRelease) return Reset();
    _inputButton = {.pressed = _inputButton.pressed};
    OnChabgeEvent.Raise(_inputButton);
}

void ButtonUICustom::ShowState() {
    switch (_transition) {
        case Transition::None: break;
        case Transition::ColorTint: _imageView->color = _isPressed ? _presedColor : _defaultColor; break;
        case Transition::SpriteSwap: _imageView->sprite = _isPressed ? _presedSprite : _defaultSprite; break;
        case Transition::ObjectSwap:
            if (_defaultObject) _defaultObject->SetActive(!_isPressed);
            if (_presedObject) _presedObject->SetActive(_isPressed);
    }
}
