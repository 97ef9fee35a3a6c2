// The older timer: counts up on game time, so it stands still with the game, and knows how far it has come.
#pragma once

#include "engine/Engine.h"

#include <optional>

class TimerOld {
public:
    TimerOld() = default;
    explicit TimerOld(float duration) : Duration(duration) {}
    TimerOld(const TimerOld&) = delete;
    ~TimerOld() { Dispose(); }

    /// Set by the scene, or with SetDuration.
    float Duration = 0;

    /// A run under way takes it from its next tick on.
    void SetDuration(float seconds) { Duration = seconds; }
    void SetElapsedTime(float seconds);

    /// Refused with an error in the log while a run is held. The first tick comes at once and counts this frame.
    void Start();
    void Stop();
    void ReStart();
    /// Ends the run, which then tells OnStopEvent by itself.
    void Dispose();

    /// Still true inside OnTimeoutEvent.
    bool IsActive() const { return _run.has_value(); }

    float ElapsedTime = 0;
    float RemainingTime = 0;
    float Progress = 0;  ///< 0 to 1

    engine::Event<> OnTimeoutEvent;
    engine::Event<> OnStopEvent;  ///< at the end of every run, and at each Stop
    engine::Event<> OnTickEvent;
    engine::Event<TimerOld&> OnTickTimerEvent;

private:
    engine::Task<> Run(engine::CancellationSource run);

    std::optional<engine::CancellationSource> _run;
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< tells a run that a handler has ended the timer
};
