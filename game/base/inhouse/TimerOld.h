// The older timer: counts up on game time, so it pauses with the game, and tracks its progress.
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

    /// A running timer picks it up on its next tick.
    void SetDuration(float seconds) { Duration = seconds; }
    void SetElapsedTime(float seconds);

    /// Logs an error and does nothing while a run is active. The first tick fires immediately and counts this frame.
    void Start();
    void Stop();
    void ReStart();
    /// Ends the run, which then raises OnStopEvent itself.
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
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< detects destruction from inside a handler
};
