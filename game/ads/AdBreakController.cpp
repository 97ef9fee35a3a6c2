/*
 * Checks once a second whether a break is due and plays it through AdBreak, whose static timer all
 * controllers share. Changes of the control state pause the checks, not the timer.
 */
#include "game/ads/AdBreakController.h"

#include "engine/tasks/Waits.h"
#include "game/ads/AdBreak.h"

void AdBreakLobbyController::OnStart() {
    const auto adBreak = AdBreak::Instance();
    // The time is asked for first, so that timing starts even without an AdBreak in the scene.
    if (AdBreak::ElapsedSeconds() > LobbyEntryInterval && adBreak) adBreak->Play("lobby_entry", false);
    AdBreakController::OnStart();
}

void AdBreakController::OnStart() {
    Cycle().Forget();
    GameStateController& controls = *GameStateController::Instance();
    controls.OnUpdateCurrentStateEvent.Subscribe(*this,
                                                 [this](ControlState state) { OnUpdateCurrentStateHandler(state); });
    OnUpdateCurrentStateHandler(controls.State());
}

engine::Task<> AdBreakController::Cycle() {
    while (true) {
        co_await engine::Delay(1, LifetimeToken());
        const auto adBreak = AdBreak::Instance();
        if (_isPaused || !adBreak || AdBreak::ElapsedSeconds() <= CycleInterval) continue;
        adBreak->Play(_placement, !std::exchange(_showWithoutDelay, false));
        co_await engine::Delay(adBreak->DelayToShow, LifetimeToken());
    }
}

void AdBreakController::OnUpdateCurrentStateHandler(ControlState state) {
    const bool isFree = state == ControlState::Free;
    if (!isFree) {
        _showWithoutDelay = false;
    } else if (_isPaused) {
        // With an interval of 60, a window open from second 50 to 70 leads here with 70, and Cycle
        // then plays the break without a countdown.
        _showWithoutDelay = AdBreak::ElapsedSeconds() > CycleInterval;
    }
    _isPaused = !isFree;
}
