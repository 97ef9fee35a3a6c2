/*
 * Translates the control state into input switches and the cursor. While enabled, it also follows
 * the rotation input, hiding the cursor while the view is being turned.
 */
#include "game/character/controls/LobbyStateController.h"

#include "game/input/InputListeneer.h"
#include "game/world/interaction/InteractionController.h"

void LobbyStateController::OnEnable() {
    GameStateController::OnEnable();
    _inputRotation = InputListeneer::OnUpdateInputRotation().Subscribe([this](const InputRotation& input) {
        if (CanRotate(State())) SetActiveCursor(!input.lobbyCameraRotation);
    });
}

void LobbyStateController::OnDisable() {
    GameStateController::OnDisable();
    _inputRotation.End();
    // The switches belong to InputListeneer and not to this component, so they are turned off
    // here.
    for (auto type : {PlayerInputType::Movement, PlayerInputType::Rotation, PlayerInputType::Environment}) {
        InputListeneer::Switch(type, false);
    }
}

void LobbyStateController::OnUpdateCurrentStateHandler(ControlState state) {
    const bool isFree = state == ControlState::Free;
    InputListeneer::Switch(PlayerInputType::Movement, CanMove(state));
    InputListeneer::Switch(PlayerInputType::Rotation, CanRotate(state));
    InputListeneer::Switch(PlayerInputType::Environment, isFree);
    InteractionController::SetActive(isFree);
    // A new state starts with the cursor shown; the next rotation input may hide it again.
    SetActiveCursor(true);
}
