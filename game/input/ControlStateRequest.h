// Holds the player's controls until it is released or gone. It takes back only what it asked for itself, also when the
// scene has another controller by then.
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

    /// In place of what it held before, without a free moment in between. Free holds nothing.
    void Hold(ControlState state) {
        ControlStateRequest next;
        if (state != ControlState::Free) next._controller = GameStateController::Instance();
        if (next._controller) next._index = next._controller->EnableState(state);
        *this = std::move(next);
    }
    void Release() {
        if (auto controller = std::exchange(_controller, nullptr)) controller->DisableState(_index);
    }

private:
    engine::Ref<GameStateController> _controller;
    int _index = 0;
};
