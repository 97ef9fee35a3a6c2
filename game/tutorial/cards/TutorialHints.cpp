/*
 * Animates the hints for moving, turning and using grenades, for touch or for keyboard and mouse.
 * Each of the three hints has a slot with its own cancellable loop: showing a hint restarts the
 * loop, and hiding it empties the slot. The loops place, scale and tint the widgets from a phase
 * in every frame. One finger serves all three, so hiding the move or grenade hint leaves it on
 * while another hint needs it. Init must come first, since the loops use its canvas and colours.
 */
#include "game/tutorial/cards/TutorialHints.h"

#include "engine/ui/Canvas.h"
#include "game/tutorial/TutorialSettings.h"

using namespace engine;

static void Show(const Ref<Component>& widget, bool shown) {
    if (widget) widget->Object().SetActive(shown);
}

static void Scale(const Ref<Component>& widget, float scale) {
    if (widget) widget->Object().SetLocalScale(Vector3(scale));
}

void TutorialHints::Init(const TutorialContent& content, bool isMobile, CancellationToken life) {
    _canvas = Object().GetInParents<Canvas>();
    // The loops overwrite these colours, so the resting values must be read before the first one
    // starts.
    _pulseColor = _joystickPulse->color;
    _rippleColor = _ripple->color;
    _joystickRingColor = _joystickRing->color;
    _keyColor = _keyW->color;
    _life = std::move(life);
    _isMobile = isMobile;
    _finger->sprite = content.Finger;
    _turnMouse->sprite = content.Mouse;
    _clickMouseImage->sprite = content.MouseLeftButton;
    Show(_turnMouse, !isMobile);
    HideAll();
}

void TutorialHints::ShowMoveHint() {
    // One token covers both touch loops, so a single Stop ends them together. A filled slot also
    // tells HideUnusedFinger that the finger is taken.
    const CancellationToken ct = UiTween::Restart(_moveLoop, _life);
    const auto pressKey = [this](float t) {
        Scale(_keyW, 1 + 0.12f * UiTween::PingPong(t));
        _keyW->color = Lerp(_keyColor, _pulseColor, UiTween::PingPong(t));
    };
    const auto pushStick = [this](float t) {
        if (_realJoystick) _joystick->Object().SetPosition(_realJoystick->WorldCenter());
        // The knob goes up 120 units and back: at t = 0.25 PingPong gives 0.5, EaseOut 0.75, and
        // the knob stands at 90.
        _joystickKnob->SetAnchoredPosition({0, 120 * UiTween::EaseOut(UiTween::PingPong(t))});
        // Comes after the knob has moved, or the fingertip would trail it by a frame.
        _finger->Object().SetPosition(_joystickKnob->Object().Position());
        _joystickRing->color = Lerp(_joystickRingColor, _pulseColor, UiTween::PingPong(t));
    };
    const auto pulse = [this](float t) {
        Scale(_joystickPulse, 0.85f + 0.3f * t);
        _joystickPulse->color = _pulseColor.WithAlpha(1 - t);
    };

    Show(_isMobile ? _joystick : _keys, true);
    if (!_isMobile) return UiTween::Loop(1.4f, pressKey, ct);
    ShowFinger(*_joystick);
    UiTween::Loop(1.4f, pushStick, ct);
    UiTween::Loop(1.1f, pulse, ct);
}

void TutorialHints::HideMoveHint() {
    UiTween::Stop(_moveLoop);
    Show(_joystick, false);
    Show(_keys, false);
    HideUnusedFinger();
}

void TutorialHints::SetTurnHint(bool visible, bool targetOnLeft) {
    // Calls in every frame with the same values must not restart the loop, or the swipe would
    // never leave its start.
    if (visible == _turnVisible && targetOnLeft == _turnLeft) return;
    _turnVisible = visible;
    _turnLeft = targetOnLeft;
    Show(_turn, visible);
    if (!visible) {
        UiTween::Stop(_turnLoop);
        return Show(_finger, false);
    }

    if (_isMobile) ShowFinger(*_turn);
    const auto swipe = [this, side = targetOnLeft ? -1.f : 1.f](float t) {
        // Runs from -120 to 160 and back for a target on the right, and from 120 to -160 for one
        // on the left, so the swipe reaches farther towards the target.
        const float x = (-120 + 280 * glm::smoothstep(0.f, 1.f, UiTween::PingPong(t))) * side;
        if (_isMobile) return _finger->Object().SetPosition(Beside(*_turn, x, 0));
        _turnMouse->Rect().SetAnchoredPosition({x, 0});
    };
    UiTween::Loop(1.6f, swipe, UiTween::Restart(_turnLoop, _life));
}

void TutorialHints::ShowTakeGrenade(std::function<Rect()> slot, const std::string& keyLabel) {
    HideGrenadeHints();
    Show(_ripple, false);
    Show(_highlightRing, true);
    _keyPromptText->SetText(keyLabel);

    const auto point = [this, slot = std::move(slot)](float t) {
        const bool isThere = CopyScreenRect(slot(), *_highlight, 16);
        Show(_highlight, isThere);
        Show(_finger, isThere && _isMobile);
        Show(_keyPrompt, isThere && !_isMobile);
        if (!isThere) return;
        PulseHighlight(t, 0.35f);
        if (_isMobile) return Tap(t, 18, 14);
        _keyPrompt->Object().SetPosition(Beside(*_highlight, 0, _highlight->Height() / 2 + 12));
        Scale(_keyPrompt, 1 + 0.08f * UiTween::Bump(t));
    };
    UiTween::Loop(1.1f, point, UiTween::Restart(_grenadeLoop, _life));
}

void TutorialHints::ShowThrowGrenade(Rect attackButton) {
    HideGrenadeHints();
    const CancellationToken ct = UiTween::Restart(_grenadeLoop, _life);
    if (!_isMobile) {
        Show(_clickMouse, true);
        return UiTween::Loop(1.05f, [this](float t) { Scale(_clickMouse, 1 - 0.1f * UiTween::Bump(t)); }, ct);
    }

    // Both grenade hints share the highlight: the ring belongs to taking, the ripple to throwing.
    Show(_highlightRing, false);
    Show(_ripple, true);
    const auto point = [this, attackButton](float t) {
        const bool isThere = CopyScreenRect(attackButton, *_highlight, 10);
        Show(_highlight, isThere);
        Show(_finger, isThere);
        if (!isThere) return;
        PulseHighlight(t, 0.3f);
        Scale(_ripple, 0.6f + t);
        _ripple->color = _rippleColor.WithAlpha(1 - t);
        Tap(t, 14, 18);
    };
    UiTween::Loop(1.05f, point, ct);
}

void TutorialHints::HideGrenadeHints() {
    UiTween::Stop(_grenadeLoop);
    for (const Rect& part : {_highlight, _keyPrompt, _clickMouse}) Show(part, false);
    // Tap may have left the hand turned and shrunk, and the other hints expect it upright.
    Scale(_finger, 1);
    _finger->Object().SetLocalRotation(Identity);
    HideUnusedFinger();
}

void TutorialHints::HideAll() {
    HideMoveHint();
    SetTurnHint(false, false);
    HideGrenadeHints();
    // SetTurnHint returns early when the turn hint already counts as off, as at startup, so the
    // object is hidden here as well.
    Show(_turn, false);
}

bool TutorialHints::CopyScreenRect(const Rect& source, Rectangle& target, float grow) const {
    if (!source || !source->Object().IsActiveInHierarchy()) return false;
    const auto corners = source->WorldCorners();
    const Vector2 from = corners[0], to = corners[2];
    const float scale = _canvas->ScaleFactor() > 0 ? _canvas->ScaleFactor() : 1;
    // Screen pixels become canvas units: 200 pixels at a scale factor of 2 with a grow of 16 give
    // 116. The position is set after the place, which would otherwise put the target back at its
    // anchor.
    target.SetPlace(Placement::At(Anchor::Center, {0, 0}, (to - from) / scale + grow));
    target.Object().SetPosition(Vector3((from + to) / 2.f, 0));
    return true;
}

void TutorialHints::ShowFinger(const Rectangle& at) {
    Show(_finger, true);
    Scale(_finger, 1);
    _finger->Object().SetPosition(at.Object().Position());
}

void TutorialHints::HideUnusedFinger() {
    if (!_moveLoop && !_turnVisible && !_grenadeLoop) Show(_finger, false);
}

void TutorialHints::Tap(float t, float aside, float travel) {
    // At the lower edge of the screen there is no room for the hand, so it comes from above.
    const bool fromAbove = Beside(*_highlight, 0, -Finger().Height()).y < 0;
    // With aside 18 and travel 14 the fingertip goes from 18 units away to 32 and back in each
    // cycle.
    const float away = aside + travel * UiTween::Bump(t);
    _finger->Object().SetPosition(Beside(*_highlight, aside, fromAbove ? away : -away));
    _finger->Object().SetLocalRotation(Euler(0, 0, fromAbove ? 145 : 0));
    Scale(_finger, 1 - 0.1f * UiTween::Bump(t));
}

void TutorialHints::PulseHighlight(float t, float growth) {
    Scale(_highlightPulse, 1 + growth * t);
    _highlightPulse->color = _pulseColor.WithAlpha(0.8f * (1 - t));
}

Vector3 TutorialHints::Beside(const Rectangle& rect, float x, float y) const {
    return rect.Object().Position() + Vector3(x, y, 0) * _canvas->ScaleFactor();
}
