// The tutorial's own time. It pauses while a window is open, so that hints and delays wait for the player.
#pragma once

#include "engine/tasks/Task.h"

class TutorialClock {
public:
    static bool IsGamePaused();

    float Now() const { return _now; }
    void Tick(float deltaTime);

    /// The clock must outlive the wait.
    engine::Task<> Delay(float seconds, engine::CancellationToken cancellation) const;
    /// Ignores pauses; in whole milliseconds.
    static engine::Task<> RealDelay(float seconds, engine::CancellationToken cancellation);

private:
    float _now = 0;
};
