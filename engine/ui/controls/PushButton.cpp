/*
 * Turns left clicks and calls from code into two events, the scene's handlers first.
 */
#include "engine/ui/controls/PushButton.h"

namespace engine {

void PushButton::Click() {
    if (!CanBeUsed()) return;
    clickedInScene.Raise();
    clicked.Raise();
}

void PushButton::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left) Click();
}

}  // namespace engine
