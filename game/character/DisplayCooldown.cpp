/*
 * Turns a timer's ticks and stops into show, progress and hide events.
 */
#include "game/character/DisplayCooldown.h"

DisplayCooldown::DisplayCooldown(TimerOld& timer, Options options) : _options(options) {
    _ticked = timer.OnTickTimerEvent.Subscribe([this](const TimerOld& ticking) { Follow(ticking); });
    _stopped = timer.OnStopEvent.Subscribe([this] {
        if (_options.isHideStop) Hide();
    });
}

void DisplayCooldown::Follow(const TimerOld& timer) {
    // Every tick shows the bar, so one hidden by hand reappears on the next.
    Show();
    OnChangeProgressEvent.Raise(_options.isInvert ? 1 - timer.Progress : timer.Progress);
    // Tests the timer's own progress, so an inverted bar hides when it reads 0.
    if (_options.isHideFull && timer.Progress == 1) Hide();
}

void DisplayCooldown::Switch(bool shown) {
    if (std::exchange(_isShown, shown) != shown) (shown ? OnShowEvent : OnHideEvent).Raise();
}
