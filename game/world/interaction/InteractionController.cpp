#include "game/world/interaction/InteractionController.h"

static bool isActive = false;

bool InteractionController::IsActive() { return isActive; }

void InteractionController::SetActive(bool active) {
    if (std::exchange(isActive, active) != active) OnChangeActiveEvent().Raise();
}

engine::Event<>& InteractionController::OnChangeActiveEvent() {
    static auto& event = *new engine::Event<>;
    return event;
}
