/*
 * Plays the chosen sound on a press, if there is a sound controller.
 */
#include "game/ui/widgets/UIButtonSound.h"

void UIButtonSound::OnPointerDown(engine::PointerEvent& event) {
    // Pointers with negative ids sound with any button.
    const bool isFinger = event.pointerId >= 0;
    if (isFinger && event.button != engine::PointerButton::Left) return;
    if (auto sounds = AudioUiController::Instance()) sounds->PlaySound(_type);
}
