// Locks the player's controls until released or destroyed. Releases only its own request, even if the scene's
// controller has been replaced.
#pragma once

#include "game/input/GameStateController.h"

class ControlStateRequest {
public:
    ControlStateRequest() = default;
    explicit ControlStateRequest(ControlState state) { Hold(state); }
    ControlStateRequest(ControlStateRequest&& other) noexcept { *this = std::move(other); }
    ControlStateRequest& operator=(ControlStateRequest&& other) noexcept {
        std::swap(_controller, other._controller);
        std::swap(_index, other._index);
        return *this;
    }
    ~ControlStateRequest() { Release(); }

    /// Replaces the previous request with no unlocked gap. Free locks nothing. Without `hasCursor`, there is nothing to
    /// click on, and the mouse stays captured.
    void Hold(ControlState state, bool hasCursor = true) {
        ControlStateRequest next;
        if (state != ControlState::Free) next._controller = GameStateController::Instance();
        if (next._controller) next._index = next._controller->EnableState(state, hasCursor);
        *this = std::move(next);
    }
    /// False once the scene has changed, since each has controls of its own.
    bool IsCurrent() const { return _controller == GameStateController::Instance(); }
    void Release() {
        if (auto controller = std::exchange(_controller, nullptr)) controller->DisableState(_index);
    }

private:
    engine::Ref<GameStateController> _controller;
    int _index = 0;
};
