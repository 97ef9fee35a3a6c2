/*
 * Keeps a tutorial time that stands still while the controls are not free or a window is open, and
 * offers delays on that time or on real time.
 */
#include "game/tutorial/level/TutorialClock.h"

#include "engine/math/Rounding.h"
#include "game/input/GameStateController.h"
#include "game/ui/UiController.h"

using namespace engine;

bool TutorialClock::IsGamePaused() {
    const auto controls = GameStateController::Instance();
    if (controls && controls->State() != ControlState::Free) return true;
    return UiController::Instance() && UiController::Instance()->HasOpenWindows();
}

void TutorialClock::Tick(float deltaTime) {
    if (!IsGamePaused()) _now += deltaTime;
}

Task<> TutorialClock::Delay(float seconds, CancellationToken cancellation) const {
    // The end is a point on this clock, so the wait grows by the length of any pause.
    co_await WaitUntil([this, end = _now + seconds] { return _now >= end; }, cancellation);
}

Task<> TutorialClock::RealDelay(float seconds, CancellationToken cancellation) {
    // Rounded to whole milliseconds: 0.2506 seconds become 0.251.
    co_await DelayReal(RoundToEven(seconds * 1000) / 1000.0, cancellation);
}
