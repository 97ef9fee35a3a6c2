/*
 * Keeps a control's pointer flags and fades its graphic to the tint they call for. Pointer events
 * and SetInteractable change a flag and call ShowState, which starts a Fade unless one is running.
 * Wanted picks the colour anew at each call, so a running fade follows later changes by itself.
 */
#include "engine/ui/controls/Selectable.h"

#include "engine/frame/Time.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

void Selectable::SetInteractable(bool interactable) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    ShowState();
}

bool Selectable::CanBeUsed() const {
    return _interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Object());
}

const Color& Selectable::Wanted() const {
    // The order ranks the states: disabled hides pressed, and pressed hides hovered.
    if (!CanBeUsed()) return tints.disabled;
    if (_isPressed) return tints.pressed;
    return _isHovered ? tints.hovered : tints.normal;
}

void Selectable::ShowState() {
    StateChanged();
    if (!IsActiveAndEnabled() || _isFading || Same(_shown, Wanted())) return;
    if (_enabledIn == Time::FrameCount()) return Tint(Wanted());  // nobody has seen another colour yet
    _isFading = true;
    StartRoutine(Fade());
}

Routine Selectable::Fade() {
    Color from = _shown, to = Wanted();
    for (float passed = 0; passed < tints.fadeTime; passed += Time::UnscaledDelta()) {
        // Turns to the new colour from the one now shown, so the tint doesn't jump.
        if (!Same(to, Wanted())) {
            from = _shown;
            to = Wanted();
            passed = 0;
        }
        Tint(Lerp(from, to, passed / tints.fadeTime));
        co_yield {};
    }
    Tint(Wanted());
    _isFading = false;
}

void Selectable::Tint(const Color& color) {
    // Kept even without a graphic, as ShowState compares with it.
    _shown = color;
    if (targetGraphic) targetGraphic->SetStateTint(color);
}

void Selectable::OnEnable() {
    _enabledIn = Time::FrameCount();
    Tint(Wanted());
    StateChanged();
}

// A control hidden under the pointer must not come back pressed or hovered.
void Selectable::OnDisable() { _isHovered = _isPressed = _isFading = false; }

void Selectable::OnPointerEnter(PointerEvent& event) {
    if (event.pointerId >= 0) return;  // a finger that slides over controls doesn't point at them
    _isHovered = true;
    ShowState();
}

void Selectable::OnPointerExit(PointerEvent&) {
    _isHovered = false;
    ShowState();
}

void Selectable::OnPointerDown(PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    _isPressed = true;
    ShowState();
}

void Selectable::OnPointerUp(PointerEvent&) {
    _isPressed = false;
    ShowState();
}

}  // namespace engine
