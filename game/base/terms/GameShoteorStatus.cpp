/*
 * Keeps one status for the whole process, a phase and a time, behind static functions. The setters
 * store the value before raising its event, so a handler that reads the status sees the new one.
 */
#include "game/base/terms/GameShoteorStatus.h"

namespace {

struct Status {
    ShooterModeStatus state = ShooterModeStatus::None;
    int32_t time = 0;
    engine::Event<ShooterModeStatus> stateChanged;
    engine::Event<int32_t> timeChanged;
};

Status& Current() {
    // Never freed, so the events stay usable even while other static objects are being destroyed.
    static auto& status = *new Status;
    return status;
}

}  // namespace

ShooterModeStatus GameShoteorStatus::State() { return Current().state; }
int32_t GameShoteorStatus::Time() { return Current().time; }

void GameShoteorStatus::SetState(ShooterModeStatus state) {
    if (std::exchange(Current().state, state) != state) Current().stateChanged.Raise(state);
}

void GameShoteorStatus::SetTime(int32_t time) {
    Current().time = time;
    Current().timeChanged.Raise(time);
}

engine::Event<ShooterModeStatus>& GameShoteorStatus::OnChangeState() { return Current().stateChanged; }
engine::Event<int32_t>& GameShoteorStatus::OnChangeTime() { return Current().timeChanged; }
