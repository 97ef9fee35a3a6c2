/*
 * Moves a button's icon after the finger while it is held in stick mode, and lets another button
 * swap its pictures with a fallback to those it started with. Press and mode changes both end in
 * ShowJoystick, which sets ring, icon scale and resting place from the two states, while drags
 * only move the icon.
 */
#include "game/input/touch/ButtonJoystick.h"

using namespace engine;

void ButtonJoystick::SetActiveJoystick(bool active) {
    _isAcriveJoystick = active;
    if (_lookTrack) _lookTrack->SetEnabled(active);
    ShowJoystick();
}

void ButtonJoystick::ChangePressed(bool pressed) {
    // The base goes first, so that IsPressed already has the new state when ShowJoystick reads it.
    ButtonUICustom::ChangePressed(pressed);
    if (_isAcriveJoystick) ShowJoystick();
}

void ButtonJoystick::ShowJoystick() {
    const bool isHeld = _isAcriveJoystick && IsPressed();
    _bgIcon->SetActive(isHeld);
    _moveIcon->Object().SetLocalScale(Vector3(isHeld ? 0.9f : 1));
    if (!isHeld) _moveIcon->SetAnchoredPosition({0, 0});
}

void ButtonJoystick::OnDrag(PointerEvent& event) {
    if (!_isAcriveJoystick || !IsPressed()) return;
    const Rectangle& button = Rectangle::Of(Object());
    const auto point = button.ScreenToLocal(event.position, event.PressCamera().Get());
    if (!point) return;
    const Vector2 way = *point - button.Local().Center();
    // The length is capped, the direction kept: with _maxOffset 50 and a travel scale of 2, a
    // finger 130 units from the centre puts the icon at 100, one at 30 puts it at 30.
    _moveIcon->SetAnchoredPosition(Normalized(way) * std::min(Length(way), _maxOffset * _travelScale));
}

void ControllButton::OnCreate() {
    ButtonJoystick::OnCreate();
    _iconHoleDefault = _imageHole->sprite;
    _iconIconDefault = _imageIcon->sprite;
}

void ControllButton::SetIcon(const SpriteRef& hole, const SpriteRef& icon) {
    _imageHole->sprite = hole ? hole : _iconHoleDefault;
    _imageIcon->sprite = _imageIconPressed->sprite = icon ? icon : _iconIconDefault;
}
