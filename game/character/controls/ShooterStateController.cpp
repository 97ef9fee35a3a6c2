/*
 * Translates the control state of a match into input switches, interaction and the cursor. Weapons
 * and interaction need the free state, while the environment input follows the permission to
 * rotate.
 */
#include "game/character/controls/ShooterStateController.h"

#include "game/input/InputListeneer.h"
#include "game/world/interaction/InteractionController.h"

void ShooterStateController::OnUpdateCurrentStateHandler(ControlState state) {
    const bool isFree = state == ControlState::Free;
    InputListeneer::Switch(PlayerInputType::Weapons, isFree);
    InputListeneer::Switch(PlayerInputType::Movement, CanMove(state));
    InputListeneer::Switch(PlayerInputType::Rotation, CanRotate(state));
    InputListeneer::Switch(PlayerInputType::Environment, CanRotate(state));
    InteractionController::SetActive(isFree);
    SetActiveCursor(NeedsCursor());
}

void ShooterStateController::OnDisable() {
    GameStateController::OnDisable();
    // Turns off the same four inputs that the state handler controls, so none stays on after this
    // component.
    for (auto type : {PlayerInputType::Weapons, PlayerInputType::Movement, PlayerInputType::Rotation,
                      PlayerInputType::Environment}) {
        InputListeneer::Switch(type, false);
    }
}
